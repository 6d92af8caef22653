#pragma once

#include <string>

// For files that a test writes from the game itself, so that each change shows in their diff. The test fails when the
// file no longer says what holds, and shows the lines that differ. `command` then writes it anew:
//
//   ExpectWrittenDown("tests/puzzle/blocks/rules.txt", rules, "RULES=keep ./test puzzle/blocks");
void ExpectWrittenDown(const std::string& path, const std::string& text, const std::string& command);
