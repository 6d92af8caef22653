#pragma once

class EdgeTile;

// The shapes that a quarter of an edge tile can take. Quarters are named by their diagonal direction: 7 upper left,
// 1 upper right, 5 lower left, 3 lower right. Some backgrounds have lines between their tiles, and so pictures of their
// own where others mirror one.

namespace InCurvePainter {
void Draw(EdgeTile& tile, int quarter);  // the board bends around it
}

namespace OutCurvePainter {
void DrawTopBottom(EdgeTile& tile, int quarter);  // the board ends beside it, above or below
void DrawSide(EdgeTile& tile, int quarter);       // the board ends to its side
void DrawEdge(EdgeTile& tile, int quarter);       // the board touches its corner
}  // namespace OutCurvePainter

namespace MidTilePainter {
void Draw(EdgeTile& tile, int quarter, bool alongRow);  // a straight stretch of the board, above or below it,
                                                        // or else to its side
}

namespace FullTilePainter {
void DrawFull(EdgeTile& tile, int quarter);  // no board near
void DrawFullOneTile(EdgeTile& tile);        // a hole of a single cell
}  // namespace FullTilePainter
