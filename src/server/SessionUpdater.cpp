#include "server/SessionUpdater.h"

#include <utility>

#include "data/TimeManager.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"

void SessionUpdater::Init(std::string countKey, std::string historyKey) {
    _countKey = std::move(countKey);
    _historyKey = std::move(historyKey);
    _seconds.reset();
    _reported.clear();
}

void SessionUpdater::Play() {
    Stop();
    if (IsActive()) _seconds = 0;
}

void SessionUpdater::Stop() {
    _seconds.reset();
    const int count = IsActive() ? Preferences::GetInt(_countKey) : 0;
    if (count <= 0) return;
    const std::string history = Preferences::GetText(_historyKey);
    const auto now = std::int64_t(TimeManager::GetUnixTimeStampNow());
    Preferences::SetText(_historyKey, Text::Format("{0}{1}{2}:{3}", history, history.empty() ? "" : ",", now, count));
    Preferences::SetInt(_countKey, 0);
}

// The first second counts as 0; the server's statistics are used to that.
void SessionUpdater::Advance(double seconds) {
    if (!_seconds) return;
    const int before = int(*_seconds);
    *_seconds += seconds;
    if (int(*_seconds) > before) Preferences::SetInt(_countKey, int(*_seconds) - 1);
}

std::string SessionUpdater::GetSessionTimeData() {
    return _reported = IsActive() ? Preferences::GetText(_historyKey) : "";
}

void SessionUpdater::RemoveSessionTimeData() {
    const std::string reported = std::exchange(_reported, "");
    if (reported.empty()) return;
    const std::string history = Preferences::GetText(_historyKey);
    if (history == reported) Preferences::Delete(_historyKey);
    else if (history.starts_with(reported + ","))
        Preferences::SetText(_historyKey, history.substr(reported.size() + 1));
}
