#pragma once

#include <functional>
#include <string>

// The device's own player accounts and achievements. Here nobody is signed in.
namespace GameServices {

bool IsAvailable();
void SignIn(std::function<void(bool signedIn, std::string playerId)> done);
void SignOut();
bool IsSignedIn();
void Unlock(const std::string& achievement);
void ShowAchievements();
void ShowLeaderboards();

}  // namespace GameServices
