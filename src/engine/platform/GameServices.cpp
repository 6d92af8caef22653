#include "engine/platform/GameServices.h"

#include "engine/MainThread.h"

bool GameServices::IsAvailable() { return false; }
void GameServices::Activate(Configuration) {}

void GameServices::SignIn(std::function<void(bool, std::string)> done) {
    MainThread::Post([done = std::move(done)] { done(false, ""); });
}

void GameServices::SignOut() {}
bool GameServices::IsSignedIn() { return false; }
void GameServices::Unlock(const std::string&) {}
void GameServices::ShowAchievements() {}
void GameServices::ShowLeaderboards() {}
