#include "core/ExtensionMethod.h"

#include "data/statics/Systems.h"
#include "engine/Text.h"

namespace {

bool HoldsOrAll(const std::set<std::string>& names, const std::string& name) {
    return names.contains("all") || names.contains("ALL") || names.contains(name);
}

// Control and format characters, halves of pairs (so all of the emoji planes), private and unassigned ones, and
// marks that enclose another character.
bool HasNoPlaceInNames(char16_t unit) {
    struct Range { char16_t first, last; };
    static constexpr Range RANGES[] = {
        {0x0000, 0x001F}, {0x007F, 0x009F}, {0x00AD, 0x00AD}, {0x0488, 0x0489}, {0x0600, 0x0605}, {0x061C, 0x061C},
        {0x06DD, 0x06DD}, {0x070F, 0x070F}, {0x0890, 0x0891}, {0x08E2, 0x08E2}, {0x180E, 0x180E}, {0x1ABE, 0x1ABE},
        {0x200B, 0x200F}, {0x202A, 0x202E}, {0x2060, 0x206F}, {0x20DD, 0x20E0}, {0x20E2, 0x20E4}, {0xA670, 0xA672},
        {0xD800, 0xF8FF}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFB}, {0xFFFE, 0xFFFF},
    };
    for (const Range& range : RANGES)
        if (unit >= range.first && unit <= range.last) return true;
    return false;
}

}

bool ExtensionMethod::IsNullOrEmpty(std::string_view text) {
    return text.empty() || Text::EqualsIgnoringCase(text, "null") || Text::EqualsIgnoringCase(text, "none");
}

int ExtensionMethod::IntValue(std::string_view text) { return Text::ParseInt(text).value_or(0); }
std::int64_t ExtensionMethod::LongValue(std::string_view text) { return Text::ParseLong(text).value_or(0); }
float ExtensionMethod::FloatValue(std::string_view text) { return Text::ParseFloat(text).value_or(0); }
double ExtensionMethod::DoubleValue(std::string_view text) { return Text::ParseDouble(text).value_or(0); }
bool ExtensionMethod::BoolValue(std::string_view text) { return Text::ParseBool(text).value_or(false); }

Vector2 ExtensionMethod::ConvertToVector2(std::string_view text) {
    const auto parts = Text::Split(text, ',');
    return parts.size() == 2 ? Vector2{FloatValue(parts[0]), FloatValue(parts[1])} : Vector2{};
}

Vector3 ExtensionMethod::ConvertToVector3(std::string_view text) {
    const auto parts = Text::Split(text, ',');
    return parts.size() == 3 ? Vector3{FloatValue(parts[0]), FloatValue(parts[1]), FloatValue(parts[2])} : Vector3{};
}

std::string ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, std::string_view otherwise) {
    const auto row = systems.Get(key);
    return row ? row->value : std::string(otherwise);
}

int ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, int otherwise) {
    const auto row = systems.Get(key);
    return row ? IntValue(row->value) : otherwise;
}

float ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, float otherwise) {
    const auto row = systems.Get(key);
    return row ? FloatValue(row->value) : otherwise;
}

bool ExtensionMethod::CheckMarket(const std::set<std::string>& markets, const std::string& market) {
    return HoldsOrAll(markets, market);
}

bool ExtensionMethod::CheckCountry(const std::set<std::string>& countries, const std::string& country) {
    return HoldsOrAll(countries, country);
}

std::string ExtensionMethod::Short(std::string_view text, int length) {
    return Text::Length(text) <= length ? std::string(text) : Text::Cut(text, 0, length - 2) + "...";
}

std::string ExtensionMethod::RemoveEmoji(std::string_view text) {
    std::u16string units = Text::ToUnits(text);
    std::erase_if(units, HasNoPlaceInNames);
    return Text::FromUnits(units);
}
