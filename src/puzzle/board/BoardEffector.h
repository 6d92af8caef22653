#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class IceEffector;

// Shows what happens to the floor of the board: hits, the borders of blasts, breaking ice, the sea, bread.
class BoardEffector : public QORBehaviour {
public:
    BoardEffector();
    ~BoardEffector() override;

    void Preload();  // what the stage at hand will need
    void Clear();

    // A cell in a blast lights up, on the floor or below another parent.
    void DisplayTileExplosionEffect(int cell, Transform* parent = nullptr);

    // The border around cells, around one, and a single side of one. Look 0 is the usual one.
    void DisplayTileEdgeEffect(const std::vector<int>& cells, int look);
    void DisplayTileEdgeEffect(int cell, int look);
    void DisplayTileEdgeEffect(int look, Vector2 place, bool isUpright);

    // Ice. The levels are EBoardTileType; a shine runs over it now and then.
    void DisplayIceExplosion(int cell, int oldType, int newType);
    void DisplayIceIdleEffect();

    void DisplaySeaWaterEffect(int cell);
    void DisplaySeaShorlineEffect(int cell);
    void DisplayBreadTileSmokeEffect(int cell);
    void DisplayBreadTileExplosionEffect(int cell);

    void Describe(Fields& field) override;

    static constexpr float TIME_FOR_IDLE = 10;  // seconds from shine to shine

private:
    Routine Co_DisplayIceIdle();

    Ref<Transform> _container;
    std::unique_ptr<IceEffector> _iceEffector;  // on a stage with ice
};
