/*
 * Chooses a cell's shape from the adjacent cells with the same floor type, which it asks of the
 * board layer, so types must be set before drawing.
 */
#include "puzzle/obstacles/water/StaticWayPainter.h"

#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/water/IStaticWayDrawable.h"

void StaticWayPainter::DrawStaticWay(const std::vector<Ref<IStaticWayDrawable>>& tiles, int cell, int type,
                                     bool redrawsNeighbours) {
    std::vector<int> neighbours = IndexUtil::GetAdjacentIndice(cell);
    std::erase_if(neighbours, [type](int other) { return LayerManager::it().BoardLayer()->GetTypeAt(other) != type; });
    if (size_t(cell) < tiles.size() && tiles[size_t(cell)])
        tiles[size_t(cell)]->Draw(WayShapePainter::DrawStaticWay(cell, neighbours, type));
    if (!redrawsNeighbours) return;
    // Passing false ends the redraw after one ring; otherwise two neighbours would redraw each
    // other forever.
    for (const int neighbour : neighbours) DrawStaticWay(tiles, neighbour, type, false);
}
