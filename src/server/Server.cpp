#include "server/Server.h"

#include "engine/MainThread.h"

void Server::batch(Callback callback, const Json& calls) {
    for (Json call : calls.Items())
        if (!call["api"].View().empty()) {
            Fail(callback, false);
            return;
        }
    if (callback) callback(true);
}

Server::Batch Server::Fail(const Callback& callback, bool isBatch) {
    if (callback && !isBatch) MainThread::Post([callback] { callback(false); });
    return {};
}
