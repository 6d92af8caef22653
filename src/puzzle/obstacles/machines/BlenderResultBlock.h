#pragma once

#include "puzzle/blocks/Block.h"

// A cup of juice. It pops out of its blender and flies to the goal panel; it never stands in a cell.
class BlenderResultBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }

    void UpdateMission(int blenderType);  // starts its way
    void FlyToMissionUI() override;

    void Describe(Fields& field) override;

private:
    static constexpr int CUP_SPRITE_DELTA = 10;  // from the type of a blender to the picture of its cup
    static constexpr int SCATTER = 40, RISE = 80;

    Routine Co_UpdateMission(int blenderType);

    Ref<SpriteRenderer> _renderer, _rendererFx;
};
