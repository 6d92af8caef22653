#pragma once

#include <string>
#include <string_view>

// What the game says on the terminal from which it was started.
namespace Terminal {

// Only warnings and errors from now on, without the colours that lines have for the log window.
void ShowOnlyTroubles();

std::string WithoutColours(std::string_view line);  // "<color=#ff0000>[ads]</color> off" becomes "[ads] off"

}  // namespace Terminal
