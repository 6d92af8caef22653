#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Single.h"
#include "engine/values/Json.h"
#include "server/Batch.h"

// The calls to the game server. With isBatch a call is not sent but given back, to go out with others by batch.
// Without a server nobody answers: calls fail, and there is nothing to go out in a batch.
// Not built: talking to the game server
class Server {
public:
    using Callback = std::function<void(bool success)>;
    using Batch = ServerDatas::Batch;

    static Server& Instance() { return Single<Server>(); }

    // Sends calls together. Those without a path are left out; when none remains, it succeeds at once.
    void batch(Callback callback, const Json& calls);

    // The player's own state.
    Batch userflag_update(Callback callback, const std::string& /*key*/, const std::string& /*value*/,
                          bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch stage_info_set(Callback callback, std::int64_t /*stage*/, std::int64_t /*episode*/, bool /*force*/,
                         bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch stage_attr_set(Callback callback, std::int64_t /*stage*/, const Json& /*attributes*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch stage_reward_clear(Callback callback, std::int64_t /*stage*/, const std::string& /*difficulty*/,
                             bool /*notOfferHeartReward*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch item_use(Callback callback, std::int64_t /*stage*/, const Json& /*counts*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }

    // What only the server knows.
    Batch userflag(Callback callback, bool isBatch = false) { return Fail(callback, isBatch); }
    Batch ranking_update_point(Callback callback, std::int64_t /*season*/, std::int64_t /*point*/,
                               bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch ranking_stageClear(Callback callback, std::int64_t /*season*/, std::int64_t /*stage*/, std::int64_t /*cash*/,
                             bool /*notOfferHeartReward*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    void ranking_check_backup(Json& /*calls*/, std::int64_t /*season*/) {
    }  // adds those of a clear that wasn't sent yet
    Batch team_incScore(Callback callback, std::int64_t /*team*/, std::int64_t /*stage*/, const std::string& /*type*/,
                        std::int64_t /*point*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }
    Batch logs_stats(Callback callback, const std::string& /*message*/, const Json& /*values*/, bool isBatch = false) {
        return Fail(callback, isBatch);
    }

private:
    static Batch Fail(const Callback& callback, bool isBatch);
};
