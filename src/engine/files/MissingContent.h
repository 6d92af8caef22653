#pragma once

#include <string>
#include <string_view>

// Content that the game asked for and that nobody has made. The game goes on without it, or with a stand-in; a test
// fails unless it expects the warning.
namespace MissingContent {

inline constexpr std::string_view WARNING = "Missing content: ";  // how each of these warnings begins

void Report(const std::string& what);  // `no sound "Pop"`; logs each text once

}  // namespace MissingContent
