#pragma once

#include "puzzle/blocks/Block.h"
#include "puzzle/obstacles/remotecontrol/RCBlockController.h"

class Animator;

// A toy shark in a swimming ring. It comes up as its remote control is charged, and then shoots along its line.
class RCReceiverBlock : public Block {
public:
    static constexpr float LEVEL_3_EXPLODE_POS_Z = -200;

    int BlockType() const { return _blockType; }              // the number of its pair, from 1
    int AttackDirection() const { return _attackDirection; }  // EDirection4
    bool IsCharging() const { return _isCharging; }
    bool IsChargingForShooting() const { return _isCharging && _currentHitCount == RCBlockController::MAX_HIT_COUNT; }

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void Charge(int count);

    void Describe(Fields& field) override;

private:
    // Seconds.
    static constexpr float RISE_TIME = 0.5f, SETTLE_TIME = 0.8f, DELAY_FIRST_SPLASH = 0.2f, DELAY_ANI_EXPLODE = 1;

    void SetWinker();
    Routine Co_DisplayCreateAnimation();
    Routine Co_DisplayWaterSplashEffect();
    Routine Co_DisplayExplodeAnimation();

    Ref<Animator> _winker;  // the arrow; it points left unless it is turned
    Ref<SpriteRenderer> _tubeRenderer, _waterRenderer;
    RoutineHandle _chargeRoutine;
    int _blockType = -1;
    int _attackDirection = -1;
    int _currentHitCount = 0;
    bool _isCharging = false;
};
