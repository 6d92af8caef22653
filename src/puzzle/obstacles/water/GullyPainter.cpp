/*
 * Lays a gully tile over each gully cell that has a floor tile, and later switches the cells
 * between dry and wet. Init must come before FillGully, which looks its tiles up by cell.
 * FillGully gathers the cells that change with the weather and gives them one shared countdown, so
 * the caller hears once, after the last cell is done.
 */
#include "puzzle/obstacles/water/GullyPainter.h"

#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/obstacles/water/WaterCountdown.h"
#include "puzzle/obstacles/water/tiles/GullyTile.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"

void GullyPainter::Init(const std::vector<Ref<BoardTile>>& boardTiles) {
    const StageData& stage = StageDataManager::it().stageData;
    _gullyTiles.assign(boardTiles.size(), nullptr);
    for (const GullyData& gully : stage.GullyDataList())
        for (const int cell : gully.indice) {
            const Ref<BoardTile>& floor = boardTiles[size_t(cell)];
            const Ref<GullyTile> tile =
                floor ? InGameObjectPoolManager::it().BoardTileFactory().GetGullyTile(*floor->transform) : nullptr;
            // The entry stays null for a cell without floor, and FillGully leaves such cells out.
            if (!tile) continue;
            tile->Init(cell, WayShapePainter::DrawStaticWay(cell, gully.indice, floor->Type()),
                       gully.startWithWater || stage.weatherData.IsRainingFromFirst());
            _gullyTiles[size_t(cell)] = tile;
            // The gully tile is the picture now, so the floor's own is taken away.
            floor->Renderer()->sprite = nullptr;
        }
}

void GullyPainter::Clear() {
    for (const Ref<GullyTile>& tile : std::exchange(_gullyTiles, {}))
        InGameObjectPoolManager::it().BoardTileFactory().PushGullyTile(tile);
}

void GullyPainter::FillGully(Callback onFilled) {
    const StageData& stage = StageDataManager::it().stageData;
    std::vector<int> cells;
    for (const GullyData& gully : stage.GullyDataList())
        if (!gully.startWithWater) cells.insert(cells.end(), gully.indice.begin(), gully.indice.end());
    // This must precede the countdown: a cell without a tile would never report, and the last call
    // would not come.
    std::erase_if(cells, [this](int cell) { return !_gullyTiles[size_t(cell)]; });
    // Nothing would count down from zero cells, so the caller is answered here. It must pass a
    // function that can be called.
    if (cells.empty()) return onFilled();

    const Callback countDown = WaterCountdown(cells.size(), std::move(onFilled));
    for (const int cell : cells) UpdateGully(cell, stage.weatherData.IsRainingNow(), countDown);
    SoundManager::Instance().PlaySFX("Block_Gully_Fill");
}

void GullyPainter::UpdateGully(int cell, bool isRaining, const Callback& onUpdated) {
    const Ref<BoardLayer>& board = LayerManager::it().BoardLayer();
    const Ref<GullyTile>& tile = _gullyTiles[size_t(cell)];
    // The type changes before the effects start, so the board has the new floor while they still
    // play.
    board->SetTypeAt(cell, isRaining ? EBoardTileType::WATER_GULLY_START : EBoardTileType::GULLY_START);
    if (!isRaining) {
        // Drying does not wait for the leaf: only the end of the tile's effect is counted.
        board->SetFloatingObjectDry(cell);
        return tile->DisplayWaterEndEffect(onUpdated);
    }
    // Filling runs in a row: the water opens, the tile idles, then the leaf rises and the cell is
    // counted. The capture holds the tile itself, not its place in the list.
    tile->DisplayWaterOpenEffect([board, tile, onUpdated] {
        tile->DisplayIdleEffect();
        board->SetFloatingObjectWet(tile->Index(), onUpdated);
    });
}
