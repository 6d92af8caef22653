/*
 * Reads and writes the flags as text records in a map, each with the time of its writing.
 */
#include "data/model/UserFlagExtension.h"

#include "core/GameConfig.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserFlag.h"
#include "engine/files/Crypto.h"
#include "engine/values/Text.h"

std::string UserFlagExtension::GetText(std::string_view key) {
    const auto flag = Get(ServerModel::Instance().user_flag_set, key);
    return flag ? flag->value : "";
}

// The hex digits contain no underscore, so the last one in the value divides the text from its
// checksum.
std::string UserFlagExtension::Receipt(const std::string& taken) { return taken + "_" + Crypto::Md5Hex(taken); }

std::shared_ptr<ServerDatas::UserFlag> UserFlagExtension::Get(const Flags& flags, std::string_view key) {
    return flags.Get(key);
}

// Puts a new record in place of the old one, so whoever still holds the old pointer keeps the old
// value and time. The time is text in milliseconds.
void UserFlagExtension::Set(Flags& flags, std::string_view key, std::string_view value) {
    auto flag = std::make_shared<ServerDatas::UserFlag>();
    flag->key = key;
    flag->value = value;
    flag->updated = Text::From(TimeManager::GetUnixTimeStampServerNow());
    flags.Set(key, std::move(flag));
}

// Worlds with a key of their own don't overwrite each other's map; all others share the default.
std::string UserFlagExtension::WORLD_MAP_DATA() {
    switch (GameConfig::GetWorldInfo()) {
        case GameConfig::halloween_19: return "EVENT_WORLD_DATA_HALLOWEEN";
        case GameConfig::summer_19: return "EVENT_WORLD_DATA_SUMMER";
        case GameConfig::world_2: return "WORLD_MAP_DATA_2";
        default: return "WORLD_MAP_DATA";
    }
}
