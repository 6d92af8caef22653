#pragma once

#include <cstdint>
#include <string>

#include "localserver/Durations.h"

namespace Local {

class Call;

// What a neighbour will do, and when. There are no timers: the calls that show such deeds keep first what is due, the
// oldest first, and each deed is dated with its promised time.
//
//   void SendHeart(Call& call, const Promise& promise) { Inbox::Send(call, promise.receiver, ..., promise.due); }
//   const Promise::Kind HEART{"heart", SendHeart};
//
//   Promise::Make(call, HEART, {"3", call.Caller().userId, call.Milliseconds() + 5 * MINUTE});
struct Promise {
    // Enters how promises of that name are kept. A promise that makes no sense any more is dropped there.
    struct Kind {
        Kind(const char* name, void (*keep)(Call&, const Promise&));
        const char* const name;
    };

    std::string neighbour;  // a user id
    std::string receiver;   // the user id of a player
    std::int64_t due = 0;   // milliseconds since 1970
    std::string detail = {};

    static void Make(Call& call, const Kind& kind, const Promise& promise);
    static void KeepDue(Call& call);
};

}  // namespace Local
