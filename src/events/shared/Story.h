#pragma once

#include <functional>
#include <string>

namespace EventHelper {

// Tells a story of an event on the world map, which belongs to it meanwhile: popups close, nobody idles, and there are
// no bars and no touches. The callback may be empty. It comes at the story's end, and at once when there is no such
// script. What the story has changed stays, unless it is only to be seen.
void PlayStory(const std::string& script, std::function<void()> callback, bool savesChanges = true);

// The same for a story on which something hangs: it says whether the story was told to its end.
void TellStory(const std::string& script, std::function<void(bool isTold)> callback, bool savesChanges = true);
bool IsStoryHere(const std::string& script);  // whether the present world has it

}  // namespace EventHelper
