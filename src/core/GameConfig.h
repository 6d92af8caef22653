#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/SingleValue.h"
#include "engine/values/EnumNames.h"

// What the whole game agrees on: the screen and the world map; in which world the player is, and in which
// language they play. The board has its own share in puzzle/BoardConfig.h. Lengths are design pixels, times seconds.
namespace GameConfig {

// For players all over the world, or for those in Korea, whose shop has more to explain.
enum class EProjectType { LOCAL_IN_KOREA, GLOBAL };
inline constexpr EProjectType EPROJECT_BUILD_TYPE = EProjectType::GLOBAL;
inline bool IsGlobalBuildProject() { return EPROJECT_BUILD_TYPE == EProjectType::GLOBAL; }

// Developer switches; false in a normal run.
inline SingleValue<bool> EVENT_EDITOR{false};
inline SingleValue<bool> INGAME_MAP_EDITOR{false};
inline SingleValue<bool> INGAME_TUTO_MAKER{false};
inline SingleValue<bool> BRIEF_LOADER{false};
inline SingleValue<bool> INGAME_TESTER{false};
inline constexpr int TEST_START_QUEST_ID = 1;
inline bool IsTester() { return INGAME_MAP_EDITOR || INGAME_TESTER; }

// More switches for developers of the interface, kept on their device; always false in other builds.
bool DEV_TESTER();
void SetDEV_TESTER(bool on);

// The worlds of the map. Those from 100 on are open for the time of an event.
enum EWorldInfo : int { world_1 = 1, world_2 = 2, event_world = 100, summer_19 = 734, halloween_19 = 735 };
constexpr EnumNames NamesOf(EWorldInfo) {  // as the tables of missions and buildings name them
    return TheseMembers<world_1, world_2, event_world, summer_19, halloween_19>();
}
inline constexpr int NORMAL_WORLD_COUNT = 2;

EWorldInfo GetWorldInfo();      // where the player is
EWorldInfo PrevWorldMapInfo();  // the normal world that the player comes back to
inline bool IsEventWorld() { return GetWorldInfo() >= event_world; }
void SetWorldMapInfo(EWorldInfo next, std::function<void()> onAnswered);  // goes there, also when the server fails
void ResetWorldInfo();                                                    // before a player has signed in
int GetInGameTesterSeasonData();                                          // the world that the stage tester plays in

// What the present world is downloaded under: bundles, its map and its scripts. "" where it has no such thing.
enum class EAssetBundlePath { tile, world_common, worldmap, world_local_test, landscape, data_url_tiled, data_url_lua };
std::string GetAssetBundlePath(EAssetBundlePath path);

// The player's language, by its English name or by its number among those that devices know. Number 42 stands for
// one that they don't know, which then has an extra number.
inline constexpr int UNKNOWN_LANGUAGE = 42;
int DeviceLanguage();
int ExtraLanguageNamed(std::string_view name);  // 0 for any other name
std::string GetUserLanguageString();            // "Korean"
std::string GetUserLanguageString(int language, int extraLanguage);
std::string GetLanguageCountryKey();  // "ko"
int GetUserSystemLanguage();
int GetUserExtraLanguage();
bool HasUserSystemLanguage();  // false until there was a choice
bool HasUserExtraLanguage();
void SetUserLanguage(std::string_view name);
void SetUserLanguage(int language, int extraLanguage);  // or English, when the game has no such texts

inline constexpr int RESOLUTION_WIDTH = 1136, RESOLUTION_HEIGHT = 640;

// The stage camera shows more of the height on nearly square screens.
inline constexpr float INGAME_CAMERA_ORTHO_SIZE = 330, INGAME_CAMERA_ORTHO_SIZE_4_3 = 370;
inline constexpr float RESOLUTION_4_3_RATIO = 1.334f;
inline constexpr float IPHONE_X_RESOLUTION_X_DELTA = 50;
inline constexpr float NOTCH_SCREEN_X_DELTA = 70;
float ScreenRatio();  // width ÷ height of the window

inline constexpr int STAGE_ID_DELTA_HIGH_LEVEL_RANKING = 100000;

// MapData sets these four when it has read a map.
inline int TILE_WIDTH = 68, TILE_HEIGHT = 68;
inline int WORLD_TILE_ROW_COUNT = 50, WORLD_TILE_COL_COUNT = 50;
inline constexpr float TILE_ANGLE = 26.565f;
inline constexpr float LONG_TAP_TIME = 0.5f;

// Drawing layers of world objects.
inline constexpr int WORLD_LAYER_TILE = -7, WORLD_LAYER_TILE_COVER = -6, WORLD_LAYER_ENV_CARPET = -5,
                     WORLD_LAYER_CARPET = -4, WORLD_LAYER_CARPET_UPPER = -3, WORLD_LAYER_DIMMED = -2,
                     WORLD_LAYER_STRUCTURE = 0, WORLD_LAYER_STRUCTURE_UPPER = 1;
inline constexpr float WORLD_CAMERA_ZOOM_MIN_LIMIT = 240, WORLD_CAMERA_ZOOM_DEFAULT = 360,
                       WORLD_CAMERA_ZOOM_MAX_LIMIT = 490;

}  // namespace GameConfig
