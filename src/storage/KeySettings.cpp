#include "storage/KeySettings.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Resources.h"

std::string KeySettings::Get(std::string_view name) {
    static const Json keys = Json::Parse(Resources::Text("settings/Keys"));
    if (!keys.Has(name)) Log::Error("The settings have no key for " + std::string(name));
    return keys[name].AsText();
}
