#pragma once

#include <functional>
#include <string>

// The device's own player accounts and achievements. Here nobody is signed in.
namespace GameServices {

// What the game asks to know of a player who signs in.
struct Configuration {
    bool email = false, serverAuthCode = false, idToken = false;
};

bool IsAvailable();
void Activate(Configuration configuration);  // once, before the first sign-in
void SignIn(std::function<void(bool signedIn, std::string playerId)> done);
void SignOut();
bool IsSignedIn();
void Unlock(const std::string& achievement);
void ShowAchievements();
void ShowLeaderboards();

}  // namespace GameServices
