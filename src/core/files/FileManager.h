#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Text files that other programs open too: they begin with the mark by which those tell UTF-8. Files does all else.
namespace FileManager {

bool FileWriteAllText(const std::string& path, std::string_view text);
std::optional<std::string> FileReadAllText(const std::string& path);               // without the mark; none for no file
std::optional<std::vector<std::string>> FileReadAllLine(const std::string& path);  // of any system's line ends

}  // namespace FileManager
