#pragma once

#include "core/objects/Singleton.h"
#include "storage/Stored.h"

// A simpler count of a session's seconds than SessionManager's, which reports them as statistics. It counts from Init
// until the next title. The start of the game doesn't switch it on.
class SessionObserver : public Singleton<SessionObserver> {
public:
    static void Init();  // reports what the last run has counted

private:
    static constexpr DeviceValue<int> SESSION_TIME{"SessionObserver.SessionTime"};
    static constexpr double LONGEST_STEP = 10, ENDING_GAP = 180;  // seconds; gaps between them only go uncounted

    static void SendSessionTime(double time);
    void CheckSessionTime(double incTime);
    Routine Co_Counter();

    double _sessionTime = 0;  // seconds
};
