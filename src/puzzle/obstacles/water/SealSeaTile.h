#pragma once

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/water/IStaticWayDrawable.h"

class AnimationObject;
class SpriteRenderer;
class StaticWayTile;

// A cell of the sea, as a child of its board tile. On the shoreline it shows nothing: that tile has the sand.
class SealSeaTile : public QORBehaviour, public IStaticWayDrawable {
public:
    void Draw(const WayShapePainter::StaticWayShapeResult& shape) override;
    void DrawShoreline();
    void Clear(bool isRestart = false);

    void Describe(Fields& field) override;

private:
    Ref<StaticWayTile> _staticWayTile;  // the bed, and the banks in its corners
    Ref<SpriteRenderer> _seaSprite;
    Ref<AnimationObject> _animator;  // the waves
};
