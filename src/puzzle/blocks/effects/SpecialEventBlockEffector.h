#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class Block;
class BlockParticleAdvanced;
class Transform;

// The sparkle of the striped blocks of an event, and their burst. Types are EBlockType.
class SpecialEventBlockEffector : public Object {
public:
    void Init(Ref<Transform> container);  // where those wait that aren't in use
    void Clear();                         // destroys as much of the pool as the kind of stage end asks for

    Ref<BlockParticleAdvanced> DisplayIdleAt(Block& specialBlock, int type);
    void PushIdleEffect(Ref<BlockParticleAdvanced> particle);
    void DisplayExplosionAt(int index, int type);

    static constexpr int PRELOAD_COUNT = 3;
    static constexpr const char* PREFAB_PATH_TACO_V_IDLE =
        "Prefabs/Effects/InGame/Blocks/FX1_blockstripe2/VSpecialBlock_fx";
    static constexpr const char* PREFAB_PATH_TACO_H_IDLE =
        "Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialBlock_fx";
    static constexpr const char* PREFAB_PATH_TACO_EXPLOSION =
        "Prefabs/Effects/InGame/Blocks/FX1_blockstripe1/HSpecialBlock_fx2";

private:
    using Pool = std::vector<Ref<BlockParticleAdvanced>>;  // a stack

    Pool& IdlePool(int type);
    Ref<BlockParticleAdvanced> Take(Pool& pool, int type, const char* path);
    void Refill(Pool& pool, int type, const char* path);
    void Park(BlockParticleAdvanced& particle);

    Ref<Transform> _container;
    Pool _idleV, _idleH, _explosions;
    bool _isPooling = false;  // false once the pools were destroyed
};
