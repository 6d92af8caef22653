#pragma once

#include <string>

// A line of text that a film shows for a while.
struct SubtitleInfo {
    float BeginSec = 0, EndSec = 0;
    std::string TextLocale;  // the key of the text
};
