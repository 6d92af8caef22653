#pragma once

#include <memory>
#include <vector>

#include "stage/EInGameFlowState.h"
#include "stage/InGameControllerBaseMono.h"

struct BlockRemovalInfo;

// Conducts the turns: what follows when a move has matched, and when the board has come to rest.
class InGameFlowController : public InGameControllerBaseMono {
public:
    bool IsLastpang() const { return _status == EInGameFlowState::LASTPANG; }
    EInGameFlowState CurrentStatus() const { return _status; }
    EInGameFlowState CurrentSubStatus() const { return _subStatus; }
    void SetCurrentStatus(EInGameFlowState status) { _status = status; }
    void SetCurrentSubStatus(EInGameFlowState status) { _subStatus = status; }

    void OnBlockMatched(const std::vector<std::shared_ptr<BlockRemovalInfo>>& infos);        // of a player's move
    void OnStable();
    void OnKeepPlayingOnFail() {}                    // the player has bought more turns

private:
    EInGameFlowState _status = EInGameFlowState::NORMAL;
    EInGameFlowState _subStatus = EInGameFlowState::NORMAL;
};
