/*
 * Keeps one player's values in memory and in an encrypted file of their own. Init() has to come
 * first, since it opens or creates the map that saving needs. SaveSoon() writes at once, or waits
 * for the outermost EndChange() while changes are open, so that many changes cost one write.
 */
#include "storage/LocalDataManager.h"

#include "core/files/FileIOExtension.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "storage/KeySettings.h"

namespace {

constexpr const char* KEY_USER_ID = "USER_ID";
constexpr const char* KEY_LANGUAGE = "KEY_LANGUAGE";

std::string LocalDataKey() { return KeySettings::Get("LOCAL_DATA"); }
// The pass phrase is part of the file's name as well, so with another one the old files aren't
// even found.
std::string PathOf(const std::string& userId) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(LocalDataKey() + userId);
}

}  // namespace

LocalDataManager& LocalDataManager::Instance() { return Single<LocalDataManager>(); }

void LocalDataManager::Init(const std::string& userId) {
    // After a failed save, memory is newer than the file; loading would lose those changes.
    if (_isUnsaved && GetUserId() == userId) return Save();
    const std::string path = PathOf(userId);
    if (Files::Exists(path)) {
        _userDataMap = FileIOExtension::LoadFromFile<FileMap>(path, LocalDataKey());
        if (_userDataMap) return;
        Files::Move(path, path + ".damaged");  // perhaps somebody can still make sense of it
    }
    // Save() takes the path from this id, so it must be set first.
    _userDataMap.emplace().Set<std::string>(KEY_USER_ID, userId);
    Save();
}

std::string LocalDataManager::GetUserId() const {
    return _userDataMap ? _userDataMap->Get<std::string>(KEY_USER_ID) : "";
}

std::string LocalDataManager::GetLanguage() const {
    // Get() alone would give an empty text for a missing value.
    const bool isSet = _userDataMap && _userDataMap->Has<std::string>(KEY_LANGUAGE);
    return isSet ? _userDataMap->Get<std::string>(KEY_LANGUAGE) : "ko";
}

void LocalDataManager::SetLanguage(const std::string& code) {
    // Changes memory only; the file follows with the next save.
    if (_userDataMap) _userDataMap->Set<std::string>(KEY_LANGUAGE, code);
}

bool LocalDataManager::IsOpen() const {
    if (!_userDataMap) Log::Error("user data map is NULL");
    return _userDataMap.has_value();
}

void LocalDataManager::Save() {
    _isDue = false;
    const auto result = FileIOExtension::SaveAsFile(*_userDataMap, PathOf(GetUserId()), LocalDataKey());
    // Remembered so that Init() can try again for the same player.
    _isUnsaved = result != FileIOExtension::EReturn::SUCCESS;
    if (_isUnsaved) Log::Error(Text::Format("The player's local data can't be saved: error {0}", result));
}

void LocalDataManager::SaveSoon() {
    _isDue = true;
    if (_openChanges == 0) Save();
}

void LocalDataManager::EndChange() {
    // With two changes open, the first call goes from 2 to 1 and writes nothing; the second
    // reaches 0 and saves if anything asked for it.
    if (--_openChanges == 0 && _isDue) Save();
}
