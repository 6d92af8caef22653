#include "storage/LocalDataManager.h"

#include "core/FileIOExtension.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "storage/KeySettings.h"

namespace {

constexpr const char* KEY_USER_ID = "USER_ID";

std::string LocalDataKey() { return KeySettings::Get("LOCAL_DATA"); }
std::string PathOf(const std::string& userId) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(LocalDataKey() + userId);
}

}

LocalDataManager& LocalDataManager::Instance() {
    static LocalDataManager manager;
    return manager;
}

void LocalDataManager::Init(const std::string& userId) {
    const std::string path = PathOf(userId);
    if (Files::Exists(path)) {
        _userDataMap = FileIOExtension::LoadFromFile<FileMap>(path, LocalDataKey());
        if (_userDataMap) return;
        Files::Move(path, path + ".damaged");    // perhaps somebody can still make sense of it
    }
    _userDataMap.emplace().Set<std::string>(KEY_USER_ID, userId);
    Save();
}

bool LocalDataManager::IsOpen() const {
    if (!_userDataMap) Log::Error("user data map is NULL");
    return _userDataMap.has_value();
}

void LocalDataManager::Save() const {
    const auto result =
        FileIOExtension::SaveAsFile(*_userDataMap, PathOf(_userDataMap->Get<std::string>(KEY_USER_ID)), LocalDataKey());
    if (result != FileIOExtension::EReturn::SUCCESS)
        Log::Error(Text::Format("The player's local data can't be saved: error {0}", result));
}
