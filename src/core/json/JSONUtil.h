/*
 * Looks up one member by its key and converts it. Ints, floats and nodes ask first whether the key
 * is there and fall back to -1, 0.5 and an empty text.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/Math.h"
#include "engine/values/Json.h"

// Members of a JSON object, with a fixed value for one that is missing.
namespace JSONUtil {

// The fallback is for a missing key alone, and a caller can't tell it from a stored -1.
inline int GetInt(const Json& json, std::string_view key) { return json.Has(key) ? json[key].AsInt() : -1; }
inline float GetFloat(const Json& json, std::string_view key) { return json.Has(key) ? json[key].AsFloat() : 0.5f; }
// Without a check for the key, as in the vectors below: what the lookup itself answers is
// converted.
inline std::string GetString(const Json& json, std::string_view key) { return json[key].AsText(); }
inline Json GetJSONNode(const Json& json, std::string_view key) { return json.Has(key) ? json[key] : Json(""); }

inline Vector2 GetVector2(const Json& json, std::string_view key) {
    return {json[key]["x"].AsFloat(), json[key]["y"].AsFloat()};
}
inline Vector3 GetVector3(const Json& json, std::string_view key) {
    return {json[key]["x"].AsFloat(), json[key]["y"].AsFloat(), json[key]["z"].AsFloat()};
}

}  // namespace JSONUtil
