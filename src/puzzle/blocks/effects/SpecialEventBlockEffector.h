#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"

class Block;

// The sparkle of the striped blocks of an event, and their burst. Types are EBlockType.
class SpecialEventBlockEffector : public Object {
public:
    void Init(Transform& container);  // where those wait that aren't in use
    void Clear();

    Ref<BlockParticleAdvanced> DisplayIdleAt(Block& specialBlock, int type);
    void PushIdleEffect(Ref<BlockParticleAdvanced> particle);
    void DisplayExplosionAt(int index, int type);

private:
    static constexpr size_t PRELOAD_COUNT = 3;

    StagePool<BlockParticleAdvanced>& IdlePool(int type);

    StagePool<BlockParticleAdvanced> _idleV{"Prefabs/Effects/InGame/Blocks/FX1_blockstripe2/VSpecialBlock_fx"};
    StagePool<BlockParticleAdvanced> _idleH{"Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialBlock_fx"};
    StagePool<BlockParticleAdvanced> _explosions{"Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialBlock_fx2"};
};
