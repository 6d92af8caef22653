#pragma once

#include <memory>
#include <vector>

#include "engine/values/Parameters.h"
#include "puzzle/InGameControllerBaseMono.h"
#include "stage/EInGameFlowState.h"

struct BlockRemovalInfo;
using RemovalRecord = std::shared_ptr<BlockRemovalInfo>;

// Conducts the turns. A move has matched; the board comes to rest; whatever acts between two turns acts, and the board
// comes to rest again; then the player has the next turn. It also knows the ways out of a stage.
class InGameFlowController : public InGameControllerBaseMono {
public:
    void Init() override;

    bool IsLastpang() const { return _status == EInGameFlowState::LASTPANG; }
    EInGameFlowState CurrentStatus() const { return _status; }
    EInGameFlowState CurrentSubStatus() const { return _subStatus; }  // the step of the bonus phase
    void SetCurrentStatus(EInGameFlowState status) { _status = status; }
    void SetCurrentSubStatus(EInGameFlowState status) { _subStatus = status; }

    void OnBlockMatched(const std::vector<RemovalRecord>& infos);  // a player's move has made these matches
    void OnStable();                                               // the board has come to rest
    void SetIdle(bool isOneCycleComplete);                         // the next turn, if nothing stands against it
    void OnKeepPlayingOnFail();                                    // the player has bought more turns
    bool HasObjectStepNotAllowingSwap() const { return false; }

    // After the stage: to the next one, or out to the world map. Whoever wants to exit never goes to the next one.
    void MoveToWorldMap(bool isStageCleared, bool exitIngame);
    static void GoToInGame(bool isRestart, Parameters parameters = {});  // opens the start popup

private:
    Routine Co_DoJobsAfterStable();
    void ReadyForNext();
    void Shuffle();
    void OnOneFlowCompleted();

    EInGameFlowState _status = EInGameFlowState::NORMAL;
    EInGameFlowState _subStatus = EInGameFlowState::NORMAL;
    RoutineHandle _eventsInMiddleTurn;  // while they act
};
