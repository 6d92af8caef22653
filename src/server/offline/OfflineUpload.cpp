#include <algorithm>
#include <utility>

#include "app/AppManager.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Error.h"
#include "data/model/records/Item.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/UserAttr.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/popup/SimplePopup.h"

// How OfflineValidationDataManager hands its log to the server, and what the answer leads to

// The transport fills in what is pending when the upload's turn comes.
void UploadOfflineLog(ServerCallback callback) {
    Server& server = Server::Instance();
    if (callback) server.offline_validate_log(std::move(callback), {}, {}, {}, {}, false, 0, false);
    else server.offline_hb_log({}, {}, {}, {}, {}, false, 0, false);
}

Json OfflineValidationDataManager::OfflineData::ToJson() const {
    Json json = Json::Object().Set("offlineLog", offlineLog).Set("data", data.Write()).Set("timeStamp", timeStamp);
    return json.Set("logIndex", logIndex).Set("heartTm", heartTm);
}

auto OfflineValidationDataManager::OfflineData::Parse(const Json& json) -> std::optional<OfflineData> {
    OfflineData upload{json["offlineLog"].AsText(), Json::Parse(json["data"].View()), json["timeStamp"].AsText(),
                       json["logIndex"].AsLong(), json["heartTm"].AsText()};
    if (!upload.data.IsObject() || upload.logIndex < 1 || upload.logIndex > INT64_MAX / 2) return std::nullopt;
    return upload;
}

auto OfflineValidationDataManager::GetOfflineVaildateData() -> std::optional<Upload> {
    ServerModel& model = ServerModel::Instance();
    if (model.error) model.error->code = ServerFailure::WIPED;
    LoadIfNeeded();
    if (!IsSignedIn()) return std::nullopt;  // the log waits for its player

    auto data = ReadUpload();
    if (!data) data = PrepareUpload();
    if (!data) return std::nullopt;

    model.success = false;  // both keep their value until a reply brings another
    model.fail_reason.reset();
    return Upload{*data, [this, player = _userId, index = data->logIndex](bool isSuccess) {
                      if (_isLoaded && player == _userId) OnUploaded(index, isSuccess);
                  }};
}

auto OfflineValidationDataManager::ReadUpload() -> std::optional<OfflineData> {
    if (_unwrittenUpload) return _unwrittenUpload;
    if (!Files::Exists(LatestOfflineDataPath())) return std::nullopt;
    if (auto upload = OfflineData::Parse(ReadFile(LatestOfflineDataPath()))) {
        const bool isAnswered = _state.logIndex && *_state.logIndex > upload->logIndex;  // it could not be deleted
        return isAnswered ? std::nullopt : std::move(upload);
    }
    Log::Error("The prepared upload of the offline log is damaged, and is dropped");
    DeleteLatestOfflineData();
    return std::nullopt;
}

// The new index reaches the state file together with the emptied log. By that LoadData tells a kill in between. An
// upload that can't be written goes out all the same.
auto OfflineValidationDataManager::PrepareUpload() -> std::optional<OfflineData> {
    if (!_state.HasPending()) return std::nullopt;
    OfflineData upload{_state.log, _state.RecordsForUpload(), Text::From(TimeManager::GetUnixTimeStampNow()),
                       LogIndex() + 1, Text::From(HeartTM())};
    _unwrittenUpload = upload;
    _state.logIndex = upload.logIndex;
    _state.ClearPending();
    WriteState();
    return upload;
}

static const char* RejectionText(std::string_view reason) {
    if (reason == "invalid_timestamp") return "INVALID_TIMESTAMP";
    if (reason == "invalid_log_index") return "INVALID_LOG_INDEX";
    return "INVALID_VALIDATION_FAILED";
}

void OfflineValidationDataManager::OnUploaded(std::int64_t logIndex, bool isSuccess) {
    const ServerModel& model = ServerModel::Instance();
    if (!isSuccess) {
        if (ServerFailure::IsAnswerLost()) return;
        Log::Error("Offline validation data sending is failed.");
        return StartOver(false);
    }
    if (model.success) return OnAccepted(logIndex);

    Log::Error(Text::Format("Offline validation data is invalid[{0}].", model.fail_reason));
    _errorMessage = ProjectExtensions::Locale(RejectionText(model.fail_reason.value_or("")));
    StartOver(true);
}

// The upload file goes last: the server takes the same upload a second time without booking it.
void OfflineValidationDataManager::OnAccepted(std::int64_t logIndex) {
    ServerModel& model = ServerModel::Instance();
    if (const auto upload = ReadUpload()) _state.OnBooked(upload->data);
    _state.logIndex = std::max(LogIndex(), logIndex) + 1;
    _state.latestUpdateTime = TimeManager::GetUnixTimeStampNow();
    _unwrittenUpload.reset();
    if (WriteState()) DeleteLatestOfflineData();
    if (!IsSignedIn() || !model.user_attr) return;
    model.user_attr->tie = *_state.logIndex;
    model.Dispatch(ServerModel::EEventListenerKey::user_attr);
}

// The next login takes the player's state from the server. The cache goes first, since it shows what is dropped here.
void OfflineValidationDataManager::StartOver(bool dropsUpload) {
    ServerModel::Instance().AutoSave = false;
    ServerModel::DeleteCacheFile();
    Clear();
    DeleteData(dropsUpload);
    ServerRequestManager::Instance().DropWaitingCalls();
    AppManager::GoToTitle(false);
}

// Kept calls lie in the state's file. So a call and what it was made of, such as points that waited, change together.

auto OfflineValidationDataManager::GetKeptCalls() -> std::vector<KeptCall> {
    LoadIfNeeded();
    return IsSignedIn() ? _state.keptCalls : std::vector<KeptCall>();
}

std::int64_t OfflineValidationDataManager::NextKeptId() {
    LoadIfNeeded();
    const std::int64_t last = _state.keptCalls.empty() ? 0 : _state.keptCalls.back().id;
    return std::max({last + 1, KeptCalls::LastAnswered() + 1, std::int64_t(TimeManager::GetUnixTimeStampServerNow())});
}

void OfflineValidationDataManager::KeepCall(KeptCall call) {
    if (IsChanging()) call.logIndex = LogIndex() + 1;
    const OneChange change;
    _state.keptCalls.push_back(std::move(call));
}

auto OfflineValidationDataManager::TakeKeptCall(std::int64_t id) -> std::optional<KeptCall> {
    const auto found = std::ranges::find(_state.keptCalls, id, &KeptCall::id);
    if (found == _state.keptCalls.end()) return std::nullopt;
    const OneChange change;
    KeptCall call = std::move(*found);
    _state.keptCalls.erase(found);
    return call;
}

// Goods as they are with all that still waits, the records that only the server changes as it has told them.
void OfflineValidationDataManager::KeepAnswer(const Json& answer) {
    if (!IsSignedIn()) return;
    const OneChange change;
    const ServerModel& model = ServerModel::Instance();
    for (const auto& [key, told] : answer.Members()) {
        if (key == "item_set") {
            for (const auto& [id, record] : told.Members())
                if (const auto item = model.item_set.Get(std::string(id)))
                    _state.NoteForCache(key, id, ServerDatas::EncodeAsJson(*item));
        } else if (key == OfflineState::NameOf(EServerModelType::user_attr)) {
            if (model.user_attr)
                _state.NoteForCache(key, OfflineState::EMPTY_STRING, ServerDatas::EncodeAsJson(*model.user_attr));
        } else if (told.IsObject() && !OfflineState::IsUploaded(key)) {
            _state.NoteForCache(key, OfflineState::EMPTY_STRING, told);
        }
    }
}

// Those behind it have waited as long, or a feature that is broken for a week would hold up all others for months.
bool OfflineValidationDataManager::HasFailedForDays(std::int64_t id) {
    const auto today =
        std::int64_t(TimeManager::GetUnixTimeStampServerNow() / TimeSpan::FromDays(1).TotalMilliseconds());
    int days = 0;
    for (KeptCall& call : _state.keptCalls) {
        if (call.id < id) continue;
        if (std::exchange(call.putOffOn, today) != today) ++call.daysPutOff;
        if (call.id == id) days = call.daysPutOff;
    }
    SaveData(false);
    return days >= DAYS_UNTIL_GIVEN_UP;
}

void OfflineValidationDataManager::ShowErrorPopup(std::function<void(bool wasShown)> callback) {
    const auto answer = [callback = std::move(callback)](bool wasShown) {
        if (callback) callback(wasShown);
    };
    if (_errorMessage.empty()) return answer(false);
    SimplePopup::Alert(std::exchange(_errorMessage, ""), [answer] { answer(true); });
}
