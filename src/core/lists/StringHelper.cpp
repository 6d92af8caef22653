/*
 * Turns number lists into delimited text and back, and strips quotes.
 */
#include "core/lists/StringHelper.h"

#include "engine/values/Text.h"

std::string StringHelper::ListToString(const std::vector<int>& list, std::string_view delimiter) {
    std::vector<std::string> parts;
    for (int number : list) parts.push_back(Text::From(number));
    return Text::Join(parts, delimiter);
}

std::optional<std::vector<int>> StringHelper::StringToList(std::string_view text, char delimiter) {
    auto parts = Text::Split(text, delimiter);
    // "1x2x" splits into "1", "2" and an empty part, which goes before parsing. Just one is
    // dropped.
    if (parts.back().empty()) parts.pop_back();
    std::vector<int> list;
    for (const std::string& part : parts) {
        const auto number = Text::ParseInt(part);
        if (!number) return std::nullopt;
        list.push_back(*number);
    }
    return list;
}

// Each end is checked on its own, so a lone quote goes too. The result points into the caller's
// text, which must outlive it.
std::string_view StringHelper::TrimQuotation(std::string_view text) {
    if (text.starts_with('"')) text.remove_prefix(1);
    if (text.ends_with('"')) text.remove_suffix(1);
    return text;
}
