#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "puzzle/board/WayShapePainter.h"

class DynamicWayTile;
class SpriteRenderer;

// One cell of a waterway: its bed, the water in it, and an arrow towards the next cell.
class WaterWayTile : public QORBehaviour {
public:
    void Init(int cell, const WayShapePainter::WayShapeResult& shape, bool drawWater);
    void Clear();
    int Index() const { return _index; }

    void DisplayCreateFlowingWayEffect(std::function<void()> onOpened);  // then it idles
    void DisplayIdleFlowingWayEffect();
    void DisplayFlowingWayEndEffect(std::function<void()> onClosed);

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _waterSprite, _arrow;
    Ref<DynamicWayTile> _dynamicWayTile;
    int _index = -1, _type = -1;
};
