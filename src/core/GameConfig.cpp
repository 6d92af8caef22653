/*
 * Answers which world the player is in and which language the game speaks. The world comes from a
 * tester's stored choice or from the server's season flag, and the last one recognised is
 * remembered for when the flag is absent or strange; folder names are looked up from it. Changing
 * world writes flags, and the world noted by NotePulledWorld is the one that ReturnToPulledWorld
 * goes back to. The language is a pair of stored numbers, an index into the main list and, when
 * that is UNKNOWN, one into the extra list.
 */
#include "core/GameConfig.h"

#include <algorithm>
#include <iterator>

#include "assets/DataUrlExtension.h"
#include "core/ExtensionMethod.h"
#include "core/WorldFiles.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/drawing/Screen.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "locale/LanguageV3Extension.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/Stored.h"

using GameConfig::EWorldInfo;
using UserFlagExtension::CURRENT_SEASON;
using UserFlagExtension::PREV_WORLD_INFO;

namespace {

// For as long as the server names no world, or one that this client doesn't know.
struct KnownWorlds {
    EWorldInfo present = GameConfig::world_1, previous = GameConfig::world_1;
};

struct WorldFolders {
    EWorldInfo world;
    const char* names[7];  // in the order of EAssetBundlePath
};
// Also the list of worlds this client knows: GetWorldInfo rejects a number that has no row here,
// so a new world needs one.
constexpr WorldFolders FOLDERS[] = {
    {GameConfig::world_1, {"tiles", "world1_common", "world1", "world1", "landscape1", "tiled", "lua"}},
    {GameConfig::world_2, {"tiles2", "world2_common", "world2", "world2", "landscape2", "tiled_2", "lua_2"}},
    {GameConfig::summer_19,
     {"tiles_summer", "world_summer_com", "world_summer", "summer", "", "summer_tiled", "summer_lua"}},
    {GameConfig::halloween_19,
     {"tiles_halloween", "world_halloween_com", "world_halloween", "halloween", "", "halloween_tiled",
      "halloween_lua"}},
};

// The index of a name is what the device stores, so inserting or reordering names would change the
// language of existing players. ENGLISH has to stay the index of "English".
constexpr const char* LANGUAGES[] = {
    "Afrikaans",  "Arabic",   "Basque",  "Belarusian",    "Bulgarian",  "Catalan",           "Chinese",
    "Czech",      "Danish",   "Dutch",   "English",       "Estonian",   "Faroese",           "Finnish",
    "French",     "German",   "Greek",   "Hebrew",        "Hungarian",  "Icelandic",         "Indonesian",
    "Italian",    "Japanese", "Korean",  "Latvian",       "Lithuanian", "Norwegian",         "Polish",
    "Portuguese", "Romanian", "Russian", "SerboCroatian", "Slovak",     "Slovenian",         "Spanish",
    "Swedish",    "Thai",     "Turkish", "Ukrainian",     "Vietnamese", "ChineseSimplified", "ChineseTraditional",
    "Unknown",
};
constexpr const char* EXTRA_LANGUAGES[] = {"Unknown", "Malay"};
constexpr int ENGLISH = 10, UNKNOWN = GameConfig::UNKNOWN_LANGUAGE;

// What devices call them, in the same order.
constexpr const char* LANGUAGE_CODES[] = {
    "af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo", "fi",
    "fr", "de", "el", "he", "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "nb", "pl",
    "pt", "ro", "ru", "hr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi",
};

// Gives the size of the list for a name that isn't in it, so callers have to compare before they
// use the result as an index.
template <size_t count> int Find(const char* const (&names)[count], std::string_view name) {
    return int(std::ranges::find(names, name) - names);
}
template <size_t count> std::string NameAt(const char* const (&names)[count], int index) {
    return index >= 0 && index < int(count) ? names[index] : "Unknown";
}

constexpr DeviceValue<int> USER_LANGUAGE{"USER_LANGUAGE"}, USER_EXTRA_LANGUAGE{"USER_EXTRA_LANGUAGE"};
constexpr DeviceValue<int> INGAME_TESTER_SEASON{"INGAME_TESTER_SEASON"};
constexpr DeviceValue<bool> IS_TESTER{"DEV_TESTER"};

// Both are written together, so that no extra language is left over from an earlier choice.
void StoreLanguage(int language, int extraLanguage) {
    USER_LANGUAGE.Set(language);
    USER_EXTRA_LANGUAGE.Set(extraLanguage);
}

}  // namespace

float GameConfig::ScreenRatio() { return float(Screen::Width()) / float(Screen::Height()); }

bool GameConfig::DEV_TESTER() { return QorBuildSettings::IsDev() && IS_TESTER.Get(); }
void GameConfig::SetDEV_TESTER(bool on) { IS_TESTER.Set(on); }

EWorldInfo GameConfig::GetWorldInfo() {
    // A tester's choice replaces the server's flag altogether and isn't remembered as the known
    // world.
    if (INGAME_TESTER) return EWorldInfo(GetInGameTesterSeasonData());
    const auto flag = ServerModel::Instance().user_flag_set.Get(CURRENT_SEASON);
    if (!flag) return Single<KnownWorlds>().present;
    const int world = ExtensionMethod::IntValue(flag->value);
    const bool isKnown = std::ranges::find(FOLDERS, world, &WorldFolders::world) != std::end(FOLDERS);
    // An unknown number is logged and the last known world stays in force, so callers always get a
    // world with folders or the tester's choice.
    if (isKnown) Single<KnownWorlds>().present = EWorldInfo(world);
    else Log::Error("No cachedWorldInfo : " + Text::From(world));
    return Single<KnownWorlds>().present;
}

EWorldInfo GameConfig::PrevWorldMapInfo() {
    // The previous world matters only during an event; outside one, the present world is its own
    // previous.
    if (!IsEventWorld()) return GetWorldInfo();
    if (const auto flag = ServerModel::Instance().user_flag_set.Get(PREV_WORLD_INFO))
        Single<KnownWorlds>().previous = ExtensionMethod::IntValue(flag->value) == world_2 ? world_2 : world_1;
    return Single<KnownWorlds>().previous;
}

void GameConfig::SetWorldMapInfo(EWorldInfo next, std::function<void()> onAnswered) {
    // Read before the flags are set, because afterwards GetWorldInfo would already go by the new
    // season.
    const EWorldInfo present = GetWorldInfo();
    const bool leavesTheRoad = next > event_world && present < event_world;
    // Going from an ordinary world to an event stores the world being left; going to an ordinary
    // world stores that world itself. Moving from one event to another stores nothing, so the way
    // back still leads to the ordinary world from before the first.
    if (leavesTheRoad || next < event_world) PREV_WORLD_INFO.Set(int(leavesTheRoad ? present : next));
    CURRENT_SEASON.Set(int(next));
    Json calls = Json::Array();
    calls.Add(Server::Instance().userflag({}, true));
    Server::Instance().batch(
        [onAnswered = std::move(onAnswered)](bool) {
            if (onAnswered) onAnswered();
        },
        calls);
}

void GameConfig::ReturnTo(EWorldInfo world, EWorldInfo previous) {
    // Lives until the end of the method, so that it spans both writes.
    const OfflineValidationDataManager::OneChange change;
    PREV_WORLD_INFO.Set(int(previous));
    CURRENT_SEASON.Set(int(world));
}

void GameConfig::NotePulledWorld() { ServerModel::Instance().pulledWorld = int(GetWorldInfo()); }

static EWorldInfo PulledWorld() { return EWorldInfo(ServerModel::Instance().pulledWorld); }

// 0 means that no world has been noted, and then there is nothing to return to.
bool GameConfig::HasPulledWorld() { return PulledWorld() == 0 || PulledWorld() == GetWorldInfo(); }

void GameConfig::ReturnToPulledWorld() {
    const EWorldInfo pulled = PulledWorld();
    // Past this line a world was noted and differs from the present one. Without an address for
    // its map group the player stays where he is.
    if (HasPulledWorld() || DataUrlExtension::GetUrl(MapGroupOf(pulled)).empty()) return;
    // An ordinary world is its own previous. For an event the previous one is worked out before
    // ReturnTo changes any flag.
    ReturnTo(pulled, pulled < event_world ? pulled : PrevWorldMapInfo());
}

void GameConfig::ResetWorldInfo() { Single<KnownWorlds>() = {}; }

int GameConfig::GetInGameTesterSeasonData() {
    const int season = INGAME_TESTER_SEASON.Get(world_1);
    // The stored number is checked on every read, so one that isn't listed here leads to world_1.
    return season == world_2 || season == summer_19 || season == halloween_19 || season == 9998 ? season : world_1;
}

static std::string NameOfFolder(EWorldInfo world, GameConfig::EAssetBundlePath path) {
    const auto folders = std::ranges::find(FOLDERS, world, &WorldFolders::world);
    return folders == std::end(FOLDERS) ? "" : folders->names[int(path)];
}

std::string GameConfig::GetAssetBundlePath(EAssetBundlePath path) { return NameOfFolder(GetWorldInfo(), path); }
std::string GameConfig::MapGroupOf(EWorldInfo world) { return NameOfFolder(world, EAssetBundlePath::data_url_tiled); }

int GameConfig::DeviceLanguage() {
    const std::string code = Device::Language(), country = Device::Country();
    // Handled first, because the code list would give plain "Chinese". The country decides between
    // the two scripts, and any country but these two gets the simplified one.
    if (code == "zh")
        return Find(LANGUAGES, country == "TW" || country == "HK" ? "ChineseTraditional" : "ChineseSimplified");
    // Both lists have the same order, so the index carries over: "ko" is 23, and so is "Korean".
    const int language = Find(LANGUAGE_CODES, code);
    return language < int(std::size(LANGUAGE_CODES)) ? language : UNKNOWN;
}

int GameConfig::ExtraLanguageNamed(std::string_view name) {
    const int extra = Find(EXTRA_LANGUAGES, name);
    // 0 is the "Unknown" of the extra list, so it serves as the answer for no extra language.
    return extra < int(std::size(EXTRA_LANGUAGES)) ? extra : 0;
}

std::string GameConfig::GetUserLanguageString() {
    return GetUserLanguageString(GetUserSystemLanguage(), GetUserExtraLanguage());
}

std::string GameConfig::GetUserLanguageString(int language, int extraLanguage) {
    if (language != UNKNOWN) return NameAt(LANGUAGES, language);
    // UNKNOWN with extra 0 means English, and with extra 1 it means Malay.
    return extraLanguage == 0 ? LANGUAGES[ENGLISH] : NameAt(EXTRA_LANGUAGES, extraLanguage);
}

std::string GameConfig::GetLanguageCountryKey() {
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, GetUserLanguageString());
    return row ? row->country_key : "en";
}

// A player without a stored choice gets English too; HasUserSystemLanguage tells the two cases
// apart.
int GameConfig::GetUserSystemLanguage() { return USER_LANGUAGE.Get(ENGLISH); }
int GameConfig::GetUserExtraLanguage() { return USER_EXTRA_LANGUAGE.Get(); }
bool GameConfig::HasUserSystemLanguage() { return USER_LANGUAGE.Has(); }
bool GameConfig::HasUserExtraLanguage() { return USER_EXTRA_LANGUAGE.Has(); }

void GameConfig::SetUserLanguage(std::string_view name) {
    // The main list goes first: "Malay" isn't in it, so it is stored as UNKNOWN with extra 1. A
    // name in neither list is stored as English.
    const int language = Find(LANGUAGES, name), extra = Find(EXTRA_LANGUAGES, name);
    if (language < UNKNOWN) StoreLanguage(language, 0);
    else if (extra < int(std::size(EXTRA_LANGUAGES))) StoreLanguage(UNKNOWN, extra);
    else StoreLanguage(ENGLISH, 0);
}

void GameConfig::SetUserLanguage(int language, int extraLanguage) {
    // The numbers are turned into a name, checked against the language table and stored through
    // the overload above. A language without a row there becomes English, even if the lists know
    // it.
    const std::string name = language == UNKNOWN ? NameAt(EXTRA_LANGUAGES, extraLanguage) : NameAt(LANGUAGES, language);
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, name);
    SetUserLanguage(row ? std::string_view(row->country_name) : LANGUAGES[ENGLISH]);
}
