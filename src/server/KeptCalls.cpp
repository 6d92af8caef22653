#include "server/KeptCalls.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"

static std::vector<const KeptCalls*>& Kinds() {
    static std::vector<const KeptCalls*> kinds;
    return kinds;
}

KeptCalls::KeptCalls(std::string kind, OnAnswered onAnswered)
    : _kind(std::move(kind)), _onAnswered(std::move(onAnswered)) {
    Kinds().push_back(this);
}

KeptCalls::~KeptCalls() { std::erase(Kinds(), this); }

void KeptCalls::Send(const Json& note, const std::function<void()>& makeCall) const {
    ServerRequestManager::Instance().Keep(_kind, note, makeCall);
}

std::vector<Json> KeptCalls::Unanswered() const {
    std::vector<Json> notes;
    for (const auto& call : OfflineValidationDataManager::Instance().GetKeptCalls())
        if (call.kind == _kind) notes.push_back(call.note);
    return notes;
}

void KeptCalls::SendAgain(ServerCallback onTried) { ServerRequestManager::Instance().SendKept(std::move(onTried)); }

// The call goes from the disk together with what its owner makes of the answer.
void KeptCalls::OnAnswer(std::int64_t id, bool isCarriedOut) {
    const OfflineValidationDataManager::OneChange change(false);
    const auto call = OfflineValidationDataManager::Instance().TakeKeptCall(id);
    if (!call) return;
    const auto owner = std::ranges::find(Kinds(), call->kind, [](const KeptCalls* kind) { return kind->_kind; });
    if (owner == Kinds().end()) return Log::Error("Nobody hears of the answer to the kept call " + call->kind);
    Guarded(call->kind, [&] { (*owner)->_onAnswered(call->note, isCarriedOut); });
}
