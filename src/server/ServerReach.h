#pragma once

#include <limits>

#include "engine/SingleValue.h"
#include "server/CallArguments.h"

// Whether the game server answers. A device may have a network through which nothing comes, as on a train. Once a call
// was given up without an answer, the game goes on as it does without a network: VellicorNativeExtension says so to
// everybody. ServerRequestManager tries the server now and then, and the first answer ends it.
struct ServerReach {
    static inline SingleValue<bool> isSilent{false};
    // An answer takes its time. It may still come, and nobody waits for what they haven't asked for.
    static inline SingleValue<bool> isSlow{false};

    // Seconds for which the game waits for what nobody has asked for, such as the points of a stage at its end.
    static constexpr double PATIENCE = 3;
    static bool KeepsWaiting() { return isSilent || isSlow; }

    // The callback of calls whose answer is good to have, though the game can go on without it. It waits for so long at
    // most, and the player isn't told of a failure.
    static ServerCallback Briefly(ServerCallback goOn);

    // How many seconds all such calls together may still take. The title sets it, when it can go on without the server.
    static constexpr double NO_LIMIT = std::numeric_limits<double>::infinity();
    static inline SingleValue<double> secondsLeft{NO_LIMIT};
};
