/*
 * Writes events to the log, the data after the name if there is any.
 */
#include "engine/platform/Attribution.h"

#include "engine/Log.h"

void Attribution::SendEvent(const std::string& name, const std::string& data) {
    Log::Info("[Attribution] " + name + (data.empty() ? "" : " " + data));
}
