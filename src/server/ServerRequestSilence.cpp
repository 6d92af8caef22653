#include <algorithm>
#include <iterator>
#include <vector>

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "core/routines/Unasked.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Error.h"
#include "engine/Input.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/UnseenAnswer.h"
#include "ui/IndicatorUI.h"

// How ServerRequestManager goes on while the server doesn't answer

// Whose call it is

static bool IsOfFamily(EServerMethod api, std::initializer_list<const char*> families) {
    return std::ranges::any_of(families, [api](const char* family) { return NameOf(api).starts_with(family); });
}

// Calls that the player never asks for.
static bool FailsUnseen(EServerMethod api) {
    return api == EServerMethod::MESSAGE_STAT || api == EServerMethod::EVENT_CAMPAIGN ||
           IsOfFamily(api, {"VXP_", "LOGS_", "PARLOAPI_", "MONITOR_"});
}

// A payment or a login may be through already, and nobody but the server can tell.
bool ServerRequestManager::IsNeverHurried(EServerMethod api) {
    using enum EServerMethod;
    return api == INIT || api == INIT_RE || api == PAYMENT_CASH_ACCEPT || api == PAYMENT_CASH_STATUS ||
           IsOfFamily(api, {"REGISTER_UPDATE", "WPAYMENT_MYCARD", "WPAYMENT_SAMSUNG"});
}

// Whoever has found the server silent at the title reads of it on the map.
void ServerRequestManager::Update() {
    NoteTouch();
    if (!ServerReach::isSilent || !_isSilenceSure || _isSilenceTold) return;
    if (Scene::Active().Name() == ResourceName::SCENE_TITLE || LoadingManager::Instance().IsShowing()) return;
    _isSilenceTold = true;
    IndicatorUI::Show(ProjectExtensions::Locale("SERVER_IS_SILENT"), {}, TOAST_SECONDS);
}

void ServerRequestManager::NoteTouch() {
    if (Input::PointerReleased() || Input::KeyPressed(EKey::BACK)) _touchedAt = Time::frame;
}

// What a routine still calls for after the player was told is not their wish any more, nor what nobody hears the answer
// to.
bool ServerRequestManager::IsUnasked(const ServerRequestData& request) {
    NoteTouch();
    if (Unasked::IsNow() || request.callback.target<UnseenAnswer>() || FailsUnseen(request.api)) return true;
    return !IsNeverHurried(request.api) && (!request.callback || _toldAt >= _touchedAt);
}

// How long a call may take

double ServerRequestManager::TimeoutOf(const ServerRequestData& request) const {
    if (IsNeverHurried(request.api) || request.isLookOut) return Timeout();
    if (request.triedUntil > 0) return std::max(BETWEEN_TRIES, request.triedUntil - Time::real);
    return ServerReach::isSilent ? std::min(SHORT_TIMEOUT, Timeout()) : Timeout();
}

bool ServerRequestManager::IsGivenUp(const ServerRequestData& request, double seconds) const {
    if (request.isLookOut) return !_serverCallQue.empty();
    return request.isUnasked && seconds >= ServerReach::secondsLeft;
}

// Once for each touch, however many answers it takes.
void ServerRequestManager::TellOfLongWait(const ServerRequestData& request) {
    static constexpr double LONG_WAIT = 4.5;  // seconds
    const auto isToBeTold = [this](const ServerRequestData& call) {
        const bool isForOthers = call.isUploadAhead || call.isLate;  // who wait in the queue
        return !isForOthers && !call.isUnasked && call.triedUntil == 0 && call.waited > LONG_WAIT &&
               call.touch > _waitToldOf;
    };
    if (!isToBeTold(request) && std::ranges::none_of(_serverCallQue, isToBeTold)) return;
    _waitToldOf = _touchedAt;
    IndicatorUI::Show(ProjectExtensions::Locale("SERVER_IS_SLOW"), {}, TOAST_SECONDS);
}

// Of what the player waits for though its turn doesn't come. What goes ahead of it goes on, so the next try is shorter.
void ServerRequestManager::EndLongWaits() {
    const double longest = Timeout() + BETWEEN_TRIES;  // a silence ahead of it has been noted by then
    const auto isTooLong = [longest](const ServerRequestData& call) {
        return !call.isUnasked && !IsNeverHurried(call.api) && call.waited > longest;
    };
    std::vector<ServerRequestData> ended;
    std::ranges::copy_if(_serverCallQue, std::back_inserter(ended), isTooLong);
    if (ended.empty()) return;
    std::erase_if(_serverCallQue, isTooLong);
    NoteTold();
    IndicatorUI::Show(ProjectExtensions::Locale("SERVER_IS_SILENT"), {}, TOAST_SECONDS);
    _modelData->error = std::make_shared<ServerDatas::Error>();
    _modelData->error->code = NO_USABLE_REPLY;
    _endedAt = Time::frame;
    for (const auto& call : ended) CallBack(call, false);
}

// The silence

// Only that the device is there without a network says nothing about the server. But one that was silent before is
// looked for all the same, or the silence would never end.
void ServerRequestManager::NoteSilence() {
    if (ServerReach::isSilent && !_lookOut) _lookOut = StartRoutine(Co_LookOut());
    if (Device::NetworkStatus() == "NOT_CONNECTED") return;
    _triedAt = Time::real;
    _isSilenceSure = _isSilenceSure || ServerReach::isSilent || ServerReach::isSlow;
    ServerReach::isSilent = true;
    if (!_lookOut) _lookOut = StartRoutine(Co_LookOut());
}

// What has waited for the server goes out at once: the offline log, and the kept calls.
void ServerRequestManager::NoteAnswer() {
    _isSilenceSure = _isSilenceTold = false;
    if (!ServerReach::isSilent) return;
    ServerReach::isSilent = false;
    _lookOut.Stop();
    ServerRequestData rest{EServerMethod::BATCH, "", {}};
    rest.isUnasked = true;
    _serverCallQue.push_back(std::move(rest));
}

// One lost answer says little, so the first look comes soon.
Routine ServerRequestManager::Co_LookOut() {
    for (double pause = FIRST_LOOK; ServerReach::isSilent; pause = BETWEEN_LOOKS) {
        co_await Seconds(pause);
        co_await Until([this] { return !IsWaitingForServerResponse(); });
        const WaitForAnswer isThere;
        Ask(isThere.Receiver(), true);
        co_await isThere.Wait();
    }
}

void ServerRequestManager::TryServer(Callback onTried) { Ask(std::move(onTried), false); }

void ServerRequestManager::Ask(Callback onTried, bool isLookOut) {
    ServerRequestData question{EServerMethod::MESSAGE_STAT,
                               RequestForm::Encode({{EServerRequestParameter::USER_ID, userId()}}),
                               UnseenAnswer{std::move(onTried)}};
    question.isUnasked = true;
    question.isLookOut = isLookOut;
    _serverCallQue.push_back(std::move(question));
    CallNextAPI();
}
