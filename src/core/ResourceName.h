#pragma once

#include <string>
#include <string_view>

// The scenes, and how stages are named in the tables.
namespace ResourceName {

inline constexpr const char *SCENE_TITLE = "Title", *SCENE_LOADING = "LoadingScene", *SCENE_WORLDMAP = "WorldMap",
                            *SCENE_CHANGE_WORLDMAP = "ChangeScene", *SCENE_INTRO = "Intro",
                            *SCENE_GAMEMAIN = "GameMain", *SCENE_MAPTOOL = "MapTool",
                            *SCENE_INGAME_TESTER = "InGameTester", *SCENE_BRIEF_LOADER = "BriefLoader";

inline constexpr const char* STAGE_PREFIX = "STAGE_";
std::string GetStageID(int number);  // "STAGE_7"

// The number again, 0 for another text. While a stage of the ranking event is played it is the player's level there,
// from 100001 on.
int GetReverseStageID(std::string_view id);

}  // namespace ResourceName
