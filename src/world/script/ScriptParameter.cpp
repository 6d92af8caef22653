#include "world/script/ScriptParameter.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <vector>

#include "engine/motion/Ease.h"
#include "engine/scripts/ScriptValue.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "world/characters/CharacterDirection.h"
#include "world/script/SoundData.h"

namespace {

using EValueKind = ScriptValue::EKind;

[[noreturn]] void RefuseParameter(const ScriptValue& value, std::string_view wanted) {
    throw std::runtime_error(Text::Format("{0} is not {1}", value.IsTable() ? "a table" : value.Text(), wanted));
}

template <class T> T Required(std::optional<T> read, const ScriptValue& value, std::string_view wanted) {
    if (!read) RefuseParameter(value, wanted);
    return *read;
}

std::string_view TextOfParameter(const ScriptValue& value) {
    if (value.Kind() != EValueKind::TEXT) RefuseParameter(value, "a text");
    return value.View();
}

double NumberOfParameter(const ScriptValue& value) {
    if (value.Kind() == EValueKind::NUMBER) return value.Number();
    if (value.Kind() == EValueKind::FLAG) return value.Flag();
    return Required(Text::ParseDouble(value.View()), value, "a number");
}

// Empty when there are too few or too many.
std::vector<float> NumbersOfParameter(const ScriptValue& value, std::size_t fewest, std::size_t most) {
    const auto parts = Text::Split(TextOfParameter(value), ',');
    std::vector<float> numbers;
    if (parts.size() < fewest || parts.size() > most) return numbers;
    for (const std::string& part : parts) numbers.push_back(Required(Text::ParseFloat(part), value, "numbers"));
    return numbers;
}

// Scripts also know an ease by its place in this table.
constexpr std::pair<std::string_view, EEase> SCRIPT_EASES[] = {
    {"Unset", EEase::OUT_QUAD},
    {"Linear", EEase::LINEAR},
    {"InSine", EEase::IN_SINE},
    {"OutSine", EEase::OUT_SINE},
    {"InOutSine", EEase::IN_OUT_SINE},
    {"InQuad", EEase::IN_QUAD},
    {"OutQuad", EEase::OUT_QUAD},
    {"InOutQuad", EEase::IN_OUT_QUAD},
    {"InCubic", EEase::IN_CUBIC},
    {"OutCubic", EEase::OUT_CUBIC},
    {"InOutCubic", EEase::IN_OUT_CUBIC},
    {"InQuart", EEase::IN_QUART},
    {"OutQuart", EEase::OUT_QUART},
    {"InOutQuart", EEase::IN_OUT_QUART},
    {"InQuint", EEase::IN_QUINT},
    {"OutQuint", EEase::OUT_QUINT},
    {"InOutQuint", EEase::IN_OUT_QUINT},
    {"InExpo", EEase::IN_EXPO},
    {"OutExpo", EEase::OUT_EXPO},
    {"InOutExpo", EEase::IN_OUT_EXPO},
    {"InCirc", EEase::IN_CIRC},
    {"OutCirc", EEase::OUT_CIRC},
    {"InOutCirc", EEase::IN_OUT_CIRC},
    {"InElastic", EEase::IN_ELASTIC},
    {"OutElastic", EEase::OUT_ELASTIC},
    {"InOutElastic", EEase::IN_OUT_ELASTIC},
    {"InBack", EEase::IN_BACK},
    {"OutBack", EEase::OUT_BACK},
    {"InOutBack", EEase::IN_OUT_BACK},
    {"InBounce", EEase::IN_BOUNCE},
    {"OutBounce", EEase::OUT_BOUNCE},
    {"InOutBounce", EEase::IN_OUT_BOUNCE},
    // The engine has no curves of their own for these.
    {"Flash", EEase::LINEAR},
    {"InFlash", EEase::IN_QUAD},
    {"OutFlash", EEase::OUT_QUAD},
    {"InOutFlash", EEase::IN_OUT_QUAD},
    {"INTERNAL_Zero", EEase::OUT_EXPO},
    {"INTERNAL_Custom", EEase::OUT_QUAD},
};

}  // namespace

namespace ScriptParameter {

void Read(const ScriptValue& value, std::string& text) { text = TextOfParameter(value); }
void Read(const ScriptValue& value, std::optional<std::string>& text) { text = TextOfParameter(value); }

void Read(const ScriptValue& value, int& number) {
    if (value.Kind() == EValueKind::TEXT) {
        number = Required(Text::ParseInt(value.View()), value, "a whole number");
        return;
    }
    const double whole = Numbers::Round(NumberOfParameter(value));
    const bool fits = whole >= std::numeric_limits<int>::min() && whole <= std::numeric_limits<int>::max();
    if (!fits) RefuseParameter(value, "a whole number of 32 bits");
    number = static_cast<int>(whole);
}

void Read(const ScriptValue& value, float& number) { number = static_cast<float>(NumberOfParameter(value)); }

void Read(const ScriptValue& value, bool& flag) {
    if (value.Kind() == EValueKind::TEXT) flag = Required(Text::ParseBool(value.View()), value, "true or false");
    else flag = NumberOfParameter(value) != 0;
}

void Read(const ScriptValue& value, Vector2& vector) {
    const auto parts = NumbersOfParameter(value, 2, 2);
    vector = parts.empty() ? Vector2() : Vector2(parts[0], parts[1]);
}

void Read(const ScriptValue& value, Vector3& vector) {
    const auto parts = NumbersOfParameter(value, 3, 3);
    vector = parts.empty() ? Vector3() : Vector3(parts[0], parts[1], parts[2]);
}

void Read(const ScriptValue& value, Color& color) {
    const auto parts = NumbersOfParameter(value, 3, 4);
    color = parts.empty() ? Color{0, 0, 0, 1} : Color{parts[0], parts[1], parts[2], parts.size() == 4 ? parts[3] : 1};
}

void Read(const ScriptValue& value, ECharacterDirection& direction) {
    direction = static_cast<ECharacterDirection>(ReadMember(Text::ToUpper(TextOfParameter(value)), NamesOf(direction)));
}

void Read(const ScriptValue& value, EEase& ease) {
    const std::string_view name = TextOfParameter(value);
    const auto* named = std::ranges::find_if(SCRIPT_EASES, [&](const auto& row) { return row.first == name; });
    const std::ptrdiff_t place = Text::ParseLong(name).value_or(named - SCRIPT_EASES);
    if (place < 0 || place >= std::ssize(SCRIPT_EASES)) RefuseParameter(value, "an ease");
    ease = SCRIPT_EASES[place].second;
}

void Read(const ScriptValue& value, ScriptEventData::SoundData& sound) {
    using ScriptEventData::SoundData;
    sound = value.Kind() == EValueKind::TEXT ? SoundData(value.View()) : SoundData();
}

std::int64_t ReadMember(const ScriptValue& value, EnumNames names) {
    if (const EnumName* member = names.Find(TextOfParameter(value))) return member->value;
    const auto number = Text::ParseLong(value.View());
    if (number && !names.NameOf(*number).empty()) return *number;

    std::vector<std::string> members;
    for (const EnumName& member : names)
        if (!member.name.empty()) members.emplace_back(member.name);
    RefuseParameter(value, "one of " + Text::Join(members, ", "));
}

}  // namespace ScriptParameter
