/*
 * Turns an object into JSON text and back by its described fields, and calls its hooks around
 * that. The file operations go through the same two conversions, so hooks and logging work alike
 * for texts and files. Exceptions derived from std::exception end here, as a log line and a false
 * or empty answer.
 */
#include "core/json/JsonObject.h"

#include <exception>

#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

bool JsonObject::FromJson(std::string_view text, JsonObject& target) {
    try {
        const Json json = Json::Parse(text);
        // Checked before any field is read, so a text that holds an array, say, leaves the target
        // untouched.
        if (!json.IsObject()) throw std::runtime_error("This is no JSON object");
        ::FromJson(json, target);
        // Runs when the fields are set. If it throws, the answer is false, but the fields keep
        // their new values.
        target.OnAfterDeserialize();
        return true;
    } catch (const std::exception& error) {
        Log::Error(Text::Format("{0}: {1}", error.what(), text));
        return false;
    }
}

std::optional<std::string> JsonObject::ToJson(bool isPretty) {
    try {
        // Has to come before the fields are read, so that what the hook changes is written too.
        OnBeforeSerialize();
        const Json json = ::ToJson(*this);
        return isPretty ? json.WriteIndented() : json.WriteCompact();
    } catch (const std::exception& error) {
        Log::Error(Text::Format("Failed to serialize '{0}' : {1}", TypeName(typeid(*this)), error.what()));
        return std::nullopt;
    }
}

bool JsonObject::FromFile(const std::string& path) {
    // A file that was read but doesn't parse returns here, as FromJson has logged it already.
    if (const auto text = Files::Read(path)) return FromJson(*text);
    Log::Info(Files::Exists(path) ? "The file can't be read : " + path : "File not find: " + path);
    return false;
}

bool JsonObject::ToFile(const std::string& path) {
    const auto text = ToJson(false);
    // Without a text nothing is written, so the file that is there stays. The log then has two
    // lines, one with the reason and one with the path.
    if (text && Files::Write(path, *text, Files::EWrite::FOR_GOOD)) return true;
    Log::Error(Text::Format("Could not save to file: '{0}' {1}", TypeName(typeid(*this)), path));
    return false;
}
