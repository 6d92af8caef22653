#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Json.h"

namespace Local {

class Call;

// What a neighbour will do, and when. There are no timers: the calls that show such deeds keep first what is due, the
// oldest first, and each deed is dated with its promised time.
//
//   void SendHeart(Call& call, const Promise& promise) { Inbox::Send(call, promise.receiver, ..., promise.due); }
//   const Promise::Kind HEART{"heart", SendHeart};
//
//   Promise::Make(call, HEART, {.neighbour = "3", .receiver = call.Caller().userId, .due = call.Milliseconds() +
//   60'000});
struct Promise {
    // Enters how promises of that name are kept. A promise that makes no sense any more is dropped there.
    struct Kind {
        Kind(const char* name, void (*keep)(Call&, const Promise&));
        const char* const name;
    };

    static constexpr std::int64_t SECOND = 1000;  // milliseconds
    static constexpr std::int64_t MINUTE = 60 * SECOND;
    static constexpr std::int64_t DAY = 24 * 60 * MINUTE;

    std::string neighbour;  // a user id
    std::string receiver;   // the user id of a player
    std::int64_t due = 0;   // milliseconds since 1970
    std::string detail = {};

    static void Make(Call& call, const Kind& kind, const Promise& promise);
    static void KeepDue(Call& call);
    static bool IsMade(Call& call, const Kind& kind, const std::string& receiver);
};

}  // namespace Local
