#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/Math.h"
#include "engine/values/EnumNames.h"

class ScriptValue;
enum class ECharacterDirection;
enum class EEase;

namespace ScriptEventData {
class SoundData;
}

// The value of an action's parameter as a type of the game. What doesn't fit throws std::runtime_error.
namespace ScriptParameter {

void Read(const ScriptValue& value, std::string& text);  // a number is no text
void Read(const ScriptValue& value, std::optional<std::string>& text);
void Read(const ScriptValue& value, int& number);  // halves go to the even neighbour
void Read(const ScriptValue& value, float& number);
void Read(const ScriptValue& value, bool& flag);
void Read(const ScriptValue& value, Vector2& vector);                 // "3,4"; zero with another count of parts
void Read(const ScriptValue& value, Vector3& vector);                 // "3,4,0", likewise
void Read(const ScriptValue& value, Color& color);                    // "1,0,0" or "1,0,0,0.5"; else black
void Read(const ScriptValue& value, ECharacterDirection& direction);  // "bottom_left" in any case
void Read(const ScriptValue& value, EEase& ease);                     // "OutSine"
void Read(const ScriptValue& value, ScriptEventData::SoundData& sound);

// Any other enumeration with names: a member's exact name, or its number as a text.
std::int64_t ReadMember(const ScriptValue& value, EnumNames names);
template <NamedEnum E> void Read(const ScriptValue& value, E& member) {
    member = static_cast<E>(ReadMember(value, NamesOf(member)));
}

}  // namespace ScriptParameter
