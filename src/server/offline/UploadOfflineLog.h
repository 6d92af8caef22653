#pragma once

#include "server/CallArguments.h"

// The offline log goes out ahead of the next call anyway. This doesn't wait for that. Somebody who waits for the answer
// is asked to try again when the server can't be reached; it is false also when nothing is pending.
void UploadOfflineLog(ServerCallback callback = {});
