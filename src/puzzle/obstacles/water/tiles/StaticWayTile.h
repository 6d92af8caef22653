#pragma once

#include <array>
#include <functional>
#include <string_view>

#include "core/QORBehaviour.h"
#include "puzzle/board/WayShapePainter.h"

class AnimationObject;
class SpriteRenderer;
class WaterEdge;

// The bed of one cell of a gully or of the sea, with the banks in its inner corners. Types are EBoardTileType, with
// the shape added. The corners don't turn with the bed.
class StaticWayTile : public QORBehaviour {
public:
    using Shape = WayShapePainter::StaticWayShapeResult;

    void Rotate(float degrees);
    void Draw(int type, const Shape& corners, bool drawWater);
    void Clear(bool isRestart);

    void DisplayWaterOpenEffect(int type, std::function<void()> onOpened);
    void DisplayWaterIdleEffect(const Shape& shape);
    void DisplayWaterEndEffect(int type, std::function<void()> onClosed);

    void Describe(Fields& field) override;

private:
    static constexpr float EDGE_POS = 27;             // units from the middle, along both axes
    static constexpr float TIME_TO_CLOSE_WAY = 1.2f;  // seconds
    static constexpr const char* PREFAB_EDGE_POINT_PATH = "Prefabs/Effects/InGame/FX1_waterway1/FX1_edgepoint1";
    static constexpr size_t CORNERS = 4;  // clockwise from the upper right

    void SetEdge(bool isActive, size_t corner, std::string_view spriteName);
    void CreateEdgeTile(size_t corner, std::string_view spriteName);
    void DisplayWaterWayEffect(int type, const char* motion, std::function<void()> onComplete = {});

    Ref<SpriteRenderer> _mainSprite;
    std::array<Ref<SpriteRenderer>, CORNERS> _edgeSprites;
    Ref<AnimationObject> _effect;
    int _type = -1;
    std::array<Ref<WaterEdge>, CORNERS> _waterEdges;  // over the edge sprites, made when they are needed
};
