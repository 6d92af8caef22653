#pragma once

#include <string>
#include <vector>

#include "engine/Log.h"

class Component;

// What a player would wince at, one sentence for each fault: a text that leaves its box, is cut, breaks a word or is a
// bare key; a white patch in the place of a picture; a text, a button or a frame beyond the edge of the screen.
namespace Inspection {

using Faults = std::vector<std::string>;
inline constexpr const char* SHOWS_KEY = " shows a key or a placeholder";  // how that fault ends

Faults Of(const Component& popupOrPanel);
Faults OfScreen();  // all that is shown; here a control may wait wholly outside the screen

Faults OfLog(const std::vector<Log::Line>& lines);  // errors, stand-ins, missing content and animations

}  // namespace Inspection
