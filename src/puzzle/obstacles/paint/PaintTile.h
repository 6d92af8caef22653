#pragma once

#include "puzzle/board/BoardTile.h"
#include "puzzle/obstacles/water/IStaticWayDrawable.h"

class Animator;
class ParticleSystem;

// Paint on a cell. Its shape joins the paint beside it, and a new piece of the rim flows out towards its closed side.
class PaintTile : public BoardTile, public IStaticWayDrawable {
public:
    void InitData(int cell, int type) override;
    void Clear() override;

    using BoardTile::Draw;
    void Draw(const WayShapePainter::StaticWayShapeResult& shape) override;

    void Describe(Fields& field) override;

private:
    Ref<Animator> _animator;
    Ref<ParticleSystem> _particle;
    bool _isDrawn = false;  // it has flowed out
};
