#pragma once

#include <functional>
#include <tuple>

#include "data/model/ServerModel.h"

namespace EventHelper {

// Copies what the player's state knows of an event, before an answer replaces it. What it returns puts that back.
//
//   const auto putBack = EventHelper::Keep<&ServerModel::taro_info, &ServerModel::taro_card_set>();
template <auto... member> std::function<void()> Keep() {
    const auto present = [] { return std::tie(ServerModel::Instance().*member...); };
    return [present, kept = std::tuple(ServerModel::Instance().*member...)] { present() = kept; };
}

}  // namespace EventHelper
