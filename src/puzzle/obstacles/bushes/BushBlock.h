#pragma once

#include "puzzle/blocks/Block.h"

class BlockParticle;

// A bush of one to five levels. It stays in its cell and loses a level with each hit. A bunny that hides under it comes
// out at the last level, and is caught when the bush goes.
class BushBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    void Animate(int animationType) override;
    Ref<SpriteRenderer> GetMainRenderer() const override { return _mainRenderer; }

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_TO_POOL = 1;
    static constexpr float REMOVAL_DEPTH = -10;  // in front of the blocks that take its cell
    static constexpr const char* SOUND = "Block_Grass_Remove";

    Routine Co_GetAttacked();
    void DisplayParticleEffect(int animationType);

    Ref<SpriteRenderer> _mainRenderer;
    Ref<SpriteRenderer> _subRenderer;  // the next level, while the old one falls off
    Ref<BlockParticle> _particle;      // when it appears or shakes
    Ref<BlockParticle> _particleBush;  // the leaves of a hit
    bool _isAnimatingExplosion = false;
};
