#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Math.h"
#include "engine/values/DateTime.h"

class Camera;

// The store, the version and the device that the game runs with, as the game server and its tables name them.
// Much of it follows the server's settings in Statics::Instance().systems.
namespace QORCommon {

// The store: "google", "onestore", "mycard" or "galaxy", its letter in requests, and "_eu" for the European edition.
std::string currentMarketId();
std::string marketKey();
std::string buildGroupKey();
inline constexpr const char* osKey = "aos";
inline constexpr const char* serverOsKey = "a";
std::string marketUrl();   // the game's page there, "" while nobody has told
std::string priceCodes();  // "KRW,USD"

// Versions are texts such as "1.4.0".
std::string CLIENT_VERSION_FOR_DISPLAY();
std::string LatestMarketVersion();  // what the store has; "" while nobody has told
std::string LatestMarketVersionForDisplay();
float ChangeVersionToFloat(std::string_view version);                 // 1004000
int CheckVersion(std::string_view current, std::string_view target);  // -1, 0 or 1: older, equal or newer
int CompareVersion(std::string_view target);                          // the same for this client, part by part
bool CheckEnableVersion(std::string_view current, std::string_view start, std::string_view end);  // both included
// By the signs of tables: ">>" is newer, ">" newer or equal, "=", "<" and "<<" likewise, "*" any version.
bool CheckEnableVersionWithCheckSign(std::string_view current, std::string_view target, std::string_view sign);

// The device.
std::string DeviceUniqueIdentifier();  // letters, digits and "-" only: requests carry it as it is
int fps();
bool IsSDMode();            // uses the small textures; decided once
void ResetSDModeChecker();  // and now once more
bool IsNotchScreen();
std::int64_t GcLimit();  // bytes of memory; 0 for no limit

// How often a day sharing with friends is rewarded in the player's country.
int dailySNSSharingCount();

// Where bundles come from: the game's own content, and the content network.
std::string streamingAssetPath();
std::string streamingAssetBundlePath();
std::string cdnAssetbundlePath();
std::string AppendCDNUrl(std::string_view path);  // of a resource there; a whole address stays as it is

// Where a record of the signed-in player is kept.
std::string GetModelPath(std::string_view name);
bool HasSavedModel(std::string_view name);

// "₩1,200" is the symbol "₩" and the number "1,200".
struct Price {
    std::string symbol, number;
    bool symbolInFront;
};
Price SeperatePriceString(std::string_view price);
bool CheckCurrentPriceCodeEanbled(std::string_view codes, std::string_view code);

Color ParseHtmlColor(std::string_view color, std::string_view otherwise = "#ffffffff");
// A narrow window shows the whole width of the design, and more of the height.
void SetResolution(Camera& camera);

// Dates as tables write them. One that can't be read throws std::runtime_error.
DateTime GetParseDate(std::string_view text);
bool CheckEnableDate(DateTime current, DateTime start, DateTime end);  // the end is included
bool IsVaildTime(DateTime current, DateTime start, DateTime end);      // the end is not
// Whether the daily reset that follows `latest` has come. It is at a time of day such as "05:00".
bool PassedResetTime(DateTime current, DateTime latest, std::string_view resetTime);
std::string ToShortPeriodString(DateTime start, DateTime end, char delimiter = '~');  // "2019.12.20 ~ 2020.1.5"

// An item in a text, such as "3:105:20".
struct ItemID {
    int type, item;
    std::int64_t count;
};
std::optional<ItemID> ExtractItemID(std::string_view text);

// Names of players. More than start + length characters are cut to "ABCDEFG..".
std::string Truncate(std::string_view text, int start = 0, int length = 8);
bool IsValidCharacter(char32_t character);  // ASCII or Korean
bool IsKorean(char32_t character);          // a syllable, or a letter that stands alone

// The particle in the form that fits the word before it: "을" or "를". Words that don't end in Korean leave it alone.
std::string Josa(std::string_view word, std::string_view particle);
std::string GetJosa(std::string_view particle, bool followsConsonant);

}  // namespace QORCommon
