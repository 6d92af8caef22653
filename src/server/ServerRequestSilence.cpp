#include <algorithm>
#include <iterator>
#include <vector>

#include "core/routines/Unasked.h"
#include "data/model/LastReply.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/Error.h"
#include "engine/Time.h"
#include "engine/network/HttpRequest.h"
#include "server/ServerFailure.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/UnseenAnswer.h"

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

// What a routine still calls for after the player was told is not their wish any more, nor what nobody hears the answer
// to.
bool ServerRequestManager::IsUnasked(const ServerRequestData& request) {
    if (Unasked::IsNow() || request.callback.target<UnseenAnswer>() || FailsUnseen(request.api)) return true;
    return !IsNeverHurried(request.api) && (!request.callback || _player.HasGivenUp());
}

// How long a call may take

double ServerRequestManager::TimeoutOf(const ServerRequestData& request) const {
    if (IsNeverHurried(request.api)) return Timeout();
    if (request.triedUntil > 0) return std::max(BETWEEN_TRIES, request.triedUntil - Time::real);
    return ServerReach::isSilent ? std::min(SHORT_TIMEOUT, Timeout()) : Timeout();
}

// Whoever waits for what goes ahead for the sake of others is in the queue.
void ServerRequestManager::NoteWait(const ServerRequestData& request) {
    const auto note = [this](const ServerRequestData& call) {
        const bool isForOthers = call.isUploadAhead || call.isLate;
        if (!isForOthers && !call.isUnasked && call.triedUntil == 0) _player.NoteWait(call.touch, call.waited);
    };
    note(request);
    std::ranges::for_each(_serverCallQue, note);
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
    _player.EndWait();
    _modelData->error = std::make_shared<ServerDatas::Error>();
    _modelData->error->code = NO_USABLE_REPLY;
    for (const auto& call : ended) CallBack(call, false);
}

// The silence

void ServerRequestManager::Update() {
    _player.Update();
    _silence.TellPlayer();
}

// What has waited for the server goes out at once: the offline log, and the kept calls.
void ServerRequestManager::NoteAnswer(bool isToSmallQuestion) {
    if (!_silence.NoteAnswer(isToSmallQuestion)) return;
    ServerRequestData rest{EServerMethod::BATCH, "", {}};
    rest.isUnasked = true;
    _serverCallQue.push_back(std::move(rest));
}

// One question at a time, which all join who want to know. It has the patience of any call: a server that takes longer
// than a player waits would else stay silent for as long as they try again.
RoutineHandle ServerRequestManager::LookForServer() {
    if (!_look) _look = StartRoutine(Co_LookForServer());
    return _look;
}

// Asks the server for a sign of life, beside all calls: none waits for this question or calls it off. Its answer says
// nothing of them either. The player may be reading of one that has failed, and its owner hears why only after that.
Routine ServerRequestManager::Co_LookForServer() {
    const HttpRequest question =
        Post(EServerMethod::MESSAGE_STAT, RequestForm::Encode({{EServerRequestParameter::USER_ID, userId()}}));
    const double sent = Time::real;
    co_await Until([&] { return question.IsDone() || !ServerReach::isSilent || Time::real - sent > Timeout(); });
    if (!ServerReach::isSilent) co_return;  // something else was answered

    if (_modelData->timeSimulator) _modelData->timeSimulator->NoteRequest(sent);
    const auto error = _modelData->error;
    const Json reply = LastReply::Instance().data;
    const bool isThere = ReadReply(question, {}) || !ServerFailure::IsAnswerLost();
    _modelData->error = error;
    LastReply::Instance().data = reply;

    if (isThere) {
        if (Time::real - sent <= ServerReach::PATIENCE) ServerReach::isSlow = false;
        NoteAnswer(true);
        CallNextAPI();
    } else if (Time::real - sent > Timeout() + Time::LONGEST_FRAME) {  // the computer has slept meanwhile
        co_await Co_LookForServer();
    } else if (question.Status() < 400) {
        _silence.NoteMissingAnswer();
    }
}

Routine ServerRequestManager::Co_LookOut() {
    co_await Until([this] { return !IsWaitingForServerResponse(); });  // an answer to a call would tell as much
    co_await LookForServer();
}

void ServerRequestManager::TryServer(Callback onTried) { StartRoutine(Co_TryServer(std::move(onTried))); }

Routine ServerRequestManager::Co_TryServer(Callback onTried) {
    const double begun = _triedByPlayerAt = Time::real;
    const auto isKnown = [this, begun] {
        return !_look || !ServerReach::isSilent || Time::real - begun > SHORT_TIMEOUT;
    };
    co_await Until(isKnown);
    if (ServerReach::isSilent) LookForServer();  // anew, when the question that was under way has failed
    co_await Until(isKnown);
    if (_look && ServerReach::isSilent) _silence.NoteMissingAnswer();  // for them; the question goes on
    const Unasked::Answer wish(false);                                 // what follows from this
    onTried(!ServerReach::isSilent);
}
