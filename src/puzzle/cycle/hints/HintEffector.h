#pragma once

#include <vector>

#include "core/QORBehaviour.h"

// Shows the hint: its block leans towards the cell where it would match, and so do those that it would match. An idle
// player waits for it for a while, unless the move is the only one.
class HintEffector : public QORBehaviour {
public:
    void StartEffect();  // does nothing while it is running
    void StopEffect();

    void DisplayHintEffect();  // at once
    void ClearHintEffect();

    static constexpr float SECONDS_TO_WAIT = 3;

private:
    Routine Co_DisplayHint();

    RoutineHandle _displaying;
    bool _isStarted = false;  // also after the routine has ended
    std::vector<int> _hintedCells;
};
