#pragma once

#include <string>

namespace Local {

// A mishap that a test orders for one request.
struct Fault {
    enum EKind {
        // The request is not carried out.
        DROP,     // the connection breaks
        GARBAGE,  // status 200 with a body that is no reply
        STATUS,   // this HTTP status
        ERROR,    // a reply with this error code
        REJECT,   // an upload is rejected with this reason
        // The request is carried out.
        LOSE_REPLY,  // the connection breaks halfway through the reply, or the download
        HANG_UP,     // it closes without a byte; on a kept connection the HTTP library then posts again by itself
        HOLD,        // the reply waits for GameServer::ReleaseHeld
    };

    EKind kind;
    int code = 0;             // for STATUS and ERROR
    std::string reason = {};  // for REJECT
};

}  // namespace Local
