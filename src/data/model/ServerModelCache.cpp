#include "data/model/ServerModelCache.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <optional>
#include <utility>

#include "account/QorVXP.h"
#include "core/GameConfig.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/QorBuildSettings.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"
#include "engine/values/FieldsBinary.h"
#include "engine/values/Text.h"
#include "storage/FileMap.h"
#include "storage/KeySettings.h"
#include "storage/Stored.h"

// The files in which the player's state outlives the program

static constexpr DeviceValue<bool> UPDATE_COMPLETE{"SERVER_MODEL_UPDATE_COMPLETE"};
static constexpr const char* CACHED_TIME = "CACHED_TIME";

static std::string CachePathOf(const std::string& name) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(name) + ".dat";
}

namespace {

// Saves the model when the time has come.
class DueSave : public Component {
public:
    double time = INFINITY;  // on Time::real

protected:
    void Update() override {
        if (Time::Reached(Time::real, time)) ServerModelCache::SaveIfDue();
    }
    void OnApplicationPause(bool /*paused*/) override { ServerModelCache::SaveIfDue(); }
    void OnApplicationQuit() override {
        ServerModelCache::SaveIfDue();
        ServerModel::FinishSaving();
    }
};

// Letters pile up and seldom change, so they are not in the state's file but in one of two others. New ones always go
// to the file that the state on disk doesn't name. So what it names belongs to it, whenever the game is killed.
struct CachedState {
    int lettersFile = 0;
    std::string model;  // without them

    void Describe(Fields& field) { FIELDS(field, lettersFile, model); }
};

struct LettersOnDisk {
    int file = 0;
    std::string fingerprint;
};

// Another thread encrypts and writes the bytes. The end of the program waits for it.
struct Saves {
    Ref<DueSave> due;       // null when the file is up to date
    LettersOnDisk letters;  // of the state on disk; while a save runs, its thread has them
    std::future<bool> running;
    std::int64_t runningNumber = 0, numberOnDisk = 0;  // the offline log's last saves that are in there
    bool hasLastSucceeded = true;
};

Saves& Saving() {
    static Saves saves;
    return saves;
}

std::string LettersPath(const std::string& path, int file) { return path + ".letters" + Text::From(file); }

std::string FingerprintOf(const std::string& letters, const std::string& path, const std::string& player) {
    return Crypto::Md5Hex(path + "\n" + player + "\n" + letters);
}

bool WriteCache(CachedState state, const std::string& letters, const std::string& path, const std::string& player) {
    const auto write = [&](const std::string& bytes, const std::string& path) {
        return FileIOExtension::SaveBytes(bytes, path, player) == FileIOExtension::EReturn::SUCCESS;
    };
    LettersOnDisk now = Saving().letters;
    const std::string fingerprint = FingerprintOf(letters, path, player);
    if (std::exchange(now.fingerprint, fingerprint) != fingerprint || !Files::Exists(LettersPath(path, now.file))) {
        now.file = 1 - now.file;
        if (!write(letters, LettersPath(path, now.file))) return false;
    }
    state.lettersFile = now.file;
    if (!write(ToBytes(state), path)) return false;
    Saving().letters = now;
    return true;
}

std::optional<QorServerModel> ReadCache(const std::string& path, const std::string& player) {
    const auto bytes = FileIOExtension::LoadBytes(path, player);
    if (!bytes) return std::nullopt;
    QorServerModel model;
    CachedState state;
    if (!FromBytes(*bytes, state)) {
        if (FromBytes(*bytes, model)) return model;  // of an older game: the letters are in there
    } else {
        Saving().letters = {.file = state.lettersFile, .fingerprint = ""};  // also when they are damaged
        const auto letters = FileIOExtension::LoadBytes(LettersPath(path, state.lettersFile), player);
        if (letters && FromBytes(state.model, model) && FromBytes(*letters, model.message_set)) {
            Saving().letters.fingerprint = FingerprintOf(*letters, path, player);
            return model;
        }
    }
    FileIOExtension::ReportUnreadable(path);
    return std::nullopt;
}

void CallOffDueSave() {
    if (const auto& due = Saving().due) GameObject::Destroy(due->gameObject);
}

}  // namespace

// A kill before that loses nothing that was changed here, which the offline log has on disk already. What only the
// server has told would be missing until the next pull, so that waits less.
void ServerModelCache::SaveSoon(EChangedBy whom) {
    constexpr double SECONDS_AFTER_REPLY = 0.2, SECONDS_AFTER_OWN_CHANGE = 2;
    if (!ServerModel::Instance().AutoSave) return;
    Ref<DueSave>& due = Saving().due;
    if (!due) {
        const auto object = GameObject::Create("DueSave");
        object->KeepAcrossScenes();
        due = object->AddComponent<DueSave>();
    }
    const double wait = whom == EChangedBy::SERVER ? SECONDS_AFTER_REPLY : SECONDS_AFTER_OWN_CHANGE;
    due->time = std::min(due->time, Time::real + wait);
}

// While the model is being filled anew it isn't whole.
void ServerModelCache::SaveIfDue() {
    ServerModel& model = ServerModel::Instance();
    if (Saving().due && model.AutoSave) model.SaveAsFile();
}

std::int64_t ServerModelCache::SaveNumberOnDisk() {
    ServerModel::FinishSaving();
    return Saving().numberOnDisk;
}

std::string ServerModel::FilePath() { return CachePathOf("ServerModel" + QorBuildSettings::DEPLOY_LEVEL()); }

bool ServerModel::SaveAsFile() {
    CallOffDueSave();
    if (GameConfig::INGAME_MAP_EDITOR) return false;
    const std::string player = QorVXP::SERVER_PID();
    if (player.empty()) {
        Log::Error("SERVER_PID is null.");
        DeleteCacheFile();
        return false;
    }
    auto letters = std::exchange(message_set, {});
    CachedState state{.model = ToBytes<QorServerModel>(*this)};
    message_set = std::move(letters);
    FinishSaving();
    Saving().runningNumber = offlineSaveNumber;
    Saving().running =
        std::async(std::launch::async, WriteCache, std::move(state), ToBytes(message_set), FilePath(), player);
    return true;
}

// On a full disk the old file stays: with it, and the offline log's later saves, the player can still play on.
bool ServerModel::FinishSaving() {
    Saves& saves = Saving();
    if (!saves.running.valid()) return saves.hasLastSucceeded;
    saves.hasLastSucceeded = saves.running.get();
    if (saves.hasLastSucceeded) saves.numberOnDisk = saves.runningNumber;
    return saves.hasLastSucceeded;
}

void ServerModel::DeleteCacheFile() {
    CallOffDueSave();
    FinishSaving();
    Saving().numberOnDisk = 0;
    UPDATE_COMPLETE.Forget();
    for (const std::string& path : {FilePath(), LettersPath(FilePath(), 0), LettersPath(FilePath(), 1)})
        Files::Remove(path);
}

bool ServerModel::LoadFromFile() {
    FinishSaving();
    Saving().numberOnDisk = 0;
    if (!UPDATE_COMPLETE.Has()) return false;
    auto cached = ReadCache(FilePath(), QorVXP::SERVER_PID());
    if (!cached) return false;
    Clear();
    static_cast<QorServerModel&>(*this) = std::move(*cached);
    Saving().numberOnDisk = offlineSaveNumber;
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
    UPDATE_COMPLETE.Set(true);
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

// Minutes for which the list of friends is kept
static constexpr Setting FRIEND_SET_CACHE_PERIOD{"friend_set_cache_period", 0.0f};

bool ServerModel::LoadFriendSetFromFile() {
    auto cached = FileIOExtension::LoadFromFile<FileMap>(GetFriendSetPath(user_id()), KeySettings::Get("FRIEND_SET"));
    _cachedFriendSet = cached ? std::make_shared<FileMap>(std::move(*cached)) : nullptr;
    if (!cached) return false;

    const double time = _cachedFriendSet->Get<double>(CACHED_TIME);
    const double minutes = FRIEND_SET_CACHE_PERIOD();
    const TimeSpan tooLong = TimeSpan::FromMinutes(minutes) + TimeSpan(1);
    if (time == 0 ||
        StoredTimes::HasPassedOrLiesAhead(tooLong, DateTime::FromUnixMilliseconds(time), localServerTime())) {
        _cachedFriendSet->Clear();
        return false;
    }
    friend_set = _cachedFriendSet->GetDictionary<std::shared_ptr<ServerDatas::Friend>>();
    UpdateFriendSet();
    _dirtyFriendSet = false;
    return true;
}
