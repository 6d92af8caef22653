#include "server/ServerRequestManager.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "core/platform/QORCommon.h"
#include "core/routines/Unasked.h"
#include "data/model/BeforeAnswer.h"
#include "data/model/LastReply.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/Error.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/ServerUrl.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/CountryCode.h"
#include "engine/Guard.h"
#include "engine/MainThread.h"
#include "engine/Time.h"
#include "engine/files/Compression.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/ApiSpec.h"
#include "server/KeptCalls.h"
#include "server/LeavingAlert.h"
#include "server/ServerFailure.h"
#include "server/ServerLog.h"
#include "server/ServerReach.h"

void ServerRequestManager::Initialize(ServerModel& model, std::string_view deploy) {
    using DEPLOY = QorBuildSettings::DEPLOY;
    _modelData = &model;
    _deploy = FindEnum<DEPLOY>(deploy).value_or(_deploy);
    _retryCount = 0;
    _areKeptCallsPutOff = _hasServerAnswered = false;
    ServerReach::secondsLeft = ServerReach::NO_LIMIT;
    Http::AllowPlainAddresses(_deploy == DEPLOY::DEV || _deploy == DEPLOY::DEV_STABLE);
    ClearParam();
    DropQueue();
    if (ServerReach::isSilent) _silence.NoteMissingAnswer();
}

void ServerRequestManager::DropQueue() {
    StopAllRoutines();
    _serverCallQue.clear();
    _isBusy = LeavingAlert::isOpen = false;
}

std::string ServerRequestManager::userId() const { return _modelData ? _modelData->user_id() : ""; }

// Queueing

void ServerRequestManager::AddParam(EServerRequestParameter parameter, const CallArguments::MaybeText& value) {
    if (std::ranges::count(_reqParamDic, parameter, &RequestForm::Parameter::first))
        Log::Error("A call to the server has " + WireName(parameter) + " already");
    else if (value.text) _reqParamDic.emplace_back(parameter, *value.text);
}

static void EndInNextFrame(ServerCallback callback, bool isSuccess, bool isUnasked = false) {
    if (!callback) return;
    MainThread::Post([callback = std::move(callback), isSuccess, isUnasked] {
        const Unasked::Answer answer(isUnasked);
        callback(isSuccess);
    });
}

ServerDatas::Batch ServerRequestManager::RequestAPI(Callback callback, EServerMethod api, bool isBatch) {
    if (isBatch) {
        ServerDatas::Batch entry{"/" + ApiSpec::PathOf(api)};
        for (const auto& [name, value] : _reqParamDic) entry.args.Set(WireName(name), value);
        return entry;
    }
    if (!IsConnected(api, callback)) return {};
    ServerRequestData request{api, RequestForm::Encode(_reqParamDic), std::move(callback)};
    request.renewed = {api, _reqParamDic};
    LineUp(std::move(request));
    return {};
}

// Calls that neither read nor change what the offline log is about.
static bool GoesWithoutOfflineLog(EServerMethod api) {
    for (const char* family : {"PARLO_", "INIT", "VXP_", "LOGS_", "PARLOAPI_", "MONITOR_"})
        if (NameOf(api).starts_with(family)) return true;
    return api == EServerMethod::MESSAGE_STAT || api == EServerMethod::EVENT_CAMPAIGN ||
           api == EServerMethod::WEPISODE_SET;
}

// While the server is silent, nothing goes out but what the player waits for.
void ServerRequestManager::LineUp(ServerRequestData request) {
    request.isUnasked = IsUnasked(request);
    request.touch = _player.LastTouch();
    const bool canWait = request.isUnasked && !IsNeverHurried(request.api) && !userId().empty();
    if (canWait && (_player.FollowsFromEndedWait() || _silence.IsSure()))
        return EndInNextFrame(std::move(request.callback), false, true);

    // Nobody waits behind what they haven't asked for. The kept calls stay first: later ones may rest on them. Reports
    // go behind all others.
    auto place = _serverCallQue.end();
    const auto makesWay = [](const ServerRequestData& call) {
        return call.isUnasked && call.keptId == 0 && !call.formData.empty();
    };
    if (!request.isUnasked && ServerReach::KeepsWaiting()) {
        std::ranges::stable_partition(_serverCallQue, [&](const ServerRequestData& call) {
            return !makesWay(call) || !GoesWithoutOfflineLog(call.api);
        });
        while (place != _serverCallQue.begin() && makesWay(*std::prev(place))) --place;
    }
    _serverCallQue.insert(place, std::move(request));
    CallNextAPI();
}

bool ServerRequestManager::IsConnected(EServerMethod api, const Callback& callback) const {
    if (_modelData) return true;
    Log::Warning(Text::Format("{0} fails: the game has not connected to its server", NameOf(api)));
    EndInNextFrame(callback, false);
    return false;
}

// "/punch/addscore/v1" is PUNCH_ADDSCORE.
static EServerMethod MethodOf(const ServerDatas::Batch& call) {
    const std::string path = call.api.substr(1, call.api.rfind('/') - 1);
    return MethodNamed(Text::ToUpper(Text::Replace(path, "/", "_")));
}

void ServerRequestManager::Keep(const std::string& kind, const Json& note, const ServerDatas::Batch& call,
                                Callback callback) {
    if (call.api.empty()) {
        Log::Error("A kept call has nothing to send: " + kind);
        return EndInNextFrame(std::move(callback), false);
    }
    const EServerMethod api = MethodOf(call);
    if (!IsConnected(api, callback)) return;
    RequestForm::ParameterList parameters;
    for (const auto& [name, value] : call.args.Members())
        parameters.emplace_back(ParameterNamed(Text::ToUpper(name)), value.AsText());
    static const EServerRequestParameter KEPT = ParameterNamed("KEPT");  // the server stores its reply until the next
    const std::int64_t id = OfflineValidationDataManager::Instance().NextKeptId();
    parameters.emplace_back(KEPT, Text::From(id));
    ServerRequestData request{.api = api, .formData = RequestForm::Encode(parameters), .callback = std::move(callback)};
    request.keptId = id;
    request.renewed = {api, parameters};
    OfflineValidationDataManager::Instance().KeepCall({id, api, request.formData, kind, note});
    _areKeptCallsPutOff = false;
    LineUp(std::move(request));
}

// Stands in line behind what is under way, also when nothing is kept any more.
void ServerRequestManager::SendKept(Callback onTried) {
    if (OfflineValidationDataManager::Instance().GetKeptCalls().empty() && !IsWaitingForServerResponse())
        return EndInNextFrame(std::move(onTried), true);
    _areKeptCallsPutOff = false;
    LineUp({EServerMethod::BATCH, "", std::move(onTried)});
}

// An upload in the middle of a change would hold half of it, so calls that are made there go out after it.
void ServerRequestManager::CallNextAPI() {
    if (OfflineValidationDataManager::Instance().IsChanging())
        return MainThread::Post([] { Instance().CallNextAPI(); });
    const bool maySomebodyFollow = ServerReach::isSlow && _player.MayAskForMore();
    if (!_isBusy && !_serverCallQue.empty() && _serverCallQue.front().isUnasked && maySomebodyFollow)
        return MainThread::Post([] { Instance().CallNextAPI(); });
    while (!_isBusy && !_serverCallQue.empty())
        if (auto request = TakeNextRequest()) StartCoRequest(std::move(*request));
}

// As the last login has said. Until the player has moved to this device, all that is theirs is refused.
static bool IsPlayerElsewhere() {
    const auto user = ServerModel::Instance().user_info;
    return user && !user->device_id.empty() && user->device_id != QORCommon::DeviceUniqueIdentifier();
}

// The first call that waits, or the upload or kept call that has to go before it. None when it has nothing to send.
auto ServerRequestManager::TakeNextRequest() -> std::optional<ServerRequestData> {
    ServerRequestData& head = _serverCallQue.front();
    const bool isUpload = head.api == EServerMethod::OFFLINE_VALIDATE_LOG || head.api == EServerMethod::OFFLINE_HB_LOG;
    const bool hasCompany = !isUpload && !GoesWithoutOfflineLog(head.api);
    if (hasCompany && head.uploadsAhead > 0) {
        --head.uploadsAhead;
        if (auto upload = CreateOfflineVaildateLog(EServerMethod::OFFLINE_VALIDATE_LOG, {})) {
            upload->isUploadAhead = true;
            return upload;
        }
    }
    if (hasCompany && !_areKeptCallsPutOff)
        if (auto kept = KeptCallToRepeat()) return kept;

    ServerRequestData request = std::move(head);
    _serverCallQue.pop_front();
    const bool mustStay = request.keptId != 0 && IsPlayerElsewhere();  // it goes out after the move
    if (!isUpload && !request.formData.empty() && !mustStay) return request;
    if (!isUpload) {
        EndInNextFrame(std::move(request.callback), !mustStay);
        return std::nullopt;
    }
    auto upload = CreateOfflineVaildateLog(request.api, request.callback);
    if (upload) upload->isUnasked = request.isUnasked;
    else EndInNextFrame(std::move(request.callback), !IsPlayerElsewhere());  // an earlier upload has taken all of it
    return upload;
}

// The first kept call without a request of its own any more. Those that have one were made later.
auto ServerRequestManager::KeptCallToRepeat() const -> std::optional<ServerRequestData> {
    const auto kept = OfflineValidationDataManager::Instance().GetKeptCalls();
    if (kept.empty() || IsPlayerElsewhere()) return std::nullopt;
    if (std::ranges::count(_serverCallQue, kept[0].id, &ServerRequestData::keptId)) return std::nullopt;
    return ServerRequestData{
        .api = kept[0].api, .formData = kept[0].form, .callback = {}, .keptId = kept[0].id, .isLate = true};
}

auto ServerRequestManager::CreateOfflineVaildateLog(EServerMethod type, Callback callback) const
    -> std::optional<ServerRequestData> {
    using enum EServerRequestParameter;
    if (IsPlayerElsewhere()) return std::nullopt;
    auto pending = prepareUpload();
    if (!pending) return std::nullopt;
    const auto& data = pending->data;
    std::string form = RequestForm::Encode({{USER_ID, userId()},
                                            {LOGS, data.offlineLog},
                                            {TIMESTAMP, data.timeStamp},
                                            {LOG_IDX, Text::From(data.logIndex)},
                                            {HEART_TM, data.heartTm},
                                            RequestForm::UploadData(data.data)});
    return ServerRequestData{type, std::move(form), std::move(callback), std::move(pending->onResult)};
}

// Sending

std::string ServerRequestManager::GetURL(EServerMethod api) const {
    const std::string path = ApiSpec::PathOf(api) + ApiSpec::URL_POSTFIX();
    if (_deploy == QorBuildSettings::DEPLOY::SERVICE)
        for (const auto& [index, detour] : Statics::Instance().server_detour_url)
            if (detour->ContainsApiId(NameOf(api))) return detour->server_url + "/" + path;
    return ApiSpec::SERVER_URL() + path;
}

double ServerRequestManager::Timeout() const {
    const auto country = Statics::Instance().country_code.Get(Text::ToUpper(QorVXP::CDN_COUNTRY_ISO()));
    const int first = country ? country->server_response_timeout : 0;
    const int increase = country ? country->server_response_timeout_increase : 0;
    return (first > 0 ? first : RESPONSE_TIMEOUT) + double(increase > 0 ? increase : TIMEOUT_INCREASE) * _retryCount;
}

void ServerRequestManager::StartCoRequest(ServerRequestData request) {
    _isBusy = true;
    StartRoutine(Co_Request(std::move(request)));
}

// The server could not read the request, or it was too long for it.
static bool IsFailureForEver(int status) { return status == 400 || status == 413 || status == 422; }

HttpRequest ServerRequestManager::Post(EServerMethod api, const std::string& form) const {
    HttpRequest post(GetURL(api), "POST");
    post.SetHeader("X-Custom-Compress", "gzip");
    post.SetLargestBody(LONGEST_REPLY);
    post.SetBody(form, "application/x-www-form-urlencoded");
    post.Send();
    return post;
}

Routine ServerRequestManager::Co_Request(ServerRequestData request) {
    HttpRequest post = Post(request.api, request.formData);

    // While the computer sleeps, or a frame takes long, nobody can say that the server is silent.
    const double timeout = TimeoutOf(request), sent = Time::real;
    const bool isHurried = ServerReach::isSilent;  // until the server has given a sign of life
    double waited = 0, awake = 0, silence = 0, lastLook = sent;
    std::uint64_t moved = 0;
    do {
        co_await NextFrame();
        waited += Time::delta;
        const double seconds = std::min(Time::real - std::exchange(lastLook, Time::real), Time::LONGEST_FRAME);
        awake += seconds;
        silence += seconds;
        if (std::exchange(moved, post.MovedBytes()) != post.MovedBytes()) silence = 0;
        if (awake > ServerReach::PATIENCE) ServerReach::isSlow = true;
        request.waited += seconds;
        for (auto& call : _serverCallQue) call.waited += seconds;
        NoteWait(request);
        EndLongWaits();
    } while (!post.IsDone() && silence <= (isHurried && !ServerReach::isSilent ? Timeout() : timeout) &&
             !(request.isUnasked && awake >= ServerReach::secondsLeft));
    if (request.isUnasked) ServerReach::secondsLeft = ServerReach::secondsLeft - awake;

    if (waited > SLOW_REPLY) {
        const Json data = Json::Object().Set("api", NameOf(request.api)).Set("time", Text::Format("{0:0.#}", waited));
        ServerLog::SendLog(EServerMethod::LOGS_WARNING, ServerLog::SLOW_ANSWER, data, false);
    }

    if (_modelData->timeSimulator) _modelData->timeSimulator->NoteRequest(sent);
    const bool isSuccess = ReadReply(post, request.renewed);
    const bool isSmall = GoesWithoutOfflineLog(request.api) && !IsNeverHurried(request.api);  // a login begins anew
    if (isSuccess || !ServerFailure::IsAnswerLost()) NoteAnswer(isSmall);
    if (post.IsDone() && awake <= ServerReach::PATIENCE) ServerReach::isSlow = false;
    request.isRefused = IsFailureForEver(post.Status());
    request.hasServerFailed = post.Status() >= 400 && !request.isRefused;
    post.Abandon();  // an answer that comes now is too late
    if (isSuccess) Finish(request, true);
    else CheckError(std::move(request));
}

// False when the call has failed; the model's error then says why.
bool ServerRequestManager::ReadReply(const HttpRequest& post, const RenewedRecords& renewed) {
    const auto contentType = post.Header("CONTENT-TYPE");
    if (post.IsSuccess() && contentType && ParseResponse(*contentType, post.Body(), renewed)) return !_modelData->error;

    ServerDatas::Error& error = *(_modelData->error = std::make_shared<ServerDatas::Error>());
    error.code = post.Error().empty() ? NO_USABLE_REPLY : REQUEST_FAILED;
    if (!post.Error().empty())
        error.msg = QorBuildSettings::IsService() ? ProjectExtensions::Locale("E_LOCAL_TIMEOUT") : post.Error();
    return false;
}

bool ServerRequestManager::ParseResponse(std::string_view contentType, const std::string& body,
                                         const RenewedRecords& renewed) {
    const BeforeAnswer makeRoom([&] { renewed.Empty(*_modelData); });
    if (!Text::Contains(contentType, "custom/gzip")) return _modelData->ParseServerResponse(Text::Repair(body));
    const auto text = Compression::FromGzip(body, LONGEST_REPLY);
    return text && Text::Repair(*text) == *text && _modelData->ParseServerResponse(*text);
}

void ServerRequestManager::Finish(const ServerRequestData& request, bool isSuccess) {
    // Later calls rest on a kept one, and the server's answer to it is stored until they come.
    const bool isAnswerLost = !isSuccess && !request.isRefused && !request.hasServerFailed;
    if (request.keptId != 0 && isAnswerLost) return FailWithQueue(request);
    // Trying the upload again would fail the same way, without end.
    if (!isSuccess && request.isUploadAhead && !_serverCallQue.empty()) _serverCallQue.front().uploadsAhead = 0;
    Release(request, isSuccess);
    CallNextAPI();
}

// An upload's outcome is booked while the line is still taken: a call made meanwhile would send that upload again.
void ServerRequestManager::Release(const ServerRequestData& request, bool isSuccess) {
    _hasServerAnswered |= isSuccess;
    if (request.onUploaded) Guarded(NameOf(request.api), [&] { request.onUploaded(isSuccess); });
    SettleKeptCall(request, isSuccess);
    _isBusy = false;
    if (!request.isUnasked) _player.NoteAnswer();
    CallBack(request, isSuccess);
    LastReply::Instance().data = {};
}

void ServerRequestManager::SettleKeptCall(const ServerRequestData& request, bool isSuccess) {
    if (request.keptId == 0) return;
    if (isSuccess || request.isRefused) KeptCalls::OnAnswer(request.keptId, {isSuccess, LastReply::Instance().data});
    else if (request.hasServerFailed) PutOffKeptCalls(request.keptId);
}

// A server that fails at one call must not keep the player from all others. So these go on without it, and without the
// kept calls that were made later and may rest on it.
void ServerRequestManager::PutOffKeptCalls(std::int64_t failedId) {
    if (_hasServerAnswered && OfflineValidationDataManager::Instance().HasFailedForDays(failedId))
        return KeptCalls::OnAnswer(failedId, {});
    _areKeptCallsPutOff = true;
    const auto restsOnKept = [](const ServerRequestData& call) { return call.keptId != 0 || call.formData.empty(); };
    auto waiting = std::exchange(_serverCallQue, {});
    std::ranges::remove_copy_if(waiting, std::back_inserter(_serverCallQue), restsOnKept);
    for (const auto& call : waiting)
        if (restsOnKept(call)) CallBack(call, false);
}

void ServerRequestManager::CallBack(const ServerRequestData& request, bool isSuccess) {
    const Unasked::Answer answer(request.isUnasked);
    if (request.callback) Guarded(NameOf(request.api), [&] { request.callback(isSuccess); });
}
