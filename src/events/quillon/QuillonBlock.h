#pragma once

#include "puzzle/cycle/special/SpecialBlock.h"

// Quillon's bomb. It shows how many turns are left, gets hot for the last one, and then goes off by itself: no other
// blast sets it off.
class QuillonBlock : public SpecialBlock {
public:
    void SetQuillonBlockData(int inTurnToRemove);  // the turns left in the stage at its blast
    int TurnToRemove() const { return _turnToRemove; }
    void ShowCountdown();
    void Attack();

    void CloneData(Block& inOldBlock) override;
    void Clear() override;
    void Remove(const RemovalRecord& inSource) override;
    void Animate(int animationType) override;
    void Describe(Fields& field) override;

private:
    static constexpr float FUSE_TIME = 0.5f, CHECK_TIME = 0.2f;  // seconds
    static constexpr int MOST_SHOWN = 5;                         // the largest number that is drawn

    Routine Co_Attack();
    void ReadyToAttack();

    Ref<SpriteRenderer> _count;
    int _turnToRemove = 0;
    bool _isArmed = false;  // shows its countdown, whatever happens around it
};
