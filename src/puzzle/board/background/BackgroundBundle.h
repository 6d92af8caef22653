#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/Json.h"

class Sprite;
class Template;

// Where the art of the stage backgrounds comes from: the bundle "ingame_bg", and the game's own content for what that
// lacks. The kitchen is built in. Only what is asked for is loaded, so one background at a time is in memory.
//
// Background N consists of the sheets backdrop_epN (the picture behind everything) and background_epN (frame, ornaments
// and scenery), the list scenery_epN of what stands beside the board, and the template InGameBgMotionEpisode_N. Behind
// the kitchen lies the loading screen's picture of the day.
namespace BackgroundBundle {

bool IsDownloaded();
bool Has(int background);

std::vector<Ref<Sprite>> LoadSheet(std::string_view name);
std::vector<Ref<Sprite>> LoadBackdrop(int background);
Ref<Sprite> LoadSprite(std::string_view name);  // a downloaded one
Ref<Template> LoadMotion(std::string_view name);
Json LoadScenery(int background);  // as EdgeExtraTileMaker reads it

}  // namespace BackgroundBundle
