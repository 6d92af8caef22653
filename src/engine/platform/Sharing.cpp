#include "engine/platform/Sharing.h"

#include "engine/Log.h"
#include "engine/MainThread.h"

void Sharing::Share(std::string, std::string, std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}

void Sharing::ShowSheet(const Sheet& sheet) { Log::Warning("No app here takes " + sheet.subject + " " + sheet.body); }
