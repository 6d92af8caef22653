#pragma once

#include <cstdint>
#include <functional>
#include <string>

// The device's own player accounts, achievements and leaderboards. This machine has no such service, so every sign-in
// fails unless one is pretended. Answers come in a later frame.
namespace GameServices {

using Answer = std::function<void(bool isSuccess)>;
inline constexpr double WHOLE_PERCENT = 100;

// What the game asks to know of a player who signs in.
struct Configuration {
    bool email = false, serverAuthCode = false, idToken = false;
};

bool IsAvailable();
void Activate(Configuration configuration);  // once, before the first sign-in
void SignIn(std::function<void(bool signedIn, std::string playerId)> done);
void SignOut();
bool IsSignedIn();

void Unlock(const std::string& achievement, Answer done);
void ReportProgress(const std::string& achievement, double percent, Answer done);  // 100 per cent unlocks it
void ReportScore(std::int64_t score, const std::string& leaderboard, Answer done);
void ShowAchievements();
void ShowLeaderboards();

// The pretend service lasts until the engine is reset. It keeps what was earned in the device's preferences.
struct Pages {
    std::function<void()> achievements, leaderboards;
};
void Pretend(Pages pages);
void Refuse(bool refuses);  // all requests
bool IsUnlocked(const std::string& achievement);
std::int64_t BestScore(const std::string& leaderboard);  // 0 without one

}  // namespace GameServices
