#pragma once

#include <optional>
#include <string>

#include "core/objects/Singleton.h"
#include "engine/values/DateTime.h"
#include "engine/values/Json.h"
#include "server/SessionUpdater.h"

// Measures how long the player plays, for the report that goes with their next login, and how long they were away.
// Seconds are real ones, and count only while the window has the focus.
class SessionManager : public Singleton<SessionManager> {
public:
    // A longer stay in the background, or one across midnight, begins a new session. False without a player.
    bool Init(const std::string& userId, float backgroundStayingSeconds);

    Json GetSessionTimeData();     // {"st": {end: seconds, ...}, "pt": {...}}: sessions, and times in stages
    void RemoveSessionTimeData();  // what that report held, once the server has it

    void PlayInGameTime() { _ingamePlayTime.Play(); }
    void StopInGameTime() { _ingamePlayTime.Stop(); }

    void UpdateLastPlayedTime();  // after the login
    TimeSpan GetTimeSpanFromLastPlay() const { return _fromLastPlay; }

    void OnApplicationFocus(bool focused) override { focused ? ComeToForeGround() : GoToBackground(); }

protected:
    void Awake() override;
    void Update() override;

private:
    // Of each player here, also while somebody else plays
    static constexpr DeviceValue<int> APP_SESSION_TIME{"[HVN]APP_SESSION_TIME{0}"},
        INGAME_PLAY_TIME{"[HVN]INGAME_PLAY_TIME{0}"};
    static constexpr DeviceValue<std::string> APP_SESSION_TIME_DATA{"[HVN]APP_SESSION_TIME_DATA{0}"},
        INGAME_PLAY_TIME_DATA{"[HVN]INGAME_PLAY_TIME_DATA{0}"};
    static constexpr double LONGEST_FRAME = 1;          // seconds; beyond that the game was suspended
    static constexpr double LAST_PLAYED_INTERVAL = 10;  // seconds

    void GoToBackground();
    void ComeToForeGround();
    static void StoreLastPlayedTime();

    std::string _userId;
    SessionUpdater _appSessionTime, _ingamePlayTime;
    float _backgroundStayingSeconds = 0;
    double _timeBeforeGoingToBackground = 0;  // Time::real
    DateTime _localTimeBeforeGoingToBackground;
    double _lastFrame = 0;  // Time::real

    TimeSpan _fromLastPlay;
    std::optional<double> _nextLastPlayedTime;  // Time::real
};
