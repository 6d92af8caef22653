#pragma once

#include "server/CallArguments.h"

// The offline log goes out ahead of the next call anyway. This doesn't wait for that. Somebody who waits for the answer
// is asked to try again when the server can't be reached; it is true also when nothing is left to send.
void UploadOfflineLog(ServerCallback callback = {});
