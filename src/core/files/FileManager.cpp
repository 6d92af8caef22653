/*
 * Text goes out through Files with a three-byte UTF-8 mark in front and comes back without it, and
 * the reading of lines builds on the reading of text. A file that can't be read therefore gives
 * none from both readers.
 */
#include "core/files/FileManager.h"

#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace {

constexpr std::string_view UTF8_MARK = "\xEF\xBB\xBF";

}

bool FileManager::FileWriteAllText(const std::string& path, std::string_view text) {
    return Files::Write(path, std::string(UTF8_MARK) += text);
}

std::optional<std::string> FileManager::FileReadAllText(const std::string& path) {
    const auto bytes = Files::Read(path);
    if (!bytes) return std::nullopt;
    return Text::Repair(std::string_view(*bytes).substr(bytes->starts_with(UTF8_MARK) ? UTF8_MARK.size() : 0));
}

std::optional<std::vector<std::string>> FileManager::FileReadAllLine(const std::string& path) {
    const auto text = FileReadAllText(path);
    if (!text) return std::nullopt;
    // The pair has to be replaced before the single "\r": the other way round "a\r\nb" would
    // become "a\n\nb", with an empty line between.
    auto lines = Text::Split(Text::Replace(Text::Replace(*text, "\r\n", "\n"), "\r", "\n"), '\n');
    if (lines.back().empty()) lines.pop_back();
    return lines;
}
