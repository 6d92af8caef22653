#pragma once

#include <string>

#include "puzzle/blocks/Block.h"

// A block of one of the seven colours.
class NormalBlock : public Block {
public:
    void Init(int index, int type) override;
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    void RemoveAfterMove(Vector3 destination) override;
    void Animate(int animationType) override;

    void DrawBlock(int type);
    static const std::string& GetLabel(int animationType);  // the animator's state
    static bool DoubleBombEnergyCreatable(const BlockRemovalInfo* source);

    void Describe(Fields& field) override;

    static constexpr const char* ANIMATION_STATENAME_PREFIX = "FX1_block1_";

private:
    static constexpr float SECONDS_TO_POOL = 0.4f;  // its explosion is over by then

    Routine Co_RemoveAfterMove(Vector3 destination);
    void DisplayEventBlockEnergy();

    Ref<SpriteRenderer> _additiveRenderer;
    Ref<SpriteRenderer> _sliceRenderer1, _sliceRenderer1Fx;  // the upper half of a sliced block
    Ref<SpriteRenderer> _sliceRenderer2, _sliceRenderer2Fx;  // the lower half
    bool _isExplosing = false;                               // takes no more removals and animations
};
