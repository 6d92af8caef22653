/*
 * Replaces the log output with one that writes all but plain LOG lines to stderr, after cutting
 * colour tags out of them.
 */
#include "core/logging/Terminal.h"

#include <algorithm>
#include <cstdio>

#include "engine/Log.h"

std::string Terminal::WithoutColours(std::string_view line) {
    std::string text;
    while (!line.empty()) {
        const size_t tag = std::min(line.find("<color="), line.find("</color>"));
        const size_t end = tag == line.npos ? line.npos : line.find('>', tag);
        // With no tag left, or one that never closes, the rest is kept as it is.
        if (end == line.npos) return text.append(line);
        text.append(line.substr(0, tag));
        line.remove_prefix(end + 1);
    }
    return text;
}

void Terminal::ShowOnlyTroubles() {
    Log::SetOutput([](ELog level, std::string_view text) {
        if (level == ELog::LOG) return;
        const std::string line = std::string(Log::LevelName(level)) + ": " + WithoutColours(text) + "\n";
        std::fputs(line.c_str(), stderr);
    });
}
