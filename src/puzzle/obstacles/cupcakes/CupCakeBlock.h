#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "puzzle/blocks/Block.h"

class CupCakeEffectHelper;
class EmptyChildBlock;

// A cupcake that stays in its cell. The first hit lifts its glass. The second makes it rise over its four neighbours,
// unless one of them stands firm. The third, on any of the five cells, sends it to the goal panel.
class CupCakeBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;

    int HasObstacleAroundAt() const;  // the first neighbour that keeps it from rising; -1 for none

    bool IsRemovableNow(const RemovalRecord& /*source*/) const override { return !IsGettingAttack(); }
    bool ReactsToHit() const override;  // not without room to rise
    void GetAttacked(const RemovalRecord& source) override;
    void FlyToMissionUI() override;
    void Remove(const RemovalRecord& source) override;  // when the goal panel asks for no more cupcakes

    void Describe(Fields& field) override;

private:
    static constexpr const char* ANI_POSTFIX_IDLE = "idle1";
    static constexpr const char* ANI_POSTFIX_EXPLODE = "explode1";
    static constexpr const char* ANI_POSTFIX_TENSION = "tension1";

    // Seconds.
    static constexpr float DELAY_GETTING_ATTACK = 0.04f, UNCOVERING_TIME = 0.83f, RISING_TIME = 0.4f;
    static constexpr float DELAY_ABOVE_BLOCK_SLIDING = 0.5f;
    static constexpr float DELAY_EXPLOSION = 0.3f, DELAY_JUMP = 1, JUMP_TIME = 0.8f, SETTLE_TIME = 0.65f;

    Routine Co_GetAttacked();
    Routine Co_RemoveOneLayer();
    Routine Co_Rise();
    Routine Co_RemoveCrossBlocks();

    void Burst();
    Routine Co_RemoveChildBlocks();
    Routine Co_DisplayExplosion();
    Routine Co_MoveToUI();
    void OnMovedToUI();

    static std::string GetAniLabel(int type, std::string_view postfix);
    void ShowIdle();
    void ShowSides();

    Ref<::BlockAnimator> _cakeObject;  // what flies to the goal panel
    Ref<CupCakeEffectHelper> _cakeEffectHelper;
    std::vector<Ref<SpriteRenderer>> _sides;  // the cream on its neighbours, by EDirection4

    std::vector<Ref<EmptyChildBlock>> _childBlocks;  // hold the cells that it covers
    std::vector<int> _childBlockIndice;
    bool _hasPlacedChildren = false;
};
