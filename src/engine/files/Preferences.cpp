/*
 * Keeps settings in a map in memory and records changes to it in a file in the save folder.
 * Getters answer from the map; setters change the map first and then pass a line to
 * SavePreference, which appends it or writes the whole map anew. Loading replays the lines from
 * top to bottom, so a later line for a key overrides an earlier one. The map belongs to one save
 * folder and is loaded again when that folder changes.
 */
#include "engine/files/Preferences.h"

#include <charconv>
#include <cstdint>
#include <map>
#include <optional>
#include <variant>

#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/JointPreferences.h"
#include "engine/values/Text.h"

// The file is a list of changes, one a line, so that a change costs one short write:
//   checksum kind key value          kinds: i whole number, t text, d deleted; j has the lines of several as its value
// A line that a kill cut short fails its checksum and is left out. Once most lines are outdated, the file is
// written anew.
namespace {

using PreferenceValue = std::variant<int, std::string>;

constexpr std::size_t LINES_BEFORE_CLEANING = 1000;

struct StoredPreferences {
    std::string path;
    std::map<std::string, PreferenceValue, std::less<>> values;
    // Lines in the file, outdated and unreadable ones included; SavePreference weighs them against
    // the number of values.
    std::size_t lines = 0;
    bool broken = false;  // the last line may be cut: nothing can be added behind it
};

// Keeps blanks and line ends out of the fields of a line.
std::string EscapeField(std::string_view text) {
    std::string escaped;
    for (const char c : text)
        if (c == ' ' || c == '\n' || c == '\\') escaped += {'\\', c == ' ' ? 's' : c == '\n' ? 'n' : '\\'};
        else escaped += c;
    return escaped;
}

// Undoes EscapeField: "a\sb" becomes "a b". A single backslash at the very end stays as it is.
std::string UnescapeField(std::string_view escaped) {
    std::string text;
    for (std::size_t i = 0; i < escaped.size(); ++i)
        if (escaped[i] != '\\' || i + 1 == escaped.size()) text += escaped[i];
        else text += escaped[++i] == 's' ? ' ' : escaped[i] == 'n' ? '\n' : '\\';
    return text;
}

std::string PreferenceLine(char kind, std::string_view key, std::string_view value) {
    // The checksum covers kind, key and value but not the line end. An empty value still leaves
    // the blank behind the key, which ReadPreferenceLine needs to find the key's end.
    const std::string change = std::string{kind, ' '} + EscapeField(key) + " " + EscapeField(value);
    return std::to_string(Crypto::Crc32(change)) + " " + change + "\n";
}

std::string PreferenceLine(std::string_view key, const PreferenceValue& value) {
    if (const int* number = std::get_if<int>(&value)) return PreferenceLine('i', key, std::to_string(*number));
    return PreferenceLine('t', key, std::get<std::string>(value));
}

template <class Number> std::optional<Number> WholeNumber(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text: "12" is one, while "12x", "" and a number too large for
    // the type give none.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

bool ReadPreferenceLine(std::string_view line, StoredPreferences& stored) {
    const std::size_t space = line.find(' ');
    if (space == std::string_view::npos) return false;
    const std::string_view change = line.substr(space + 1);
    // Position 0 is the kind and 1 a blank, so the key starts at 2. In "i coins 5" the next blank
    // is at 7, which gives the key "coins" and the value "5". The empty key of a joint line ends
    // at 2 at once.
    const std::size_t split = change.find(' ', 2);
    if (WholeNumber<std::uint32_t>(line.substr(0, space)) != Crypto::Crc32(change) || split == std::string_view::npos)
        return false;

    const std::string key = UnescapeField(change.substr(2, split - 2));
    const std::string value = UnescapeField(change.substr(split + 1));
    switch (change[0]) {
        case 'i': stored.values[key] = WholeNumber<int>(value).value_or(0); break;
        case 't': stored.values[key] = value; break;
        case 'd': stored.values.erase(key); break;
        case 'j':
            // Unescaping has given the value its line ends back, so each part is a full line with
            // its own checksum. The checksum of the outer line was tested before, so a cut joint
            // line changes nothing.
            for (const std::string& one : Text::Split(value, '\n'))
                if (!one.empty()) ReadPreferenceLine(one, stored);
            break;
        default: return false;
    }
    return true;
}

StoredPreferences LoadPreferences(const std::string& path) {
    StoredPreferences stored{.path = path};
    const std::string file = Files::Read(path).value_or("");
    for (std::string_view rest = file; !rest.empty(); ++stored.lines) {
        const std::size_t end = rest.find('\n');
        // A bad line is skipped and reading goes on. It marks the file as broken, so the next
        // change rewrites the file from the values that could be read.
        if (end == std::string_view::npos || !ReadPreferenceLine(rest.substr(0, end), stored)) stored.broken = true;
        rest.remove_prefix(end == std::string_view::npos ? rest.size() : end + 1);
    }
    return stored;
}

StoredPreferences& OpenPreferences() {
    static StoredPreferences stored;
    std::string path = Files::SaveFolder() + "/preferences";
    // The path is empty at first and differs after UseSaveFolder; both lead to loading. References
    // into the old values don't survive that.
    if (stored.path != path) stored = LoadPreferences(path);
    return stored;
}

void SavePreference(StoredPreferences& stored, const std::string& line) {
    // With 10 values the limit is 1020: the change that brings the count to 1019 is still
    // appended, the next one rewrites the file as 10 lines. The share of the values keeps a large
    // map from being rewritten too often.
    if (!stored.broken && ++stored.lines < LINES_BEFORE_CLEANING + 2 * stored.values.size()) {
        if (Files::Append(stored.path, line)) return;
        // A failed append may have left half a line, so the same call goes on to write the whole
        // file.
        stored.broken = true;
    }
    std::string all;
    // The map already holds the change, so the line itself isn't needed here. Callers must
    // therefore change the map before they call.
    for (const auto& [key, value] : stored.values) all += PreferenceLine(key, value);
    // After a failed write the mark stays, and the next change tries the whole file again. Until
    // then the values live only in memory.
    stored.broken = !Files::Write(stored.path, all);
    stored.lines = stored.values.size();
    if (stored.broken) Log::Error("Preferences can't be written to " + stored.path);
}

template <class Value> void SetPreference(std::string_view key, Value value) {
    StoredPreferences& stored = OpenPreferences();
    const auto found = stored.values.find(key);
    // An unchanged value costs no write, unless the file still has to be repaired. The kind is
    // compared too: the number 5 replaces the text "5".
    if (found != stored.values.end() && found->second == PreferenceValue(value) && !stored.broken) return;
    PreferenceValue& kept = stored.values[std::string(key)] = std::move(value);
    SavePreference(stored, PreferenceLine(key, kept));
}

template <class Value> std::optional<Value> GetPreference(std::string_view key) {
    const auto& values = OpenPreferences().values;
    const auto found = values.find(key);
    // get_if gives null for a value of the other kind, so this reads like a missing key.
    const Value* value = found == values.end() ? nullptr : std::get_if<Value>(&found->second);
    return value ? std::optional(*value) : std::nullopt;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int fallback) { return GetPreference<int>(key).value_or(fallback); }

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const auto text = GetPreference<std::string>(key);
    return text ? *text : std::string(fallback);
}

void Preferences::SetInt(std::string_view key, int value) { SetPreference(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { SetPreference(key, std::string(value)); }

bool Preferences::Has(std::string_view key) {
    const auto& values = OpenPreferences().values;
    return values.find(key) != values.end();
}

// Needs a line of its own, or loading would bring the key back from its older lines.
void Preferences::Delete(std::string_view key) {
    StoredPreferences& stored = OpenPreferences();
    const auto found = stored.values.find(key);
    if (found == stored.values.end()) return;
    stored.values.erase(found);
    SavePreference(stored, PreferenceLine('d', key, ""));
}

void Preferences::DeleteAll() {
    StoredPreferences& stored = OpenPreferences();
    stored.values.clear();
    stored.broken = true;  // writes the file anew
    SavePreference(stored, "");
}

void Preferences::SetTogether(const std::vector<std::pair<std::string, PreferenceValue>>& values) {
    StoredPreferences& stored = OpenPreferences();
    std::string lines;
    for (const auto& [key, value] : values) {
        const auto found = stored.values.find(key);
        if (found != stored.values.end() && found->second == value) continue;
        // Only real changes go into the joint line. EscapeField turns their line ends into "\n"
        // written as two characters, so the file gets a single line under one checksum, which
        // holds or fails as a whole.
        lines += PreferenceLine(key, value);
        stored.values[key] = value;
    }
    if (!lines.empty() || stored.broken) SavePreference(stored, PreferenceLine('j', "", lines));
}
