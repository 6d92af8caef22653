#include "engine/scripts/ScriptValue.h"

#include <algorithm>

#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

namespace {
const ScriptValue NO_SCRIPT_VALUE;
const std::vector<ScriptValue::Entry> NO_SCRIPT_ENTRIES;
}  // namespace

ScriptValue::ScriptValue() = default;
ScriptValue::ScriptValue(const char* text) : _value(std::string(text)) {}
ScriptValue::ScriptValue(std::string_view text) : _value(std::string(text)) {}
ScriptValue::ScriptValue(std::string text) : _value(std::move(text)) {}
ScriptValue::ScriptValue(const ScriptValue&) = default;
ScriptValue::ScriptValue(ScriptValue&&) noexcept = default;
ScriptValue& ScriptValue::operator=(const ScriptValue&) = default;
ScriptValue& ScriptValue::operator=(ScriptValue&&) noexcept = default;
ScriptValue::~ScriptValue() = default;

void ScriptValue::SetFlag(bool flag) { _value = flag; }
void ScriptValue::SetWhole(std::int64_t number) { _value = number; }
void ScriptValue::SetReal(double number) { _value = number; }

ScriptValue ScriptValue::Table(std::vector<Entry> entries) {
    ScriptValue table;
    table._value = std::move(entries);
    return table;
}

ScriptValue ScriptValue::Table() { return Table(std::vector<Entry>()); }

ScriptValue ScriptValue::List(std::vector<ScriptValue> values) {
    std::vector<Entry> entries;
    entries.reserve(values.size());
    for (ScriptValue& value : values) entries.push_back({entries.size() + 1, std::move(value)});
    return Table(std::move(entries));
}

ScriptValue::EKind ScriptValue::Kind() const {
    using enum EKind;
    static constexpr EKind KINDS[] = {NONE, FLAG, NUMBER, NUMBER, TEXT, TABLE};
    return KINDS[_value.index()];
}

bool ScriptValue::Flag() const {
    const bool* flag = std::get_if<bool>(&_value);
    return flag ? *flag : !IsNone();
}

double ScriptValue::Number() const {
    if (const auto* whole = std::get_if<std::int64_t>(&_value)) return static_cast<double>(*whole);
    if (const auto* number = std::get_if<double>(&_value)) return *number;
    const auto* text = std::get_if<std::string>(&_value);
    return text ? Text::ParseDouble(*text).value_or(0) : 0;
}

std::int64_t ScriptValue::Whole() const {
    const auto* whole = std::get_if<std::int64_t>(&_value);
    return whole ? *whole : Numbers::ToLong(Number());
}

std::string ScriptValue::Text() const {
    if (const auto* text = std::get_if<std::string>(&_value)) return *text;
    if (const auto* whole = std::get_if<std::int64_t>(&_value)) return Text::From(*whole);
    if (const auto* number = std::get_if<double>(&_value)) return Text::From(*number);
    const auto* flag = std::get_if<bool>(&_value);
    return flag ? *flag ? "true" : "false" : "";
}

bool ScriptValue::IsWhole() const { return std::holds_alternative<std::int64_t>(_value); }

std::string_view ScriptValue::View() const {
    const auto* text = std::get_if<std::string>(&_value);
    return text ? std::string_view(*text) : std::string_view();
}

const std::vector<ScriptValue::Entry>& ScriptValue::Entries() const {
    const auto* entries = std::get_if<std::vector<Entry>>(&_value);
    return entries ? *entries : NO_SCRIPT_ENTRIES;
}

int ScriptValue::Length() const {
    int length = 0;
    while (!At(length + 1).IsNone()) ++length;
    return length;
}

const ScriptValue& ScriptValue::At(std::int64_t key) const {
    const auto& entries = Entries();
    const auto is = [key](const Entry& entry) { return entry.key == ScriptValue(key); };
    if (key >= 1 && key <= std::ssize(entries))  // lists have it in its place
        if (const Entry& entry = entries[static_cast<std::size_t>(key - 1)]; is(entry)) return entry.value;
    const auto found = std::find_if(entries.begin(), entries.end(), is);
    return found == entries.end() ? NO_SCRIPT_VALUE : found->value;
}

const ScriptValue& ScriptValue::operator[](std::string_view key) const {
    for (const Entry& entry : Entries())
        if (const auto* text = std::get_if<std::string>(&entry.key._value); text && *text == key) return entry.value;
    return NO_SCRIPT_VALUE;
}

bool ScriptValue::Has(std::string_view key) const { return !(*this)[key].IsNone(); }

void ScriptValue::Set(ScriptValue key, ScriptValue value) {
    if (!IsTable()) *this = Table();
    auto& entries = std::get<std::vector<Entry>>(_value);
    const auto is = [&key](const Entry& entry) { return entry.key == key; };
    const auto found = std::find_if(entries.begin(), entries.end(), is);
    if (found != entries.end()) found->value = std::move(value);
    else entries.push_back({std::move(key), std::move(value)});
}

bool ScriptValue::operator==(const ScriptValue& other) const { return _value == other._value; }
