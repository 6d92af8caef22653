#pragma once

#include "engine/values/Parameters.h"
#include "puzzle/InGameControllerBaseMono.h"
#include "puzzle/stage/StageData.h"

// What the player still has for the stage: turns, or seconds.
class InGameTurnCounter : public InGameControllerBaseMono {
public:
    void Init() override;
    void PostInit() override { SetData(); }
    void Clear() override;

    void SetData();  // takes the turns of the stage file, or what a tube run has left
    void SetEveryoneTubeData(int turns);

    // One turn passes. The bonus phase takes turns that the player has not used.
    void UpdateTurn(bool updateUsedTurn);
    void UpdateTurnByItem(int turns);  // that many more
    void UpdateTurnByPlayOn();         // the player goes on after a failure

    int RemainTurn() const { return _remainTurn; }
    int UsedTurn() const { return _usedTurn; }  // also in a time stage
    void SetUsedTurn(int turns) { _usedTurn = turns; }
    int InitialTurnCount() const { return _initialTurn; }
    float RemainTime() const { return _remainTime; }  // seconds
    void SetRemainTime(float seconds);
    bool IsTimeFinished() const { return _remainTime <= 0; }
    bool HasRemainTurnOrTime() const;
    Parameters GetTurnUpdatedMsg() const;  // the parameters of the event INGAME_TURN_UPDATE

    // The clock of a time stage. It runs from the first move on, in the frames in which the player can make another:
    // whoever asks for touches asks here last.
    bool CheckTimeMission();  // moves the clock on; true when the time is over
    void UpdateRemainTime();
    bool TimePaused() const { return _timePaused; }
    void SetTimePaused(bool paused) { _timePaused = paused; }

    static constexpr int PLUS_TURN_COUNT_PLAY_ON = 5;  // turns or seconds

private:
    EStageMode _stageMode = EStageMode::TURN;
    int _initialTurn = 0, _remainTurn = 0, _usedTurn = 0;
    float _remainTime = 0;
    bool _timePaused = false;
};
