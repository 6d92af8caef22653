#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "stage/events/InGameEventController.h"
#include "stage/events/InGameSplashAttackInfo.h"

class InGameChamsTobbleAttackMotion;
class InGameChamsTobbleInitialMotion;

// Tobble as the champion. He waits in the corner of the stage, and sweeps a whole band of the board once.
class InGameChampsTobbleController : public InGameEventController {
public:
    bool IsTurn() const override;
    bool IsNextTurn() const override;
    Routine Co_TakeTurn() override;

    void DisplayComingIn();
    bool IsReady() const { return bool(_initialMotion); }
    void DisplayAttackMotion(std::function<void()> onComplete);
    void Clear() override;  // takes him away

    static std::vector<InGameSplashAttackInfo::Size> GetSizeList();  // the bands that he may take

private:
    using Size = InGameSplashAttackInfo::Size;

    void Sweep();
    void SetAttakData(int index, Size size);
    Vector3 GetCenterPos(Size size) const;
    void End();

    Ref<InGameChamsTobbleInitialMotion> _initialMotion;
    Ref<InGameChamsTobbleAttackMotion> _attackMotion;
    int _attackTargetIndex = -1;  // the cell where he begins
    int _attackDirection = 0;     // EDirection
    Vector3 _attackTargetPos;
    float _attackRotation = 0;  // degrees
    std::function<void()> _onComplete;
    bool _hasActed = false;
};
