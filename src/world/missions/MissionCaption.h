#pragma once

#include <string>
#include <string_view>

#include "engine/values/TimeSpan.h"

class Image;
namespace ServerStatics {
struct Mission;
}

// How the list, its popups and the story's panels name and picture a mission.
namespace MissionCaption {

std::string Title(std::string_view key);  // in the player's language, shortened to 60 characters
void ShowIcon(const ServerStatics::Mission& mission, Image& image);  // the image keeps its own when there is none

std::string Duration(TimeSpan span);  // "2h", "1h 5m", at least "1m"; "" for no time at all
std::string TimeLeft(TimeSpan span);  // "2h 1m left": always with minutes, and at least one

}  // namespace MissionCaption
