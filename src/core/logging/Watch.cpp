/*
 * Adds up measured spans in one total that is never reset: spans of 300 and 200 ms log 300, then
 * 500. A second Start keeps the first start time, and Stop without Start logs the total again.
 */
#include "core/logging/Watch.h"

#include <chrono>

#include "engine/Log.h"
#include "engine/values/Text.h"

namespace {

using Clock = std::chrono::steady_clock;
Clock::duration measured{};
Clock::time_point startedAt;
bool isMeasuring = false;

}  // namespace

void Watch::Start() {
    if (!isMeasuring) startedAt = Clock::now();
    isMeasuring = true;
}

void Watch::Stop(std::string_view prefix) {
    if (isMeasuring) measured += Clock::now() - startedAt;
    isMeasuring = false;
    Log::Info(std::string(prefix) +
              Text::From(std::chrono::duration_cast<std::chrono::milliseconds>(measured).count()));
}
