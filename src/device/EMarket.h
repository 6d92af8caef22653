#pragma once

#include <string_view>

// The stores by the names that lists of markets have for them. QORCommon::currentMarketId is the store of this build.
namespace EMarket {

inline constexpr std::string_view ALL = "all", APPSTORE = "ios", GOOGLEPLAY = "google", ONESTORE = "onestore";

constexpr bool IsApple(std::string_view market) { return market == APPSTORE; }
constexpr bool IsAndroid(std::string_view market) { return market == GOOGLEPLAY || market == ONESTORE; }

}  // namespace EMarket
