#include "server/offline/OfflineValidationDataManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/QorBuildSettings.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/ServerModelCache.h"
#include "data/model/StoredTimes.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "server/KeptCalls.h"
#include "server/offline/DeviceChanges.h"
#include "ui/popup/SimplePopup.h"

OfflineValidationDataManager::OneChange::OneChange(bool save) : _save(save) {
    OfflineValidationDataManager& manager = Instance();
    if (manager._openChanges++ == 0) manager.LoadIfNeeded();
}

OfflineValidationDataManager::OneChange::~OneChange() {
    OfflineValidationDataManager& manager = Instance();
    manager._isSaveDue |= _save;
    if (--manager._openChanges == 0 && std::exchange(manager._isSaveDue, false)) manager.SaveData(true);
}

// Loading

bool OfflineValidationDataManager::IsSignedIn() const {
    return !_userId.empty() && ServerModel::Instance().user_id() == _userId;
}

// A change that comes before Init must not write over the player's file, nor go into another player's.
void OfflineValidationDataManager::LoadIfNeeded() {
    const std::string player = ServerModel::Instance().user_id();
    if (!player.empty() && (!_isLoaded || player != _userId)) LoadData();
}

void OfflineValidationDataManager::LoadData() {
    const std::string player = ServerModel::Instance().user_id();
    if (_isLoaded && _isStateUnwritten && player == _userId) {  // as on a full disk
        return CatchUpModel(ReadUpload());
    }
    if (player != _userId) _unwrittenUpload.reset();
    Clear();
    _userId = player;
    _isLoaded = !_userId.empty();
    if (!_isLoaded) return Log::Error("[LOAD]Offline Vaildation Secret key is null.");

    if (const Json file = ReadFile(FilePath()); file.IsObject()) {
        if (auto state = OfflineState::Parse(file)) {
            _state = std::move(*state);
        } else {
            Log::Warning("The offline log is damaged; the player's state will be taken from the server");
            ServerModel::DeleteCacheFile();
            Files::Remove(FilePath());
        }
    }

    CorrectLastUpload();

    // A state with an earlier index was written before that upload, which therefore holds all of it.
    const auto unanswered = ReadUpload();
    if (unanswered && _state.logIndex < unanswered->logIndex) {
        _state.ClearPending();
        _state.logIndex = unanswered->logIndex;
    }
    // Another machine with a copy of these files has counted on, and the server takes no number twice.
    const auto& attributes = ServerModel::Instance().user_attr;
    const bool isAllAnswered = _state.logIndex && !unanswered && !_state.HasPending();
    if (isAllAnswered && attributes) _state.logIndex = std::max(*_state.logIndex, attributes->tie);
    CatchUpModel(unanswered);
}

// One that lies ahead was timed by a clock that has been set right since. The day counts from now on.
void OfflineValidationDataManager::CorrectLastUpload() {
    const double now = TimeManager::GetUnixTimeStampNow();
    if (_state.latestUpdateTime <= now) return;
    _state.latestUpdateTime = now;
    WriteFile(FilePath(), _state.ToJson());
}

// The cache may have missed the last saves. And the login, which goes ahead of the upload, has brought older flags.
void OfflineValidationDataManager::CatchUpModel(const std::optional<OfflineData>& unanswered) {
    ServerModel& model = ServerModel::Instance();
    _state.Redo(model);
    for (const auto& [save, changes] : _state.uncached.Members()) KeptCalls::PutOnTopOf(changes);
    model.offlineSaveNumber = _state.saveNumber = std::max(_state.saveNumber, model.offlineSaveNumber);

    const std::string_view flags = OfflineState::NameOf(EServerModelType::user_flag_set);
    if (unanswered) model.Apply(flags, unanswered->data[flags]);
    model.Apply(flags, _state.records[flags]);
}

void OfflineValidationDataManager::PutPendingOnTopOf(const Json& answer) {
    if (!_isLoaded || !IsSignedIn()) return;
    KeptCalls::PutOnTopOf(answer);
    const auto unbooked = ReadUnbookedUpload();
    if (!unbooked && !_state.HasPending()) return;
    if (unbooked) RedoRecords(unbooked->data, answer);
    RedoRecords(_state.RecordsForUpload(), answer);
    RedoGoods(unbooked ? unbooked->offlineLog + ";" + _state.log : _state.log, answer);
}

// The last answer's "tie" tells whether the server had booked the upload that isn't answered yet.
auto OfflineValidationDataManager::ReadUnbookedUpload() -> std::optional<OfflineData> {
    const auto& attributes = ServerModel::Instance().user_attr;
    auto upload = ReadUpload();
    const bool isBooked = upload && attributes && attributes->tie > upload->logIndex;
    return isBooked ? std::nullopt : std::move(upload);
}

// Saving

void OfflineValidationDataManager::SaveData(bool savingServerModel) {
    if (_openChanges > 0) {
        _isSaveDue = true;
        return;
    }
    LoadIfNeeded();
    if (WriteState() && savingServerModel) ServerModelCache::SaveSoon(ServerModelCache::EChangedBy::DEVICE);
}

bool OfflineValidationDataManager::WriteState() {
    if (!_isLoaded) {  // as when a stage is tried out without a login
        Log::Warning("[SAVE]Offline Vaildation Secret key is null.");
        return false;
    }
    _state.logIndex = LogIndex();
    _state.latestUpdateTime = LastUpdateTimeToServer();
    _state.heartTm = HeartTM();
    _state.EndSave();
    _state.ForgetCached(ServerModelCache::SaveNumberOnDisk());
    if (IsSignedIn()) ServerModel::Instance().offlineSaveNumber = _state.saveNumber;

    // The state no longer holds what is in the upload, which therefore has to be on disk before it.
    const bool isUploadSafe = !_unwrittenUpload || WriteFile(LatestOfflineDataPath(), _unwrittenUpload->ToJson());
    if (isUploadSafe) _unwrittenUpload.reset();
    _isStateUnwritten = !isUploadSafe || !WriteFile(FilePath(), _state.ToJson());
    if (_isStateUnwritten) TellOfFullDisk();
    else _toldAtStage = 0;
    return !_isStateUnwritten;
}

// At once, and after each stage that is cleared meanwhile. Whoever ends the game now loses what this program still
// knows, so the text doesn't ask for a new start.
void OfflineValidationDataManager::TellOfFullDisk() {
    const int stage = ServerModel::Instance().currentStage();
    if (std::exchange(_toldAtStage, stage) != stage)
        MainThread::Post([] { SimplePopup::Alert("INSUFFICIENT_STORAGE_SPACE"); });
}

void OfflineValidationDataManager::Clear() {
    _state = {};
    _isStateUnwritten = false;
}

void OfflineValidationDataManager::DeleteData(bool includeLatestOfflineData) {
    if (const std::string player = ServerModel::Instance().user_id(); !player.empty()) _userId = player;
    _isLoaded = false;
    Files::Remove(FilePath());
    if (includeLatestOfflineData) DeleteLatestOfflineData();
}

void OfflineValidationDataManager::DeleteLatestOfflineData() {
    _unwrittenUpload.reset();
    Files::Remove(LatestOfflineDataPath());
}

static std::string OfflineFile(const std::string& name) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(name) + ".dat";
}

std::string OfflineValidationDataManager::FilePath() const {
    return OfflineFile("ServerCallDataCachingManager" + _userId + QorBuildSettings::DEPLOY_LEVEL());
}

std::string OfflineValidationDataManager::LatestOfflineDataPath() const { return OfflineFile("offlineData" + _userId); }

Json OfflineValidationDataManager::ReadFile(const std::string& path) const {
    if (!Files::Exists(path)) return {};
    return Json::Parse(FileIOExtension::LoadFromFile<std::string>(path, _userId).value_or(""));
}

bool OfflineValidationDataManager::WriteFile(const std::string& path, const Json& content) const {
    if (FileIOExtension::SaveAsFile(content.Write(), path, _userId) == FileIOExtension::EReturn::SUCCESS) return true;
    Log::Error("The offline log can't be written to " + path);
    return false;
}

// The pending state

void OfflineValidationDataManager::AppendOfflineLog(int actionId, int id, int sub, int resultCount, int countDiff) {
    const double second = std::trunc(TimeManager::GetUnixTimeStampServerNow() / 1000) * 1000;
    _subIndex = std::exchange(_prevTimestamp, second) == second ? _subIndex + 1 : 0;
    if (!_state.log.empty() && _state.log.back() != ';') _state.log += ';';
    const std::string entry = Text::Format("{0}:{1}:{2}:{3}:{4}:{5}", actionId, id, sub, resultCount, countDiff,
                                           std::int64_t(second) + _subIndex);
    _state.log += entry + ";";
    MessageBroker::Publish(MessageGoodsChanged{entry});
}

void OfflineValidationDataManager::SetServerModelJsonData(EServerModelType type, std::string_view id, Json record) {
    _state.SetRecord(OfflineState::NameOf(type), id, std::move(record));
}

std::int64_t OfflineValidationDataManager::LogIndex() {
    const auto& attributes = ServerModel::Instance().user_attr;
    if (!_state.logIndex) _state.logIndex = attributes ? attributes->tie : 0;
    return *_state.logIndex;
}

double OfflineValidationDataManager::HeartTM() const {
    const auto& attributes = ServerModel::Instance().user_attr;
    const double now = TimeManager::GetUnixTimeStampServerNow();
    const double known = attributes ? ExtensionMethod::DoubleValue(attributes->heart_last_changed) : 0;
    const bool isFromAFastClock = _state.heartTm > now;  // which has been set right since
    return std::min(isFromAFastClock ? known : std::max(known, _state.heartTm), now);
}

double OfflineValidationDataManager::LastUpdateTimeToServer() const {
    return _state.latestUpdateTime.value_or(TimeManager::GetUnixTimeStampNow());
}

// Characters of the log with which a player must go online
static constexpr Setting OFFLINE_VALIDATION_LOG_LENGTH{"OFFLINE_VALIDATION_LOG_LENGTH", 10000};
// Minutes without an upload after which a player must go online
static constexpr Setting UPDATE_TIME_INTERVAL_MIN_TO_SERVER{"UPDATE_TIME_INTERVAL_MIN_TO_SERVER", 1440};

bool OfflineValidationDataManager::NeedServerUpdate() const {
    const int longest = OFFLINE_VALIDATION_LOG_LENGTH();
    const int minutes = UPDATE_TIME_INTERVAL_MIN_TO_SERVER();
    if (_state.log.empty()) return false;
    if (Text::Length(_state.log) >= longest) return true;
    const double last = LastUpdateTimeToServer();
    return last != 0 && TimeManager::GetUnixTimeStampNow() - last >= TimeSpan::FromMinutes(minutes).TotalMilliseconds();
}
