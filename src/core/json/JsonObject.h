#pragma once

#include <optional>
#include <string>
#include <string_view>

class Fields;

// Base of settings that are kept as JSON files. A class lists its fields in Describe. Failures are logged and answered.
class JsonObject {
public:
    virtual ~JsonObject() = default;
    virtual void Describe(Fields& field) = 0;

    // Fields that the text doesn't name stay as they are.
    static bool FromJson(std::string_view text, JsonObject& target);
    bool FromJson(std::string_view text) { return FromJson(text, *this); }
    virtual std::optional<std::string> ToJson(bool isPretty = false);

    bool FromFile(const std::string& path);
    bool ToFile(const std::string& path);  // makes missing folders

    virtual void Clear() {}
    virtual void OnBeforeSerialize() {}
    virtual void OnAfterDeserialize() {}

protected:
    JsonObject() = default;
};
