#pragma once

#include <string>

#include "puzzle/blocks/Block.h"

class BlockParticleAdvanced;

// What a match of four and more leaves behind, and other blocks that blast: stripes, bomb, rainbow and their like.
// Which cells go with it is decided elsewhere (BlockRemovalInfoMaker.h); here is how it lives and how it goes.
class SpecialBlock : public Block {
public:
    void Init(int index, int type) override;
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

    void DisplayOnlyRemovalAnimation();                            // the blast itself is removed separately
    virtual const std::string& GetLabel(int animationType) const;  // the animator's state
    float GetExplosionAnimationTime() const;                       // seconds

protected:
    bool _isExplosing = false;  // takes no more removals and animations

private:
    void ReadyForRemoval();
    bool IsAnimatingCreationAni() const;

    Ref<BlockParticleAdvanced> _specialEventBlockParticle;  // sparkles on the stripes of an event
};
