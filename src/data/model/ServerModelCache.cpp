#include <future>
#include <utility>

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/QorBuildSettings.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/records/Friend.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "storage/FileMap.h"
#include "storage/KeySettings.h"

// The files in which the player's state outlives the program

static constexpr const char* UPDATE_COMPLETE = "SERVER_MODEL_UPDATE_COMPLETE";
static constexpr const char* CACHED_TIME = "CACHED_TIME";

static std::string CachePathOf(const std::string& name) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(name) + ".dat";
}

// Every reply is saved, so only the bytes are made here; another thread encrypts and writes them. The end of the
// program waits for it.
struct LastSave {
    std::future<bool> running;
    bool hasSucceeded = true;
};

static LastSave& Saving() {
    static LastSave saving;
    return saving;
}

static bool WriteCache(const std::string& bytes, const std::string& path, const std::string& player) {
    return FileIOExtension::SaveBytes(bytes, path, player) == FileIOExtension::EReturn::SUCCESS;
}

std::string ServerModel::FilePath() { return CachePathOf("ServerModel" + QorBuildSettings::DEPLOY_LEVEL()); }

bool ServerModel::SaveAsFile() {
    if (GameConfig::INGAME_MAP_EDITOR) return false;
    const std::string player = QorVXP::SERVER_PID();
    if (player.empty()) {
        Log::Error("SERVER_PID is null.");
        DeleteCacheFile();
        return false;
    }
    std::string bytes = ToBytes<QorServerModel>(*this);
    FinishSaving();
    Saving().running = std::async(std::launch::async, WriteCache, std::move(bytes), FilePath(), player);
    return true;
}

// On a full disk the old file stays: with it, and the offline log's later saves, the player can still play on.
bool ServerModel::FinishSaving() {
    LastSave& last = Saving();
    if (last.running.valid()) last.hasSucceeded = last.running.get();
    return last.hasSucceeded;
}

void ServerModel::DeleteCacheFile() {
    FinishSaving();
    Preferences::Delete(UPDATE_COMPLETE);
    Files::Remove(FilePath());
}

bool ServerModel::LoadFromFile() {
    FinishSaving();
    if (!Preferences::Has(UPDATE_COMPLETE)) return false;
    auto cached = FileIOExtension::LoadFromFile<QorServerModel>(FilePath(), QorVXP::SERVER_PID());
    if (!cached) return false;
    Clear();
    static_cast<QorServerModel&>(*this) = std::move(*cached);
    ServerModelSession session;
    session.total_mission = std::move(total_mission);  // these are of the login, and stay
    session.total_structure = std::move(total_structure);
    static_cast<ServerModelSession&>(*this) = std::move(session);
    Init(false);
    return true;
}

void ServerModel::SetUpdateComplete() {
    AutoSave = true;
    SaveAsFile();
    FinishSaving();
    Preferences::SetInt(UPDATE_COMPLETE, 1);
}

std::string ServerModel::GetFriendSetPath(std::string_view userId) {
    return CachePathOf("FriendSet_" + std::string(userId));
}

void ServerModel::CacheFriendSet() {
    if (!_dirtyFriendSet) return;
    double time = _cachedFriendSet ? _cachedFriendSet->Get<double>(CACHED_TIME) : 0;
    if (std::exchange(needUpdateCachetime, false)) time = TimeManager::GetUnixTimeStamp(localServerTime());

    _cachedFriendSet = std::make_shared<FileMap>();
    _cachedFriendSet->SetDictionary(friend_set);
    _cachedFriendSet->Set<double>(CACHED_TIME, time);
    FileIOExtension::SaveAsFile(*_cachedFriendSet, GetFriendSetPath(user_id()), KeySettings::Get("FRIEND_SET"));
}

bool ServerModel::LoadFriendSetFromFile() {
    auto cached = FileIOExtension::LoadFromFile<FileMap>(GetFriendSetPath(user_id()), KeySettings::Get("FRIEND_SET"));
    _cachedFriendSet = cached ? std::make_shared<FileMap>(std::move(*cached)) : nullptr;
    if (!cached) return false;

    const double time = _cachedFriendSet->Get<double>(CACHED_TIME);
    const double minutes = ExtensionMethod::Get(Statics::Instance().systems, ESystem::FRIEND_SET_CACHE_PERIOD, 0.0f);
    const TimeSpan tooLong = TimeSpan::FromMinutes(minutes) + TimeSpan(1);
    if (time == 0 || StoredTimes::HasPassed(tooLong, DateTime::FromUnixMilliseconds(time), localServerTime())) {
        _cachedFriendSet->Clear();
        return false;
    }
    friend_set = _cachedFriendSet->GetDictionary<std::shared_ptr<ServerDatas::Friend>>();
    UpdateFriendSet();
    _dirtyFriendSet = false;
    return true;
}
