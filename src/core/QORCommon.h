#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/DateTime.h"
#include "engine/Math.h"

// The store, the version and the device that the game runs with, as the game server and its tables name them.
// Much of it follows the server's settings in Statics::Instance().systems.
namespace QORCommon {

// The store: "google", "onestore", "mycard" or "galaxy", its letter in requests, and "_eu" for the European edition.
std::string currentMarketId();
std::string marketKey();
std::string buildGroupKey();
inline constexpr const char* osKey = "aos";
inline constexpr const char* serverOsKey = "a";
std::string marketUrl();                                     // the game's page there, "" while nobody has told
std::string priceCodes();                                    // "KRW,USD"

// Versions are texts such as "1.4.0".
std::string CLIENT_VERSION_FOR_DISPLAY();
std::string LatestMarketVersion();                           // what the store has; "" while nobody has told
std::string LatestMarketVersionForDisplay();
float ChangeVersionToFloat(std::string_view version);        // 1004000
int CheckVersion(std::string_view current, std::string_view target);     // -1, 0 or 1: older, equal or newer
int CompareVersion(std::string_view target);                 // the same for this client, part by part

// The device.
int fps();
bool IsSDMode();                                             // uses the small textures; decided once
void ResetSDModeChecker();                                   // and now once more
bool IsNotchScreen();
std::int64_t GcLimit();                                      // bytes of memory; 0 for no limit

// How often a day sharing with friends is rewarded in the player's country.
int dailySNSSharingCount();

// Where bundles come from: the game's own content, and the content network.
std::string streamingAssetPath();
std::string streamingAssetBundlePath();
std::string cdnAssetbundlePath();

// "₩1,200" is the symbol "₩" and the number "1,200".
struct Price {
    std::string symbol, number;
    bool symbolInFront;
};
Price SeperatePriceString(std::string_view price);
bool CheckCurrentPriceCodeEanbled(std::string_view codes, std::string_view code);

Color ParseHtmlColor(std::string_view color, std::string_view otherwise = "#ffffffff");
std::string ToShortPeriodString(DateTime start, DateTime end, char delimiter = '~');      // "2019.12.20 ~ 2020.1.5"
bool IsKorean(char32_t character);

}
