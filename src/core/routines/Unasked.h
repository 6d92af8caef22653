#pragma once

#include <optional>

#include "engine/objects/Routine.h"

// Marks the present routine as one that nobody has asked for, such as the player's arrival on the map, while this
// lives. What it calls the server for keeps no touches away, and fails without a word.
//
//   Routine WorldMapManager::Co_Schedule() {
//       const Unasked arrival;
//
// What the player does meanwhile, as in a popup that the routine has opened, is asked for: it runs outside of it.
class Unasked {
public:
    Unasked();
    ~Unasked();
    Unasked(const Unasked&) = delete;

    static bool IsNow();

    // The same for a step that is no routine's, and its contrary. The transport uses it: what a callback calls for is
    // as little asked for as the call that is answered there.
    class Answer {
    public:
        explicit Answer(bool isUnasked);
        ~Answer();
        Answer(const Answer&) = delete;

    private:
        std::optional<bool> _outer;
    };

private:
    RoutineHandle _routine;
};
