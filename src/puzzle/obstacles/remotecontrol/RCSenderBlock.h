#pragma once

#include <vector>

#include "puzzle/blocks/Block.h"
#include "puzzle/obstacles/remotecontrol/RCBlockController.h"

// A remote control. Hits charge it and never remove it. It is placed with the type of its pair; once it was hit, its
// type tells its charge instead.
class RCSenderBlock : public Block {
public:
    int BlockType() const { return _blockType; }  // the number of its pair, from 1
    int ChargeCount() const { return _currentHitCount; }
    bool IsCharging() const { return _isCharging; }
    bool IsChargingForShooting() const { return _isCharging && _currentHitCount == RCBlockController::MAX_HIT_COUNT; }

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void GetAttacked(const RemovalRecord& source) override;
    void Charge(int count);

    void Describe(Fields& field) override;

private:
    static constexpr float DELAY_ANI_CREATE = 0.37f, DELAY_ANI_EXPLODE = 1;  // seconds

    Routine Co_DisplayIdleAnimation();
    Routine Co_DisplayExplodeAnimation();

    Ref<SpriteRenderer> _bodyImage;
    std::vector<Ref<SpriteRenderer>> _gaugeStep;  // a lamp for each step
    int _blockType = -1;
    int _currentHitCount = 0;
    bool _isCharging = false;
};
