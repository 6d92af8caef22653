#pragma once

#include <functional>
#include <vector>

#include "puzzle/blocks/Block.h"

// Jelly of one or two levels. It stays in its cell, and swallows a neighbour when JellyBlockController tells it to. Its
// own picture is still: whenever it moves, it hides and JellyEffector shows it.
class JellyBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;

    // Spreads to the cell. The callback always comes, also when the jelly is removed before it is done.
    void Attack(int index, std::function<void()> onSpread);
    int AttackingIndex() const { return _attackingIndex; }  // -1 before its first spread

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;
    void ShowNotSwappable(int source, int destination) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _sprite; }
    void Describe(Fields& field) override;

private:
    static constexpr float SCALE = 0.97f;
    // Seconds.
    static constexpr float DELAY_ATTACK = 0.2f, SPREADING_TIME = 0.7f, DELAY_PUSH_SWALLOWED = 0.5f;
    static constexpr float DELAY_GETTING_ATTACK = 0.4f, REFUSAL_TIME = 0.45f;
    static constexpr float DELAY_ABOVE_BLOCK_SLIDING = 0.3f, DELAY_PUSH_BLOCK = 1;

    Routine Co_Attack(int target);
    Routine Co_StartToAttack(int target);
    void WaitAndActive(int direction);  // a new one, while its effect brings it
    Routine Co_WaitAndActive(int direction);
    std::function<void()> TakeSpreadCallbacks();

    Routine Co_GetAttacked();
    Routine Co_DisplayNonSwappableAnimation();
    static void PlayRemoveSound();

    Ref<SpriteRenderer> _sprite;
    int _attackingIndex = -1;
    std::vector<std::function<void()>> _onSpread;
    RoutineHandle _appearance, _refusal;
};
