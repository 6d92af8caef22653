/*
 * Links the features that make kept calls with the transport that delivers them. Send hands a note
 * and its call to ServerRequestManager, and the waiting ones are read back from
 * OfflineValidationDataManager. Each KeptCalls object enters itself in a shared list, where an
 * answer finds its owner by the kind's name. Two kinds must not share a name, since only the first
 * would be found.
 */
#include "server/KeptCalls.h"

#include <algorithm>

#include "core/platform/QORCommon.h"
#include "data/model/UserFlagExtension.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/IndicatorUI.h"

static std::vector<const KeptCalls*>& Kinds() {
    // Made at its first use, because the kinds are static objects in several source files, whose
    // order of construction isn't fixed. It is complete before the first kind is, and so outlives
    // them all.
    static std::vector<const KeptCalls*> kinds;
    return kinds;
}

KeptCalls::KeptCalls(std::string kind, OnAnswered onAnswered, OnTakenBack onTakenBack, OnOlderRecord onOlderRecord)
    : _kind(std::move(kind)),
      _onAnswered(std::move(onAnswered)),
      _onTakenBack(std::move(onTakenBack)),
      _onOlderRecord(std::move(onOlderRecord)) {
    Kinds().push_back(this);
}

KeptCalls::~KeptCalls() { std::erase(Kinds(), this); }

void KeptCalls::Send(const Json& note, const ServerDatas::Batch& call, ServerCallback onTried) const {
    ServerRequestManager::Instance().Keep(_kind, note, call, std::move(onTried));
}

void KeptCalls::Send(const Json& note, const Json& calls, ServerCallback onTried) const {
    // Calls without a path are dropped here. When none is left, the note is still kept, with an
    // empty Batch.
    const Json sent = ServerDatas::ForServer(calls);
    const ServerDatas::Batch together = Server::Instance().QORServer::batch({}, sent, true);
    Send(note, sent.Count() > 0 ? together : ServerDatas::Batch(), std::move(onTried));
}

// True when note has every member of part with the same value: {"race":7,"rank":2} says all of
// {"race":7}, but not the other way round. Anything but an object must be equal as a whole.
static bool SaysAll(const Json& note, const Json& part) {
    if (!part.IsObject()) return note.WriteCompact() == part.WriteCompact();
    for (const auto& [name, value] : part.Members())
        if (note[name].WriteCompact() != value.WriteCompact()) return false;
    return true;
}

bool KeptCalls::IsUnanswered(const Json& note) const {
    return std::ranges::any_of(Unanswered(), [&note](const Json& waiting) { return SaysAll(waiting, note); });
}

std::vector<Json> KeptCalls::Unanswered() const {
    std::vector<Json> notes;
    for (const auto& call : OfflineValidationDataManager::Instance().GetKeptCalls())
        if (call.kind == _kind) notes.push_back(call.note);
    return notes;
}

bool KeptCalls::ArePutOff() { return ServerRequestManager::Instance().AreKeptCallsPutOff(); }

void KeptCalls::TellIfPutOff() {
    if (ArePutOff()) IndicatorUI::Show(ProjectExtensions::Locale("REWARD_FOLLOWS"), {}, 2);
}

void KeptCalls::SendAgain(ServerCallback onTried) { ServerRequestManager::Instance().SendKept(std::move(onTried)); }

// Each device of the player has its own.
static auto Answered() {
    // Eight hex digits of the hashed device identifier tell the devices' flags apart.
    static constexpr PlayerFlag<std::int64_t> LAST{"ANSWERED_CALL_{0}"};
    static constexpr std::size_t LENGTH = 8;
    return LAST.Of(Crypto::Md5Hex(QORCommon::DeviceUniqueIdentifier()).substr(0, LENGTH));
}

std::int64_t KeptCalls::LastAnswered() { return Answered().Get(); }

// The call goes from the disk together with what its owner makes of the answer. While the disk is full it stays there,
// but the owner's flags reach the server. So its number goes with them, and after a kill nobody hears of it again.
void KeptCalls::OnAnswer(std::int64_t id, const Answer& answer) {
    OfflineValidationDataManager& log = OfflineValidationDataManager::Instance();
    {
        const OfflineValidationDataManager::OneChange change(false);
        const auto call = log.TakeKeptCall(id);
        // The call is taken from the log before its id is compared, so one that was answered
        // before a kill is removed too, but its owner isn't told twice. Ids must grow for this:
        // after 41, only 42 and above are passed on.
        if (!call || id <= LastAnswered()) return;
        if (answer.isCarriedOut) log.KeepAnswer(answer.data);
        const auto owner = std::ranges::find(Kinds(), call->kind, [](const KeptCalls* kind) { return kind->_kind; });
        if (owner == Kinds().end()) return Log::Error("Nobody hears of the answer to the kept call " + call->kind);
        Guarded(call->kind, [&] { (*owner)->_onAnswered(call->note, answer); });
    }
    // Asked only after the block, when the change has ended and it shows whether the log has
    // reached the disk.
    if (!log.IsOnDisk()) Answered().Set(id);
}

void KeptCalls::PutOnTopOf(const Json& answer) {
    // Each kind's notes come oldest first, so the latest change ends on top.
    for (const KeptCalls* kind : Kinds())
        if (kind->_onOlderRecord)
            for (const Json& note : kind->Unanswered()) kind->_onOlderRecord(note, answer);
}

void KeptCalls::TakeBack(std::int64_t bookedUpload) {
    OfflineValidationDataManager& log = OfflineValidationDataManager::Instance();
    // One change spans the whole loop, so that a call's removal and what its owner gives back
    // belong together.
    const OfflineValidationDataManager::OneChange change;
    for (const auto& call : log.GetKeptCalls()) {
        const auto owner = std::ranges::find(Kinds(), call.kind, [](const KeptCalls* kind) { return kind->_kind; });
        // With a booked upload of 120, a call at 120 stays and one at 121 is taken back. Calls
        // whose kind can't give anything back keep waiting for their answer.
        if (call.logIndex <= bookedUpload || owner == Kinds().end() || !(*owner)->_onTakenBack) continue;
        log.TakeKeptCall(call.id);
        Guarded(call.kind, [&] { (*owner)->_onTakenBack(call.note); });
    }
}
