#pragma once

#include <string>

#include "puzzle/blocks/Block.h"

class TrailRenderer;

// Left behind by a match with a square of two by two. It takes off, flies over the board and hits one target.
class CrossBlock : public Block {
public:
    void Init(int index, int type) override;
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

    void ClearTrail();
    static const std::string& GetLabel(int animationType);  // the animator's state

    void Describe(Fields& field) override;

    static constexpr const char* CROSS_BLOCK_STATENAME_PREFIX = "FX1_blockcross1_";

protected:
    bool _isCasted = false;  // it has wound up
    bool _isMoving = false;  // it flies

private:
    Ref<TrailRenderer> _trailRenderer;
};
