#pragma once

#include "server/Batch.h"
#include "server/CallArguments.h"

// Ends a call that has acted on the device: nothing is left to send.
inline ServerDatas::Batch AnswerAtOnce(const ServerCallback& callback, bool isSuccess = true) {
    if (callback) callback(isSuccess);
    return {};
}
