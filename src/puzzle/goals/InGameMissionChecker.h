#pragma once

#include <functional>

#include "core/listeners/ObserverManager.h"
#include "puzzle/InGameControllerBaseMono.h"
#include "stage/EMissionResult.h"

// Judges when the stage is cleared or lost. It lets the board come to rest first: blocks that still fall or fly can
// meet a goal after the last turn. A clear wins over a failure.
class InGameMissionChecker : public InGameControllerBaseMono, public IHashReceiver {
public:
    void Init() override;
    void Clear() override;

    // From now on the board takes touches. Goals that the boosters have met on landing end the stage here, and not
    // while it still opens.
    void Begin();

    bool CheckMissionClear() const;  // every goal is met
    void JudgeClear();               // and clears the stage then, or at the end of the lesson that plays
    void ProcessClear();
    void ProcessFail();

    // The player leaves: from their tap on, what the board still does counts no more. Whoever learns then that the
    // stage is lost may buy more turns after all.
    void GiveUp() { _isGivenUp = true; }
    void TakeUpAgain();

    bool IsProcessingClear() const;                               // from the moment when the last goal is met
    bool IsClearOrFail() const { return _clearing || _failing; }  // a judgement is under way

    // In a tube run boxes that still open may bring turns. Answers FAIL, or NONE to go on.
    Routine Co_CheckEveryoneTubeMissionFail(std::function<void(EMissionResult)> onChecked);

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

private:
    bool HasRemovingDeliveryBox() const;
    Routine Co_Settle();
    Routine Co_ProcessClear();
    Routine Co_WaitStable();
    Routine Co_ProcessFail();
    Routine Co_ProcessEveryoneTubeFail();

    static constexpr float SETTLE_TIME = 0.3f, STABLE_CHECK_TIME = 0.1f;

    bool _hasBegun = false, _clearing = false, _isGivenUp = false;
    bool _failing = false;  // also while the player is asked whether to go on
    RoutineHandle _failRoutine;
};
