#pragma once

#include "engine/Single.h"
#include "engine/values/Json.h"

// What the server has just said, for whoever has to tell it from what ServerModel knew before. It holds until the
// callback of the call has run.
struct LastReply {
    Json data;

    static LastReply& Instance() { return Single<LastReply>(); }
};
