#include "server/SessionUpdater.h"

#include <utility>

#include "data/TimeManager.h"
#include "engine/values/Text.h"

void SessionUpdater::Init(Count count, History history) {
    Leave();
    _stored = {std::move(count), std::move(history)};
}

void SessionUpdater::Leave() {
    _stored.reset();
    _seconds.reset();
    _reported.clear();
}

void SessionUpdater::Play() {
    Stop();
    if (_stored) _seconds = 0;
}

void SessionUpdater::Stop() {
    _seconds.reset();
    const int count = _stored ? _stored->count.Get() : 0;
    if (count <= 0) return;
    const std::string history = _stored->history.Get();
    const auto now = std::int64_t(TimeManager::GetUnixTimeStampNow());
    _stored->history.Set(Text::Format("{0}{1}{2}:{3}", history, history.empty() ? "" : ",", now, count));
    _stored->count.Set(0);
}

// The first second counts as 0; the server's statistics are used to that.
void SessionUpdater::Advance(double seconds) {
    if (!_seconds) return;
    const int before = int(*_seconds);
    *_seconds += seconds;
    if (int(*_seconds) > before) _stored->count.Set(int(*_seconds) - 1);
}

std::string SessionUpdater::GetSessionTimeData() { return _reported = _stored ? _stored->history.Get() : ""; }

void SessionUpdater::RemoveSessionTimeData() {
    const std::string reported = std::exchange(_reported, "");
    if (reported.empty()) return;
    const std::string history = _stored->history.Get();
    if (history == reported) _stored->history.Forget();
    else if (history.starts_with(reported + ",")) _stored->history.Set(history.substr(reported.size() + 1));
}
