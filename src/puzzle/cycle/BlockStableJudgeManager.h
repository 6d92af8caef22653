#pragma once

#include <functional>

#include "engine/Single.h"
#include "engine/objects/Component.h"
#include "puzzle/cycle/BusyIndexController.h"
#include "puzzle/cycle/EBlockStableJudgeResult.h"

// Decides when the board has come to rest, and tells the turn flow. Somebody has to ask for a judgement first.
class BlockStableJudgeManager {
public:
    static BlockStableJudgeManager& it() { return Single<BlockStableJudgeManager>(); }

    void Init();
    void Clear();

    void Look() { _stableJudgeRequired = true; }  // requests a judgement
    bool StableJudgeRequired() const { return _stableJudgeRequired; }
    void AdvanceTime(float seconds);  // every frame, after the sliding manager

    // The board as a whole. The deep check also finds what waits for the player or the turn flow.
    EBlockStableJudgeResult CheckStable(bool deep) const;

    // Looks again after so many seconds, or every frame for 0, until the board is at rest. On a runner that is switched
    // off nothing starts, and the callback never comes.
    RoutineHandle RunStableCheck(Ref<Component> runner, float waitSeconds, std::function<void()> onStable, bool deep);
    static Routine RunStableCheck(Ref<Component> runner,
                                  float waitSeconds);  // to wait for; ends at once without a runner

    // One cell: blocks may leave and enter it.
    bool IsStableAt(int cell) const;
    void SetAsBusy(int cell, bool busy, EBlockBusyBy reason) { _busyIndexController.SetAsBusy(cell, busy, reason); }
    bool IsBusy(int cell) const { return _busyIndexController.IsBusy(cell); }

    // The calm frames that a judgement needs; they need not be consecutive.
    static constexpr int STABLE_JUDGE_FRAME_COUNT = 5;

private:
    bool _stableJudgeRequired = false;
    int _stableJudgeCount = 0;
    BusyIndexController _busyIndexController;
};
