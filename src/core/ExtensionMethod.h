#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/Math.h"
#include "engine/OrderedMap.h"

namespace ServerStatics {
struct Systems;
}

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
Vector2 ConvertToVector2(std::string_view text);              // "3,4"; 0 for another number of parts
Vector3 ConvertToVector3(std::string_view text);

// A setting that the game server gives by name, from Statics::Instance().systems. The last argument is for a setting
// that isn't there; one that is there and malformed reads 0 or false.
using SystemsTable = OrderedMap<std::string, std::shared_ptr<ServerStatics::Systems>>;
std::string Get(const SystemsTable& systems, std::string_view key, std::string_view otherwise);
int Get(const SystemsTable& systems, std::string_view key, int otherwise);
float Get(const SystemsTable& systems, std::string_view key, float otherwise);
bool Get(const SystemsTable& systems, std::string_view key, std::same_as<bool> auto otherwise) {
    const std::string value = Get(systems, key, std::string_view(otherwise ? "true" : "false"));
    return BoolValue(value);
}

// Whether a table row is meant for a market or a country; "all" and "ALL" in its list stand for each of them.
bool CheckMarket(const std::set<std::string>& markets, const std::string& market);
bool CheckCountry(const std::set<std::string>& countries, const std::string& country);

// Names as players write them.
std::string Short(std::string_view text, int length = 7);     // "ABCDE..." for more than so many characters
std::string RemoveEmoji(std::string_view text);               // and all else that has no place in a line of text

}
