#pragma once

#include <deque>

#include "core/objects/Singleton.h"
#include "engine/values/EnumNames.h"

// Reports how far a device gets through the start and through a purchase, so that those who give up can be counted.
// Footprints are posted one at a time, and only while the game server has switched this on. Nothing waits for them.
class TinyTrack : public Singleton<TinyTrack> {
public:
    enum class FootType { None, Initialize, Purchase };

    void SendTinyTrack(FootType sid, int sno) { _queue.push_back({sid, sno}); }

protected:
    void Start() override { StartRoutine(Co_CheckQueue()); }

private:
    static constexpr double IDLE_SECONDS = 0.1, TIME_LIMIT_SECONDS = 10;

    struct FootPrintData {
        FootType footType;
        int stepNumber;
    };

    Routine Co_CheckQueue();
    Routine Co_SendTinyTrack(FootPrintData footprint);

    std::deque<FootPrintData> _queue;
};

constexpr EnumNames NamesOf(TinyTrack::FootType) { return MembersOf<TinyTrack::FootType>(); }
