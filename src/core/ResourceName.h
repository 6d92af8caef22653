#pragma once

#include <string>
#include <string_view>

// The scenes, and how stages are named in the tables.
namespace ResourceName {

inline constexpr const char* SCENE_TITLE = "Title";
inline constexpr const char* SCENE_LOADING = "LoadingScene";
inline constexpr const char* SCENE_WORLDMAP = "WorldMap";
inline constexpr const char* SCENE_CHANGE_WORLDMAP = "ChangeScene";
inline constexpr const char* SCENE_INTRO = "Intro";
inline constexpr const char* SCENE_GAMEMAIN = "GameMain";
inline constexpr const char* SCENE_MAPTOOL = "MapTool";
inline constexpr const char* SCENE_INGAME_TESTER = "InGameTester";
inline constexpr const char* SCENE_BRIEF_LOADER = "BriefLoader";

inline constexpr const char* STAGE_PREFIX = "STAGE_";
std::string GetStageID(int number);  // "STAGE_7"

// The number again, 0 for another text. While a stage of the ranking event is played it is the player's level there,
// from 100001 on.
int GetReverseStageID(std::string_view id);

}  // namespace ResourceName
