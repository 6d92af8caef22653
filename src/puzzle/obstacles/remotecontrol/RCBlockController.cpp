/*
 * Keeps the senders and receivers of a stage in step, grouped by pair number. Blocks add
 * themselves in their InitData; a hit on a sender then comes in through Charge, which hands the
 * same count to the whole pair. The counts and charging flags live in the blocks, and the
 * controller reads them to refuse a hit or to report a shot under way.
 */
#include "puzzle/obstacles/remotecontrol/RCBlockController.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/remotecontrol/RCReceiverBlock.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBlock.h"
#include "puzzle/stage/StageSheets.h"

static const bool loadsRemoteControls =
    StageSheets::Add("remote_controls", EBlockType::RC_SENDER_1, EBlockType::RC_RECEIVER_7);

void RCBlockController::AddRCBlock(RCSenderBlock& sender) { _pairs[sender.BlockType()].senders.push_back(&sender); }

void RCBlockController::AddRCBlock(RCReceiverBlock& receiver) {
    _pairs[receiver.BlockType()].receivers.push_back(&receiver);
}

void RCBlockController::Charge(int pairNumber, int count, const RCSenderBlock& attacked) {
    const Pair& pair = _pairs[pairNumber];
    // A sender is ready after 0.37 s, a receiver after 0.5 s. A hit let through in between would
    // be ignored by the receiver and put the pair out of step.
    if (pair.HasChargingSendersOrReceivers()) return;
    if (count == MAX_HIT_COUNT)
        for (const auto& receiver : pair.receivers)
            LayerManager::it().BlockLayer()->Effector()->DisplayRCSenderBeamEffect(attacked.Index(), receiver->Index());
    for (const auto& sender : pair.senders) sender->Charge(count);
    for (const auto& receiver : pair.receivers) receiver->Charge(count);
}

bool RCBlockController::Pair::HasChargingSendersOrReceivers() const {
    const auto isCharging = [](const auto& block) { return block->IsCharging(); };
    return std::ranges::any_of(senders, isCharging) || std::ranges::any_of(receivers, isCharging);
}

// CheckStable rests on this, so only the third step holds back the board, not the first two.
bool RCBlockController::HasShootingRCBlock() const {
    const auto isShooting = [](const auto& block) { return block->IsChargingForShooting(); };
    return std::ranges::any_of(_pairs, [&](const auto& entry) {
        return std::ranges::any_of(entry.second.senders, isShooting) ||
               std::ranges::any_of(entry.second.receivers, isShooting);
    });
}
