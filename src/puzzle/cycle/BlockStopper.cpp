/*
 * Keeps a list of stop requests, one entry per call, and a queue of callbacks that waits until
 * nothing moves. A request counts as open from the call on, even while blocks are still on their
 * way to the next cell.
 */
#include "puzzle/cycle/BlockStopper.h"

#include <algorithm>
#include <utility>

#include "puzzle/blocks/Block.h"
#include "puzzle/cycle/BlockSlidingManager.h"

void BlockStopper::StopAllBlock(EStoppedBy reason, Callback onStopped) {
    _stoppedBy.push_back(reason);
    BlockSlidingManager& manager = BlockSlidingManager::it();
    if (!manager.HasMovingBlock()) {
        if (onStopped) onStopped();
        return;
    }
    if (onStopped) _onStopped.push_back(std::move(onStopped));
    for (const Ref<Block>& block : manager.MovingBlocks()) block->StopSliding({});
}

void BlockStopper::SlideAllStoppedBlock(EStoppedBy reason) {
    const auto request = std::ranges::find(_stoppedBy, reason);
    // Only one entry goes, so a reason that was requested twice has to be released twice.
    if (request != _stoppedBy.end()) _stoppedBy.erase(request);
    if (!IsAllStopped()) BlockSlidingManager::it().SlideAllBlocks();
}

bool BlockStopper::IsStoppedBy(EStoppedBy reason) const {
    return std::ranges::find(_stoppedBy, reason) != _stoppedBy.end();
}

void BlockStopper::OnAllBlockStopped() {
    // The queue is emptied before the callbacks run, so one that calls StopAllBlock again adds to
    // a fresh queue and not to the list being walked.
    for (const Callback& onStopped : std::exchange(_onStopped, {})) onStopped();
}
