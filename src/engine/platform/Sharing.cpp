/*
 * Answers each share with false, but only after Share has returned, and passes a sheet to the
 * viewer that was set, or to the log without one.
 */
#include "engine/platform/Sharing.h"

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"

void Sharing::Share(std::string, std::string, std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}

namespace {
struct Viewer {
    std::function<void(const Sharing::Sheet&)> show;
};
}  // namespace

void Sharing::ShowSheet(const Sheet& sheet) {
    // The copy lets a viewer replace itself while it runs.
    if (const auto show = Single<Viewer>().show) show(sheet);
    else Log::Warning("No app here takes " + sheet.subject + " " + sheet.body);
}

void Sharing::SetSheetViewer(std::function<void(const Sheet&)> viewer) { Single<Viewer>().show = std::move(viewer); }
