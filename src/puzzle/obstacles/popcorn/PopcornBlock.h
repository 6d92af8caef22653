#pragma once

#include <functional>

#include "puzzle/blocks/Block.h"

class BlockParticle;

// A piece of popcorn. It jumps out of a machine, then falls like any block, and a match beside it collects it.
class PopcornBlock : public Block {
public:
    using OnPopcornCreated = std::function<void(Ref<PopcornBlock> popcorn)>;

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void MovePopcorn(int target, OnPopcornCreated onLanded);
    void StopToMove();
    void UpdateBlock();  // takes the place of the block on which it has landed

    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

    void Describe(Fields& field) override;

private:
    static constexpr float FLYING_TIME = 0.6f, TRAIL_REMAIN_TIME = 0.6f;
    static constexpr float DELAY_FOR_EXPLOSION = 1.4f;  // seconds from the removal to the pool

    Routine Co_OnMoved(int target, OnPopcornCreated onLanded);
    void DisplayParticleEffect(int animationType);

    Ref<BlockParticle> _particleHit, _particleTrail;
    bool _isAnimatingExplosion = false;
};
