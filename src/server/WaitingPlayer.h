#pragma once

#include "engine/Time.h"

// The player, as they wait for the game server. What they want of it begins with a touch. Once they have read that no
// answer comes they go on, and what the game still calls for isn't their wish, until they touch something again.
class WaitingPlayer {
public:
    static void Reads(const char* text);  // in a toast

    void Update() { LastTouch(); }  // in every frame, so that no touch is missed
    long LastTouch();               // its frame
    bool HasGivenUp() { return _gaveUpAt >= LastTouch(); }
    void GiveUp() { _gaveUpAt = Time::frame; }

    // They read of a long wait once for each touch, however many answers it takes.
    void NoteWait(long touch, double seconds);
    // They read that they wait in vain, and give up. What follows from that within some frames needs no try.
    void EndWait();
    bool FollowsFromEndedWait();

    // An answer that they have waited for may lead to their next call, within some frames.
    void NoteAnswer() { _answeredAt = Time::frame; }
    bool MayAskForMore() const { return Time::frame - _answeredAt < FOLLOW_UPS; }

private:
    static constexpr long FOLLOW_UPS = 3;     // frames
    static constexpr double LONG_WAIT = 4.5;  // seconds

    // Frames
    long _touchedAt = 0, _gaveUpAt = -1;
    long _toldOfWait = -1;  // the last touch of which they know that its answer takes its time
    long _endedAt = -FOLLOW_UPS, _answeredAt = -FOLLOW_UPS;
};
