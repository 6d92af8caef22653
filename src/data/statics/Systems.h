#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

namespace ServerStatics {

// A setting that the game server gives by name: a switch, a number, an address. Setting.h reads one.
struct Systems {
    std::string key;
    std::string value;

    // 0 and false for a value that is no number or flag. Only "true" is true; 1 isn't.
    int intValue() const;
    std::int64_t longValue() const;
    float floatValue() const;
    double doubleValue() const;
    bool boolValue() const;

    const std::string& GetKey() const { return key; }
    void Describe(Fields& field) { FIELDS(field, key, value); }
};

}  // namespace ServerStatics

namespace ExtensionMethod {

// A setting that the game server gives by name, from Statics::Instance().systems. The last argument is for a setting
// that isn't there; one that is there and malformed reads 0 or false.
using SystemsTable = OrderedMap<std::string, std::shared_ptr<ServerStatics::Systems>>;
std::string Get(const SystemsTable& systems, std::string_view key, std::string_view otherwise);
int Get(const SystemsTable& systems, std::string_view key, int otherwise);
float Get(const SystemsTable& systems, std::string_view key, float otherwise);
bool Get(const SystemsTable& systems, std::string_view key, std::same_as<bool> auto otherwise) {
    const auto row = systems.Get(key);
    return row ? row->boolValue() : otherwise;
}

}  // namespace ExtensionMethod
