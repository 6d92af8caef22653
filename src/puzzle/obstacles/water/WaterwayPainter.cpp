/*
 * Lays a water tile over the floor of the waterway cells when a stage begins, and later fills or
 * drains those whose waterway depends on rain. Init collects the tiles, DrawWaterway picks from
 * them and reads the weather at the moment of the call, and Clear hands them back to the factory.
 * One countdown, shared by the changing tiles, joins the ends of their effects into a single
 * answer to the caller.
 */
#include "puzzle/obstacles/water/WaterwayPainter.h"

#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/obstacles/water/WaterCountdown.h"
#include "puzzle/obstacles/water/tiles/WaterWayTile.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"

void WaterwayPainter::Init(const std::vector<Ref<BoardTile>>& boardTiles) {
    const StageData& stage = StageDataManager::it().stageData;
    // Only a stage that has rain, but not on its first turn, starts its rain-dependent waterways
    // empty. Without a single rainy turn they are drawn full.
    const bool beginsDry = stage.weatherData.HasRainyTurn() && !stage.weatherData.IsRainingFromFirst();
    for (const WaterwayData& waterway : stage.WaterwayDataList())
        for (size_t i = 0; i < waterway.way.size(); ++i) {
            const int cell = waterway.way[i];
            const Ref<BoardTile>& floor = boardTiles[size_t(cell)];
            const Ref<WaterWayTile> tile =
                floor ? InGameObjectPoolManager::it().BoardTileFactory().GetWaterWayTile(*floor->transform) : nullptr;
            if (!tile) continue;
            tile->Init(cell, WayShapePainter::DrawFlowingWay(int(i), waterway.way, floor->Type(), waterway.isCircular),
                       !(beginsDry && waterway.isDependentOnRain));
            _waterWayTiles.push_back(tile);
            // The water tile draws the bed as well, so the floor gives up its own picture.
            floor->Renderer()->sprite = nullptr;
        }
}

void WaterwayPainter::Clear() {
    for (const Ref<WaterWayTile>& tile : std::exchange(_waterWayTiles, {}))
        InGameObjectPoolManager::it().BoardTileFactory().PushWaterWayTile(tile);
}

void WaterwayPainter::DrawWaterway(Callback onDrawn) {
    const StageData& stage = StageDataManager::it().stageData;
    std::vector<Ref<WaterWayTile>> changing = _waterWayTiles;
    std::erase_if(changing, [&](const auto& tile) { return !stage.GetWaterwayData(tile->Index())->isDependentOnRain; });
    // The caller waits for this answer, so it comes even when no tile has to change.
    if (changing.empty()) return onDrawn();

    const Ref<BoardLayer>& board = LayerManager::it().BoardLayer();
    const Callback countDown = WaterCountdown(changing.size(), std::move(onDrawn));
    for (const Ref<WaterWayTile>& tile : changing) {
        const int cell = tile->Index();
        if (stage.weatherData.IsRainingNow()) {
            // When water comes, the floating things follow only after the tile has opened, and the
            // count goes down through them; when it leaves, they go first.
            tile->DisplayCreateFlowingWayEffect(
                [board, cell, countDown] { board->SetFloatingObjectWet(cell, countDown); });
        } else {
            board->SetFloatingObjectDry(cell);
            tile->DisplayFlowingWayEndEffect(countDown);
        }
    }
    SoundManager::Instance().PlaySFX("Block_Gully_Fill");
}
