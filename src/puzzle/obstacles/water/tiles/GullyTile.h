/*
 * Keeps the cell, the shape and the still water of a gully tile, and leaves bed, corners and
 * animations to a StaticWayTile.
 */
#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "puzzle/board/WayShapePainter.h"

class SpriteRenderer;
class StaticWayTile;

// One cell of a gully: its bed, and the water in it.
class GullyTile : public QORBehaviour {
public:
    void Init(int cell, const WayShapePainter::StaticWayShapeResult& shape, bool drawWater);
    void Clear(bool isRestart = false);
    int Index() const { return _index; }

    void DisplayWaterOpenEffect(std::function<void()> onOpened);
    void DisplayIdleEffect();
    void DisplayWaterEndEffect(std::function<void()> onClosed);

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _waterSprite;
    Ref<StaticWayTile> _staticWayTile;
    int _index = -1;
    // Kept from Init, because the effects need the type again, and idling the corners too.
    WayShapePainter::StaticWayShapeResult _shapeInfo;
};
