#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/objects/Singleton.h"
#include "engine/values/DateTime.h"

// An alarm clock for the starts and ends of live events, by the server's time in the player's zone. Each of these edges
// goes to the callback once; those of one moment in the order in which they were added.
class TimeEventManager : public Singleton<TimeEventManager> {
public:
    enum class EType { permanent_event, events };
    enum class EState { START, REMAINED, END };  // REMAINED is never an edge: callers say with it "runs already"

    std::function<void(const std::string& type, int id, EState state)> Callback;

    // An edge that is past fires inside the call.
    void AddEvent(std::string_view type, int id, DateTime start, DateTime end);
    void AddEvent(EType type, int id, DateTime start, DateTime end);
    void AddEvent(int id, DateTime start);  // without a type; refused when the id has an edge
    void AddEdge(std::string_view type, int id, DateTime time, EState state);  // START or END alone
    void RemoveEvent(std::string_view type, int id);
    void Clear();

    void Play();
    void Stop() { StopAllRoutines(); }
    void UpdateEvent(DateTime now);

private:
    struct TimeEvent {
        std::string Type;
        int EventId;
        DateTime TargetTime;
        EState State;
    };

    void Insert(TimeEvent edge);
    Routine Co_Update();

    std::vector<TimeEvent> _edges;  // the earliest first
};
