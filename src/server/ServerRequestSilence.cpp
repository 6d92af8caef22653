#include <algorithm>
#include <iterator>
#include <vector>

#include "core/routines/Unasked.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Error.h"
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
    if (IsNeverHurried(request.api) || request.isLookOut) return Timeout();
    if (request.triedUntil > 0) return std::max(BETWEEN_TRIES, request.triedUntil - Time::real);
    return ServerReach::isSilent ? std::min(SHORT_TIMEOUT, Timeout()) : Timeout();
}

bool ServerRequestManager::IsGivenUp(const ServerRequestData& request, double seconds) const {
    if (request.isLookOut) return !_serverCallQue.empty();
    return request.isUnasked && seconds >= ServerReach::secondsLeft;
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
void ServerRequestManager::NoteAnswer() {
    if (!_silence.NoteAnswer()) return;
    ServerRequestData rest{EServerMethod::BATCH, "", {}};
    rest.isUnasked = true;
    _serverCallQue.push_back(std::move(rest));
}

Routine ServerRequestManager::Co_LookForServer() {
    co_await Until([this] { return !IsWaitingForServerResponse(); });
    const WaitForAnswer isThere;
    AskForSignOfLife(isThere.Receiver(), true);
    co_await isThere.Wait();
}

// The question itself fails without a word, but what follows from its answer is the player's wish.
void ServerRequestManager::TryServer(Callback onTried) {
    const auto goOn = [onTried = std::move(onTried)](bool isThere) {
        const Unasked::Answer wish(false);
        onTried(isThere);
    };
    AskForSignOfLife(goOn, false);
}

void ServerRequestManager::AskForSignOfLife(Callback onTried, bool isLookOut) {
    ServerRequestData question{EServerMethod::MESSAGE_STAT,
                               RequestForm::Encode({{EServerRequestParameter::USER_ID, userId()}}),
                               UnseenAnswer{std::move(onTried)}};
    question.isUnasked = true;
    question.isLookOut = isLookOut;
    question.isPlayersLook = !isLookOut;
    _serverCallQue.push_back(std::move(question));
    CallNextAPI();
}
