#include "puzzle/cycle/BlockStopper.h"

#include <algorithm>

void BlockStopper::StopAllBlock(EStoppedBy reason, Callback onStopped) {
    _stoppedBy.push_back(reason);
    if (onStopped) onStopped();
}

void BlockStopper::SlideAllStoppedBlock(EStoppedBy reason) {
    const auto request = std::ranges::find(_stoppedBy, reason);
    if (request != _stoppedBy.end()) _stoppedBy.erase(request);
}

bool BlockStopper::IsStoppedBy(EStoppedBy reason) const {
    return std::ranges::find(_stoppedBy, reason) != _stoppedBy.end();
}

void BlockStopper::OnAllBlockStopped() {}
void BlockStopper::Clear() { _stoppedBy.clear(); }
