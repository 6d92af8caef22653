#pragma once

#include "engine/Math.h"

// Where cells lie: positions of cells on the stage, and tiles on the world map.
namespace Coordinate {

int ToIdxNumber(int column, int row);
int ToIdxNumber(float column, float row);
Vector2 To2DIndex(int index);  // row, column

Vector2 ToBlockPosition(int index);  // the cell's centre; (-1, -1) for no cell
Vector3 ToBlockPosition(int index, bool hasDepth, float stepPerRow = -0.01f, float stepPerColumn = -0.001f);
float GetZPosAt(int index, float stepPerRow = -0.01f, float stepPerColumn = -0.001f);
Vector2 ToBlockPositionIncludingPlant(int index);  // also of the places outside the board
Vector2 GetPositionBetween(int lhs, int rhs);

int ToIndex(Vector2 point);                // the cell under a point of the stage, or -1
bool VaildationCoordinate(Vector2 point);  // on a board of the usual size
int AssumeMovingDirection(Vector2 previous, Vector2 current, int previousIndex);  // the next cell of a motion
int GetCenterIndex();

Vector3 GetTilePosition(Vector2 tile);
float GetTileZPosition(int x, int y);
Vector2 IsoCoordToIsoTileIndex(float x, float z, float snap);
Vector3 IsoTileIndexToIsoCoord(int x, int z, int sizeX, int sizeZ, float snap);
Vector2 ConvertToTopBasedIndex(Vector2 tile);

}  // namespace Coordinate
