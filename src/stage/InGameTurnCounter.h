#pragma once

#include "stage/InGameControllerBaseMono.h"

// The turns of the stage that is being played.
class InGameTurnCounter : public InGameControllerBaseMono {
public:
    void PostInit() override { SetData(); }
    void SetData();                                  // those of the stage file

    bool HasRemainTurnOrTime() const { return _remainTurn > 0; }
    int RemainTurn() const { return _remainTurn; }
    int UsedTurn() const { return _usedTurn; }
    void UpdateTurn(bool updateUsedTurn);            // one passes; the bonus phase doesn't count them as used

    void SetTimePaused(bool paused) { _timePaused = paused; }

private:
    bool _timePaused = false;
    int _remainTurn = 0, _usedTurn = 0;
};
