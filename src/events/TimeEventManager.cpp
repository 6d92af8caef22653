#include "events/TimeEventManager.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

void TimeEventManager::AddEvent(std::string_view type, int id, DateTime start, DateTime end) {
    Insert({std::string(type), id, start, EState::START});
    Insert({std::string(type), id, end, EState::END});
    Play();
}

void TimeEventManager::AddEvent(EType type, int id, DateTime start, DateTime end) {
    AddEvent(type == EType::permanent_event ? "permanent_event" : "events", id, start, end);
}

void TimeEventManager::AddEvent(int id, DateTime start) {
    if (std::ranges::count(_edges, id, &TimeEvent::EventId))
        return Log::Error(Text::Format("[{0}] 시간 이벤트가 이미 등록되어 있습니다.", id));
    Insert({"", id, start, EState::START});
    Play();
}

void TimeEventManager::AddEdge(std::string_view type, int id, DateTime time, EState state) {
    Insert({std::string(type), id, time, state});
    Play();
}

void TimeEventManager::Insert(TimeEvent edge) {
    const auto place = std::ranges::upper_bound(_edges, edge.TargetTime, {}, &TimeEvent::TargetTime);
    _edges.insert(place, std::move(edge));
}

void TimeEventManager::RemoveEvent(std::string_view type, int id) {
    std::erase_if(_edges, [&](const TimeEvent& edge) { return edge.Type == type && edge.EventId == id; });
    Play();
}

void TimeEventManager::Clear() {
    _edges.clear();
    Stop();
}

void TimeEventManager::Play() {
    Stop();
    StartRoutine(Co_Update());
}

// It looks at the clock again and again, since no game time passes while the computer sleeps.
Routine TimeEventManager::Co_Update() {
    static constexpr double LONGEST_WAIT = 1;  // seconds
    while (true) {
        const DateTime now = ServerModel::Instance().localServerTime();
        UpdateEvent(now);
        if (_edges.empty()) co_return;
        co_await Seconds(std::min(LONGEST_WAIT, (_edges.front().TargetTime - now).TotalSeconds()));
    }
}

// The callback may add and remove edges.
void TimeEventManager::UpdateEvent(DateTime now) {
    const auto later = std::ranges::upper_bound(_edges, now, {}, &TimeEvent::TargetTime);
    const std::vector<TimeEvent> due(_edges.begin(), later);
    _edges.erase(_edges.begin(), later);
    for (const TimeEvent& edge : due)
        if (const auto tell = Callback) tell(edge.Type, edge.EventId, edge.State);
}
