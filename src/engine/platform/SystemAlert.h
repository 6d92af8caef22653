#pragma once

#include <string>

// A message box of the desktop, for what has to be said while there is no window. Returns when it is closed, and at
// once where there is no desktop.
void ShowSystemAlert(const std::string& title, const std::string& text);
