/*
 * Looks a pass phrase up by its name in settings/Keys, which is parsed once, on the first call.
 */
#include "storage/KeySettings.h"

#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/values/Json.h"

std::string KeySettings::Get(std::string_view name) {
    static const Json keys = Json::Parse(Resources::Text("settings/Keys"));
    if (!keys.Has(name)) Log::Error("The settings have no key for " + std::string(name));
    return keys[name].AsText();
}
