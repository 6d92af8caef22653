#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class MeshRenderer;
class Texture;
class Transform;

// Reads the texts of tables, replies and stored values, with one rule for what is missing or malformed.
namespace ExtensionMethod {

// Also true for "null" and "none" in any letter case, which tables write where there is nothing.
bool IsNullOrEmpty(std::string_view text);

// 0 or false for a text that isn't such a value.
int IntValue(std::string_view text);
std::int64_t LongValue(std::string_view text);
float FloatValue(std::string_view text);
double DoubleValue(std::string_view text);
bool BoolValue(std::string_view text);
Vector2 ConvertToVector2(std::string_view text);  // "3,4"; 0 for another number of parts
Vector3 ConvertToVector3(std::string_view text);

// The value of a text that must be one; throws std::runtime_error when it isn't. For int, std::int64_t, float, double,
// bool and std::string.
template <class T> T Convert(std::string_view text);
template <> int Convert(std::string_view text);
template <> std::int64_t Convert(std::string_view text);
template <> float Convert(std::string_view text);
template <> double Convert(std::string_view text);
template <> bool Convert(std::string_view text);
template <> std::string Convert(std::string_view text);

// One part of a text such as "5:1:True", counted from 0; none when the text has fewer.
std::optional<std::string> PartOf(std::string_view text, int index, char delimiter);

// Its value: T() for none, and throws as Convert does.
template <class T> T GetSplitedValue(std::string_view text, int index, char delimiter) {
    const auto part = PartOf(text, index, delimiter);
    return part ? Convert<T>(*part) : T();
}

// Whether a table row is meant for a market or a country; "all" and "ALL" in its list stand for each of them.
bool CheckMarket(const std::set<std::string>& markets, const std::string& market);
bool CheckCountry(const std::set<std::string>& countries, const std::string& country);

// Names as players write them.
std::string Short(std::string_view text, int length = 7);  // "ABCDE..." for more than so many characters
std::string RemoveEmoji(std::string_view text);            // and all else that has no place in a line of text

// Other forms of a text.
std::string ConvertClassString(std::string_view name);  // "UserFlagData" for "user_flag_data"
std::string Escape(std::string_view text);              // as a part of an address: "a%20b"
std::string Unescape(std::string_view text);
std::string UTF8(std::string_view text);              // in plain ASCII: "caf\u00e9"
std::string ParseOSVersion(std::string_view system);  // "12.1.4" of "iOS 12.1.4 (build)"; "" when there is none
std::string Obfuscate(std::string_view text, std::int16_t shift);  // the opposite shift makes it readable again

}  // namespace ExtensionMethod

// Works on the parts of a scene.
namespace ExtensionMethod {

// Objects below a node, the node itself included, from top to bottom.
Transform* GetChildWith(Transform& node, std::string_view name);  // null when nothing is called so
// The names that contain the part, each once; they can be had without it.
std::vector<std::string> GetChildNames(const Transform& node, std::string_view part, bool omitsPart = false);

// A rectangle that shows a texture, about its own place.
enum class MESH_PIVOT { Top, BOTTOM, CENTER };
void CreateMesh(MeshRenderer& holder, float width, float height, MESH_PIVOT pivot, float scale = 1);
void SetTextureWithNewMesh(Transform& node, Ref<Texture> texture, int width, int height);

Color SetColor(Color color, std::string_view html);  // "#FFF700FF"; the same colour when it is none

}  // namespace ExtensionMethod
