#pragma once

#include <string>

#include "engine/Math.h"

struct Tile;

// One cell of the walk grid.
struct GridNode {
    GridNode(bool walkable, Vector3 worldIsoPosition, int gridX, int gridY, int movementPenalty)
        : walkable(walkable),
          gridX(gridX),
          gridY(gridY),
          movementPenalty(movementPenalty),
          worldIsoPosition(worldIsoPosition) {}

    bool walkable;
    bool isOpenArea = false;  // in an opened area, or in none
    int gridX, gridY;
    int movementPenalty;     // what entering it costs beyond the step itself
    int blockingWeight = 0;  // the number of objects that stand on it

    // Written by each search for a path.
    bool isSettled = false;  // the best way here is known
    int gCost = 0;           // from the start
    int hCost = 0;           // estimated, to the goal
    int HeapIndex = 0;
    GridNode* parent = nullptr;

    Vector3 worldIsoPosition;
    const Tile* tile = nullptr;  // belongs to the MapData
    std::string tileId;

    int fCost() const { return gCost + hCost; }

    // Positive when this node is to be searched first, 0 when they are alike.
    int CompareTo(const GridNode& other) const {
        return fCost() != other.fCost() ? other.fCost() - fCost() : other.hCost - hCost;
    }
};
