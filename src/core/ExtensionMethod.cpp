/*
 * Turns texts into values and other texts, and finds, names and builds parts of a scene. Reading
 * comes in two kinds on top of the same Text parsers: the ...Value functions swallow a malformed
 * text and give 0 or false, while Convert throws. None of the functions keeps state between calls,
 * apart from one regular expression that is built once. Texts are handled as bytes for addresses
 * and as UTF-16 units where single characters matter.
 */
#include "core/ExtensionMethod.h"

#include <algorithm>
#include <charconv>
#include <regex>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/values/ColorCode.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

namespace {

// Puts the offending text into the error, so that a bad table cell can be found from the message.
template <class T> T ValueOrError(const std::optional<T>& value, std::string_view text) {
    if (!value) throw std::runtime_error(Text::Format("\"{0}\" is not such a value", text));
    return *value;
}

bool HoldsOrAll(const std::set<std::string>& names, const std::string& name) {
    return names.contains("all") || names.contains("ALL") || names.contains(name);
}

// Control and format characters, halves of pairs (so all of the emoji planes), private and unassigned ones, and
// marks that enclose another character.
bool HasNoPlaceInNames(char16_t unit) {
    struct Range {
        char16_t first, last;
    };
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

}  // namespace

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
    // Only the number of parts decides about the whole: "3,x" gives (3, 0), while "3" and "3,4,5"
    // give (0, 0).
    return parts.size() == 2 ? Vector2{FloatValue(parts[0]), FloatValue(parts[1])} : Vector2{};
}

Vector3 ExtensionMethod::ConvertToVector3(std::string_view text) {
    const auto parts = Text::Split(text, ',');
    return parts.size() == 3 ? Vector3{FloatValue(parts[0]), FloatValue(parts[1]), FloatValue(parts[2])} : Vector3{};
}

template <> int ExtensionMethod::Convert(std::string_view text) { return ValueOrError(Text::ParseInt(text), text); }
template <> std::int64_t ExtensionMethod::Convert(std::string_view text) {
    return ValueOrError(Text::ParseLong(text), text);
}
template <> float ExtensionMethod::Convert(std::string_view text) { return ValueOrError(Text::ParseFloat(text), text); }
template <> double ExtensionMethod::Convert(std::string_view text) {
    return ValueOrError(Text::ParseDouble(text), text);
}
template <> bool ExtensionMethod::Convert(std::string_view text) { return ValueOrError(Text::ParseBool(text), text); }
template <> std::string ExtensionMethod::Convert(std::string_view text) { return std::string(text); }

std::optional<std::string> ExtensionMethod::PartOf(std::string_view text, int index, char delimiter) {
    // This looks at the whole text only: "none" has no parts, but in "5:none" part 1 is the text
    // "none".
    if (IsNullOrEmpty(text)) return std::nullopt;
    const auto parts = Text::Split(text, delimiter);
    // A negative index passes this comparison, turns into a huge size_t and makes at() throw
    // std::out_of_range.
    return index < int(parts.size()) ? std::optional(parts.at(size_t(index))) : std::nullopt;
}

bool ExtensionMethod::CheckMarket(const std::set<std::string>& markets, const std::string& market) {
    return HoldsOrAll(markets, market);
}

bool ExtensionMethod::CheckCountry(const std::set<std::string>& countries, const std::string& country) {
    return HoldsOrAll(countries, country);
}

std::string ExtensionMethod::Short(std::string_view text, int length) {
    // With a length of 7, eight characters or more become the first five and three dots. The
    // result is then 8 long, one more than the length.
    return Text::Length(text) <= length ? std::string(text) : Text::Cut(text, 0, length - 2) + "...";
}

std::string ExtensionMethod::RemoveEmoji(std::string_view text) {
    std::u16string units = Text::ToUnits(text);
    // A character beyond 0xFFFF is two units here, and both fall into the range from 0xD800, so no
    // half is left behind.
    std::erase_if(units, HasNoPlaceInNames);
    return Text::FromUnits(units);
}

std::string ExtensionMethod::ConvertClassString(std::string_view name) {
    std::string converted;
    bool startsWord = true;
    for (const char& c : name) {
        // An underscore is dropped and makes the next letter a capital, except at the very start,
        // where it is kept: "_a_b" becomes "_AB".
        if (c != '_' || converted.empty()) converted += startsWord ? Text::ToUpper({&c, 1}) : std::string(1, c);
        startsWord = c == '_';
    }
    return converted;
}

std::string ExtensionMethod::Escape(std::string_view text) {
    constexpr std::string_view PLAIN = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string escaped;
    for (char c : text) {
        if (PLAIN.find(c) != PLAIN.npos) escaped += c;
        else escaped += Text::Format("%{0:X2}", int(static_cast<unsigned char>(c)));
    }
    return escaped;
}

std::string ExtensionMethod::Unescape(std::string_view text) {
    std::string bytes;
    for (size_t i = 0; i < text.size(); ++i) {
        // i + 1 is at most the size, so substr can't throw; near the end it returns fewer than two
        // characters, and the percent sign is kept as it is.
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        if (text[i] == '%' && digits.size() == 2 &&
            std::from_chars(digits.begin(), digits.end(), byte, 16).ptr == digits.end()) {
            bytes += char(byte);
            i += 2;
        } else {
            bytes += text[i];
        }
    }
    // The escapes can spell out any bytes, also ones that form no valid text, so the result is
    // passed through Repair.
    return Text::Repair(bytes);
}

std::string ExtensionMethod::UTF8(std::string_view text) {
    std::string plain;
    for (char16_t unit : Text::ToUnits(text)) {
        if (unit >= 0x20 && unit <= 0x7E) plain += char(unit);
        else plain += Text::Format("\\u{0:x4}", int(unit));
    }
    return plain;
}

std::string ExtensionMethod::ParseOSVersion(std::string_view system) {
    // The version is usually at the end: "Android OS 10" gives "10". For a text made only of
    // digits and dots, npos + 1 is 0 and all of it is returned.
    const size_t last = system.find_last_not_of(".0123456789");
    if (last + 1 < system.size()) return std::string(system.substr(last + 1));
    // Reached when something follows the version, as in "iOS 12.1.4 (build)". Only versions of
    // three numbers are found this way.
    static const std::regex VERSION("[0-9]+\\.[0-9]+\\.[0-9]+");
    std::cmatch found;
    return std::regex_search(system.begin(), system.end(), found, VERSION) ? found.str() : "";
}

std::string ExtensionMethod::Obfuscate(std::string_view text, std::int16_t shift) {
    if (IsNullOrEmpty(text)) return "";
    std::u16string units = Text::ToUnits(text);
    for (char16_t& unit : units) {
        // Counted in int, so that leaving the 16-bit range can be seen. Both directions wrap by
        // 0xFFFF: 0xFFF0 + 0x20 is 0x10010 and becomes 0x11, and 0x11 - 0x20 is -0xF and becomes
        // 0xFFF0 again.
        const int shifted = unit + shift;
        unit = char16_t(shifted > 0xFFFF ? shifted - 0xFFFF : shifted < 0 ? shifted + 0xFFFF : shifted);
    }
    return Text::FromUnits(units);
}

Transform* ExtensionMethod::GetChildWith(Transform& node, std::string_view name) {
    if (node.gameObject->name == name) return &node;
    // Goes all the way down one child before trying the next, so a deep match below the first
    // child wins over the second child itself.
    for (int i = 0; i < node.ChildCount(); ++i)
        if (Transform* found = GetChildWith(*node.Child(i), name)) return found;
    return nullptr;
}

static void CollectNames(const Transform& node, std::string_view part, bool omitsPart,
                         std::vector<std::string>& names) {
    if (Text::Contains(node.gameObject->name, part)) {
        const std::string name = omitsPart ? Text::Replace(node.gameObject->name, part, "") : node.gameObject->name;
        // Compared after the part was taken out: with "btn" omitted, "btnA" and "Abtn" are both
        // "A" and are listed once.
        if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
    for (int i = 0; i < node.ChildCount(); ++i) CollectNames(*node.Child(i), part, omitsPart, names);
}

std::vector<std::string> ExtensionMethod::GetChildNames(const Transform& node, std::string_view part, bool omitsPart) {
    std::vector<std::string> names;
    // An empty part leaves nothing to take out, so the names are then kept whole.
    CollectNames(node, part, omitsPart && !part.empty(), names);
    return names;
}

void ExtensionMethod::CreateMesh(MeshRenderer& holder, float width, float height, MESH_PIVOT pivot, float scale) {
    // The pivot is the height that lies at y = 0. For a height of 4 and a scale of 1, Top reaches
    // from 0 down to -4, BOTTOM from 4 down to 0, and CENTER from 2 down to -2.
    const float top = (pivot == MESH_PIVOT::Top ? 0 : pivot == MESH_PIVOT::BOTTOM ? height : height / 2) * scale;
    const float side = width / 2 * scale, bottom = top - height * scale;
    holder.corners = {{{-side, top}, {0, 1}, {}},
                      {{side, top}, {1, 1}, {}},
                      {{-side, bottom}, {0, 0}, {}},
                      {{side, bottom}, {1, 0}, {}}};
    // Indices into the corners above: top left, top right, bottom left, bottom right. The two
    // triangles share the diagonal from 1 to 2 and both run clockwise with y pointing up.
    holder.triangles = {0, 1, 2, 2, 1, 3};
}

void ExtensionMethod::SetTextureWithNewMesh(Transform& node, Ref<Texture> texture, int width, int height) {
    const auto holder = node.gameObject->GetComponent<MeshRenderer>();
    if (!holder) return Log::Warning("[ Warning ] " + node.gameObject->name + " has no MeshRenderer");
    holder->texture = texture;
    CreateMesh(*holder, float(width), float(height), MESH_PIVOT::CENTER);
}

// A code that can't be read leaves the given colour as it was.
Color ExtensionMethod::SetColor(Color color, std::string_view html) { return ReadColorCode(html).value_or(color); }
