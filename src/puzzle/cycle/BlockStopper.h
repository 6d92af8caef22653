#pragma once

#include <functional>
#include <vector>

// Halts every falling block at its next cell while a board event plays, and lets them fall again afterwards. Several
// events may ask at once; the blocks fall when the last one is done.
class BlockStopper {
public:
    enum class EStoppedBy { POPCORN_MACHINE, ROBOT_CLEANER, RAINBOW_BLOCK, CHEESE_BALL_MACHINE };
    using Callback = std::function<void()>;

    void StopAllBlock(EStoppedBy reason, Callback onStopped);  // at once when nothing moves
    void SlideAllStoppedBlock(EStoppedBy reason);
    void Clear() { *this = {}; }

    bool IsAllStopped() const { return !_stoppedBy.empty(); }
    bool IsStoppedBy(EStoppedBy reason) const;

    void OnAllBlockStopped();  // nothing moves any more

private:
    std::vector<EStoppedBy> _stoppedBy;  // the reasons of the open requests
    std::vector<Callback> _onStopped;
};
