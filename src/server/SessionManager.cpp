#include "server/SessionManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "storage/ELOCAL_DATA_KEY.h"

void SessionManager::Awake() { _lastFrame = Time::real; }

bool SessionManager::Init(const std::string& userId, float backgroundStayingSeconds) {
    _backgroundStayingSeconds = backgroundStayingSeconds;
    if (ExtensionMethod::IsNullOrEmpty(userId)) {
        Log::Info("[SessionManager][Start] Wrong user id.");
        _appSessionTime.Stop();
        _appSessionTime.Init("", "");
        return false;
    }
    if (_appSessionTime.sessionTimeKey() == APP_SESSION_TIME + userId) return true;

    _appSessionTime.Stop();
    _appSessionTime.Init(APP_SESSION_TIME + userId, APP_SESSION_TIME_DATA + userId);
    _appSessionTime.Play();
    _ingamePlayTime.Stop();
    _ingamePlayTime.Init(INGAME_PLAY_TIME + userId, INGAME_PLAY_TIME_DATA + userId);
    return true;
}

void SessionManager::Update() {
    const double seconds = std::min(Time::real - std::exchange(_lastFrame, Time::real), LONGEST_FRAME);
    if (!Application::IsFocused()) return;
    _appSessionTime.Advance(seconds);
    _ingamePlayTime.Advance(seconds);
    if (!_nextLastPlayedTime || Time::real < *_nextLastPlayedTime) return;
    _nextLastPlayedTime = Time::real + LAST_PLAYED_INTERVAL;
    StoreLastPlayedTime();
}

static void AddHistory(Json& report, const char* name, const std::string& history) {
    if (history.empty()) return;
    Log::Info(Text::Format("[SessionManager]{0} : {1}", name, history));
    Json stretches = Json::Object();
    for (const std::string& entry : Text::Split(history, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2) stretches.Set(parts[0], parts[1]);
    report.Set(name, stretches);
}

Json SessionManager::GetSessionTimeData() {
    Json report = Json::Object();
    AddHistory(report, "st", _appSessionTime.GetSessionTimeData());
    AddHistory(report, "pt", _ingamePlayTime.GetSessionTimeData());
    Log::Info("[SessionManager] " + report.Write());
    return report;
}

void SessionManager::RemoveSessionTimeData() {
    _appSessionTime.RemoveSessionTimeData();
    _ingamePlayTime.RemoveSessionTimeData();
}

void SessionManager::GoToBackground() {
    Log::Info("[SessionManager]GoToBackground");
    _timeBeforeGoingToBackground = Time::real;
    _localTimeBeforeGoingToBackground = DateTime::Now();
}

void SessionManager::ComeToForeGround() {
    Log::Info("[SessionManager]ComeToForeGround");
    _lastFrame = Time::real;
    const bool wasLongAway = Time::real - _timeBeforeGoingToBackground > _backgroundStayingSeconds;
    if (wasLongAway || DateTime::Now().Date() != _localTimeBeforeGoingToBackground.Date()) _appSessionTime.Play();
}

static double ServerSeconds() { return ServerModel::Instance().serverTime().UnixMilliseconds() / 1000; }

// The player's file goes to the disk whole and at once, which nobody should wait for every ten seconds. So it gets the
// time along with the next value, and until then the device's settings have it.
static DeviceValue<std::string, std::string> LastPlayed() {
    static constexpr DeviceValue<std::string> OF_PLAYERS{"LAST_GAME_PLAYED_TIME_{0}"};
    return OF_PLAYERS.Of(LocalDataManager::Instance().GetUserId());
}

void SessionManager::UpdateLastPlayedTime() {
    const double last = ExtensionMethod::DoubleValue(LastPlayed().Get(ELOCAL_DATA_KEY::LAST_GAME_PLAY_TIME.Get()));
    _fromLastPlay = last == 0 ? TimeSpan() : TimeSpan::FromSeconds(std::trunc(ServerSeconds() - last));
    _nextLastPlayedTime = Time::real + LAST_PLAYED_INTERVAL;
}

void SessionManager::StoreLastPlayedTime() {
    if (ServerSeconds() < 0) return;
    const std::string now = Text::From(ServerSeconds());
    LocalDataManager::Instance().SetUserData<std::string>(ELOCAL_DATA_KEY::LAST_GAME_PLAY_TIME, now, false);
    LastPlayed().Set(now);
}
