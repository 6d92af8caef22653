/*
 * Wraps a callback so that a lost answer leads to a batch that reads the state, after which
 * hasHappened decides. Any other result is passed on at once.
 */
#include "server/DecideByState.h"

#include "server/Server.h"
#include "server/ServerFailure.h"

ServerCallback DecideByState(const std::vector<ServerDatas::Batch>& state, std::function<bool()> hasHappened,
                             ServerCallback onDecided) {
    Json calls = Json::Array();
    for (const ServerDatas::Batch& call : state) calls.Add(call);
    return [calls, hasHappened = std::move(hasHappened), onDecided = std::move(onDecided)](bool isSuccess) {
        if (isSuccess || !ServerFailure::IsAnswerLost()) return onDecided(isSuccess);
        // A failed read counts as a failure, without asking hasHappened about old state.
        Server::Instance().batch([hasHappened, onDecided](bool isRead) { onDecided(isRead && hasHappened()); }, calls);
    };
}
