/*
 * Writes each event with its details as one log line, and answers the dependency check with a
 * status that tests can set.
 */
#include "engine/platform/Analytics.h"

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"

namespace {

struct AnalyticsService {
    Analytics::EStatus status = Analytics::EStatus::Available;
};

}  // namespace

void Analytics::CheckDependencies(std::function<void(EStatus)> done) {
    // The status is read when the posted call runs, so a SetStatus made before then still counts.
    MainThread::Post([done = std::move(done)] { done(Single<AnalyticsService>().status); });
}

void Analytics::SetStatus(EStatus status) { Single<AnalyticsService>().status = status; }

void Analytics::Report(const std::string& event, const Details& details) {
    std::string line = "[Analytics] " + event;
    for (const auto& [name, value] : details) line += " " + name + "=" + value;
    Log::Info(line);
}
