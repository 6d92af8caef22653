/*
 * Plays a player-account service that exists only after Pretend has supplied its pages. SignIn
 * sets the signed-in flag, and progress and scores pass through Accept, which tests that flag and
 * posts the answer. What is earned goes to the preferences, where IsUnlocked and BestScore read it
 * back.
 */
#include "engine/platform/GameServices.h"

#include <optional>

#include "engine/MainThread.h"
#include "engine/Single.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"

namespace GameServices {

namespace {

struct Service {
    std::optional<Pages> pages;  // only a pretend service has them
    bool refuses = false;
    bool isSignedIn = false;
};

Service& TheService() { return Single<Service>(); }
// Achievements and leaderboards share this prefix, so no id may serve as both.
std::string KeyOf(const std::string& id) { return "PretendGameServices." + id; }

// Whether the request is to be carried out.
bool Accept(Answer done) {
    // Decided at the time of the request; a Refuse or SignOut before the answer arrives doesn't
    // change it.
    const bool isAccepted = IsSignedIn() && !TheService().refuses;
    MainThread::Post([done = std::move(done), isAccepted] { done(isAccepted); });
    return isAccepted;
}

}  // namespace

bool IsAvailable() { return TheService().pages.has_value(); }
void Activate(Configuration) {}

void SignIn(std::function<void(bool, std::string)> done) {
    MainThread::Post([done = std::move(done)] {
        // Worked out when the posted call runs. A refused attempt also ends an earlier sign-in.
        TheService().isSignedIn = IsAvailable() && !TheService().refuses;
        done(IsSignedIn(), IsSignedIn() ? "pretend-player" : "");
    });
}

void SignOut() { TheService().isSignedIn = false; }
bool IsSignedIn() { return TheService().isSignedIn; }

void Unlock(const std::string& achievement, Answer done) {
    ReportProgress(achievement, WHOLE_PERCENT, std::move(done));
}

void ReportProgress(const std::string& achievement, double percent, Answer done) {
    // Accept stands first because it also posts the answer. Progress of 99.5 is answered as a
    // success but not stored.
    if (Accept(std::move(done)) && percent >= WHOLE_PERCENT) Preferences::SetInt(KeyOf(achievement), 1);
}

void ReportScore(std::int64_t score, const std::string& leaderboard, Answer done) {
    // With a best of 500, a score of 400 is accepted and leaves the 500. Without a best, only
    // scores above 0 are stored.
    if (Accept(std::move(done)) && score > BestScore(leaderboard))
        Preferences::SetText(KeyOf(leaderboard), Text::From(score));
}

void ShowAchievements() {
    // Signing in requires pages and nothing here removes them, so a signed-in player implies that
    // pages has a value.
    if (IsSignedIn()) TheService().pages->achievements();
}

void ShowLeaderboards() {
    if (IsSignedIn()) TheService().pages->leaderboards();
}

void Pretend(Pages pages) { TheService().pages = std::move(pages); }
void Refuse(bool refuses) { TheService().refuses = refuses; }
bool IsUnlocked(const std::string& achievement) { return Preferences::Has(KeyOf(achievement)); }

std::int64_t BestScore(const std::string& leaderboard) {
    return Text::ParseLong(Preferences::GetText(KeyOf(leaderboard))).value_or(0);
}

}  // namespace GameServices
