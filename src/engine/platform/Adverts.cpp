#include "engine/platform/Adverts.h"

#include "engine/MainThread.h"

void Adverts::Load(EKind, std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}

bool Adverts::IsLoaded(EKind) { return false; }

void Adverts::Show(EKind, std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}
