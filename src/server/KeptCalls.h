#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "server/Batch.h"
#include "server/CallArguments.h"

// One kind of calls that must reach the server exactly once, and aren't part of the offline log: they count points, or
// claim a reward. Such a call is on disk before it is sent. Until the server has answered, it goes out again unchanged
// ahead of the next call, also after a new start. docs/offline.md tells which calls need this.
//
// The source file of the feature that makes them declares the kind, and hears there of each answer, at once or days
// later. The note is its own, and tells what the call was about:
//
//   static const KeptCalls CLAIMS("regatta/reward", [](const Json& race, const KeptCalls::Answer& answer) { ... });
//
//   CLAIMS.Send(raceId, Server::Instance().regatta_reward({}, raceId, true), onTried);
//
// The last callback only ends a wait: after false the answer may still come.
class KeptCalls {
public:
    // By then the reply is in ServerModel. Whoever needs no more of it than whether the call was carried out takes a
    // bool. False is a refusal: whatever was taken for the call must be given back.
    struct Answer {
        bool isCarriedOut = false;
        Json data = {};  // the records and lists of this reply alone

        operator bool() const { return isCarriedOut; }
    };
    using OnAnswered = std::function<void(const Json& note, const Answer& answer)>;

    // What the player gives for a call may lie in their flags, and so be spent on another device too. Then this gives
    // it back, for a call that has never left this device.
    using OnTakenBack = std::function<void(const Json& note)>;

    // Another answer may bring a record that lacks what a waiting call is to change. Then this puts it on top.
    using OnOlderRecord = std::function<void(const Json& note, const Json& answer)>;

    // The kind's name is on the players' disks.
    KeptCalls(std::string kind, OnAnswered onAnswered, OnTakenBack onTakenBack = {}, OnOlderRecord onOlderRecord = {});
    ~KeptCalls();
    KeptCalls(const KeptCalls&) = delete;

    // One call as isBatch gives it, or several for one request. What the player loses for it changes in the same
    // OneChange, or a kill keeps both.
    void Send(const Json& note, const ServerDatas::Batch& call, ServerCallback onTried = {}) const;
    void Send(const Json& note, const Json& calls, ServerCallback onTried = {}) const;
    // For claims: while one with the same note waits, that one goes out again, however often the player taps.
    void SendOnce(const Json& note, const auto& calls, ServerCallback onTried) const {
        if (IsUnanswered(note)) SendAgain(std::move(onTried));
        else Send(note, calls, std::move(onTried));
    }
    std::vector<Json> Unanswered() const;       // the notes, the oldest first
    bool IsUnanswered(const Json& note) const;  // one that says this, and perhaps more

    // Tries those of all kinds that still wait, without another call. True when none is left.
    static void SendAgain(ServerCallback onTried);
    // The server is there but fails at the first of them. Until the next start, SendAgain or Send, all other calls go
    // without them. After some days that one counts as refused.
    static bool ArePutOff();
    static void TellIfPutOff();  // for a tap that has brought nothing yet

    // For the transport
    static void OnAnswer(std::int64_t id, const Answer& answer);
    static std::int64_t LastAnswered();  // the id, where the disk was too full for noting it there
    static void PutOnTopOf(const Json& answer);

    // For the return from another device. What was made after the last booked upload has never left this one.
    static void TakeBack(std::int64_t bookedUpload);

private:
    const std::string _kind;
    const OnAnswered _onAnswered;
    const OnTakenBack _onTakenBack;
    const OnOlderRecord _onOlderRecord;
};
