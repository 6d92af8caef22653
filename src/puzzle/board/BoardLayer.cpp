/*
 * Keeps one entry for each cell in _boardTiles, null where the cell needs no picture, and passes
 * hits, floating objects and paint on to their controllers. PreInit readies the floating objects
 * and the tile controller; Init then stocks the effects, builds the tiles and makes the
 * controllers that the stage needs. The type of a cell is kept apart from its tile object, so code
 * that changes a tile has to keep both in step. Clear takes it all down and returns the tiles to
 * their pool.
 */
#include "puzzle/board/BoardLayer.h"

#include <utility>

#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "puzzle/obstacles/water/FloatingObject.h"
#include "puzzle/obstacles/water/FloatingObjectController.h"
#include "puzzle/obstacles/water/GullyPainter.h"
#include "puzzle/obstacles/water/SealSeaController.h"
#include "puzzle/obstacles/water/StaticWayPainter.h"
#include "puzzle/obstacles/water/WaterwayPainter.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(BoardLayer);

BoardLayer::BoardLayer() = default;
BoardLayer::~BoardLayer() = default;

void BoardLayer::Describe(Fields& field) { FIELDS(field, _effector, _tileContainer, _floatingObjectContainer); }

// The start and the end of a stage

void BoardLayer::PreInit() {
    // The controller of floating objects outlives a stage and is only cleared, while the tile
    // controller is made anew here and destroyed in Clear.
    if (!_floatingObjectController) _floatingObjectController = std::make_unique<FloatingObjectController>();
    _floatingObjectController->Init();
    _tileController.emplace().Init();
}

void BoardLayer::Init() {
    if (_effector) _effector->Preload();
    InGameObjectPoolManager::it().InitBoardTiles();
    InitBoards();
    // The painters are given _boardTiles, so the tiles have to be there first.
    InitControllers();
}

void BoardLayer::InitBoards() {
    BoardTileFactory& factory = InGameObjectPoolManager::it().BoardTileFactory();
    _boardTiles.clear();
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        // Only the picture becomes a rail crossing; the type stored for the cell stays NOT_EXIST.
        const int type = HasTramTunnelAt(cell) ? int(EBoardTileType::TRAM_RAIL_CROSS) : GetTypeAt(cell);
        const bool hasPicture = type != EBoardTileType::NOT_EXIST && type != EBoardTileType::NORMAL;
        // Cells without a picture get a null entry instead of none, so that the index in the list
        // stays the number of the cell.
        _boardTiles.push_back(hasPicture ? factory.GetBoardTileAt(cell, *_tileContainer, type) : nullptr);
    }
}

// A hole in the board through which rails lead shows the tunnel below.
bool BoardLayer::HasTramTunnelAt(int cell) const {
    if (GetTypeAt(cell) != EBoardTileType::NOT_EXIST) return false;
    if (!StageDataManager::it().stageData.HasBlockByType(EBlockType::TRAM)) return false;
    // A rail counts only if it runs towards the hole: TRAM_RAIL_H on the left or right,
    // TRAM_RAIL_V above or below. A TRAM_RAIL_V on the left passes by and opens no tunnel.
    const auto hasRail = [&](int direction, int rail) {
        return GetTypeAt(IndexUtil::GetIndexByDirection(cell, direction)) == rail;
    };
    return hasRail(EDirection::LEFT, EBoardTileType::TRAM_RAIL_H) ||
           hasRail(EDirection::RIGHT, EBoardTileType::TRAM_RAIL_H) ||
           hasRail(EDirection::TOP, EBoardTileType::TRAM_RAIL_V) ||
           hasRail(EDirection::BOTTOM, EBoardTileType::TRAM_RAIL_V);
}

// What the stage doesn't need stays null, and the methods that use these controllers test for
// that.
void BoardLayer::InitControllers() {
    const StageData& stage = StageDataManager::it().stageData;
    if (stage.HasWaterway()) {
        _waterwayPainter = std::make_unique<::WaterwayPainter>();
        _waterwayPainter->Init(_boardTiles);
    }
    if (stage.HasStaticWay()) {
        _gullyPainter = std::make_unique<::GullyPainter>();
        _gullyPainter->Init(_boardTiles);
    }
    if (HasTile(EBoardTileType::SEAL_SEA_START)) {
        _sealSeaController = std::make_unique<::SealSeaController>();
        _sealSeaController->Init();
    }
    if (MissionManager::it().IsMissionTile(EBoardTileType::PAINT)) {
        if (!_paintTileController) _paintTileController = std::make_unique<PaintTileController>();
        _paintTileController->Init();
    }
}

void BoardLayer::Clear() {
    // Clears a controller while it still exists, then frees it; one that was never made is passed
    // over.
    const auto drop = [](auto& controller) {
        if (controller) controller->Clear();
        controller.reset();
    };
    drop(_waterwayPainter);
    drop(_gullyPainter);
    drop(_sealSeaController);
    drop(_paintTileController);
    if (_effector) _effector->Clear();
    // The member is emptied before the tiles go back, so a look-up meanwhile finds none that is
    // already in the pool. The painters that were given these tiles are gone by now.
    for (const Ref<BoardTile>& tile : std::exchange(_boardTiles, {}))
        if (tile) InGameObjectPoolManager::it().PushBoardTile(tile);
    _tileController.reset();
    if (_floatingObjectController) _floatingObjectController->Clear();
}

// Hits

void BoardLayer::RemoveTiles(const BlockRemovalInfo& info) {
    if (_tileController) _tileController->RemoveTiles(info);
}

// One hit on one cell. A tile that needs more hits stays and takes on the type that it has after
// this one; a tile that breaks at once leaves the cell, counts for its goal and then flies off or
// is removed. Cells without a tile and types that can't be removed are left alone.
void BoardLayer::RemoveAt(int cell) {
    const Ref<BoardTile> tile = GetBoardTileAt(cell);
    if (!tile || !EBoardTileTypeUtil::IsRemovable(tile->Type())) return;
    const int type = tile->Type();
    if (!EBoardTileTypeUtil::IsRemovalbleByOneAttack(type)) {
        tile->GetAttacked();
        // The type is read from the tile again, because the hit may have changed it and the local
        // one is from before.
        return SetTypeAt(cell, tile->Type());
    }

    // The cell is plain floor before anybody hears of it.
    _boardTiles[size_t(cell)] = nullptr;
    SetTypeAt(cell, EBoardTileType::NORMAL);
    const bool isGoal = MissionManager::it().IsMissionTile(type);
    // Goals number the tile types from TYPE_BOARD_TILE_DELTA on, while IsMissionTile takes the
    // bare type.
    const int goal = MissionData::TYPE_BOARD_TILE_DELTA + type;
    if (isGoal) MissionManager::it().UpdateMission(goal);
    const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI();
    // The tile flies only if it is a goal of a kind that flies and the panel has an item for it to
    // fly to. In all other cases it is removed on the spot.
    const bool flies =
        isGoal && EBoardTileTypeUtil::IsTileFlyingToMissionUI(type) && panel && panel->GetMissionUIItemCount(goal) > 0;
    if (flies) tile->FlyToMissionUI();
    else tile->Remove();
    // What lies beneath is told last, when the cell already counts as plain floor.
    LayerManager::it().HiddenObjectLayer()->Attack(cell);
    if (_sealSeaController) _sealSeaController->OnLandBared(cell);
}

// Tile objects

Ref<BoardTile> BoardLayer::GetBoardTileAt(int cell) const {
    // As size_t, a negative cell such as -1 becomes a huge number, so one comparison catches both
    // ends. It also gives null for any cell while the list is empty, before Init and after Clear.
    return size_t(cell) < _boardTiles.size() ? _boardTiles[size_t(cell)] : nullptr;
}

// Plain floor normally has no tile object; this makes one for a cell that needs it.
void BoardLayer::AddBoardTileAt(int cell) {
    if (!GetBoardTileAt(cell)) AddBoardTileAt(cell, EBoardTileType::NORMAL);
}

void BoardLayer::AddBoardTileAt(int cell, int type) {
    if (size_t(cell) >= _boardTiles.size()) return;
    // A cell that is taken keeps its tile; the call only leaves a note in the log.
    if (_boardTiles[size_t(cell)]) return Log::Info("BoardLayer::AddBoardTileAt() - another board tile is exist");
    _boardTiles[size_t(cell)] =
        InGameObjectPoolManager::it().BoardTileFactory().GetBoardTileAt(cell, *_tileContainer, type);
}

// Puts a given tile into a cell, or empties the cell with null. The tile that was there is neither
// returned to the pool nor removed, and the stored type of the cell doesn't change, so both are up
// to the caller.
void BoardLayer::SetBoardTileAt(Ref<BoardTile> tile, int cell) {
    if (size_t(cell) >= _boardTiles.size()) return;
    if (tile) {
        tile->transform->SetParent(_tileContainer.Get(), Transform::EKeep::LOCAL);
        tile->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    }
    _boardTiles[size_t(cell)] = tile;
}

// What floats on the water

void BoardLayer::MoveFloatingObject(int from, int to, float seconds) {
    if (_floatingObjectController) _floatingObjectController->MoveFloatingObject(from, to, seconds);
}

void BoardLayer::SinkRise(int sinkingCell, int risingCell, float seconds) {
    if (_floatingObjectController) _floatingObjectController->SinkRiseFloatingObject(sinkingCell, risingCell, seconds);
}

void BoardLayer::SetFloatingObjectDry(int cell) {
    if (_floatingObjectController) _floatingObjectController->SetDry(cell);
}

// Before PreInit there is no controller, and onWet is then dropped without a call.
void BoardLayer::SetFloatingObjectWet(int cell, std::function<void()> onWet) {
    if (_floatingObjectController) _floatingObjectController->SetWet(cell, std::move(onWet));
}

// Without a controller the answer is false, as it is for an object that isn't empty.
bool BoardLayer::IsEmptyFloatingObjectAt(int cell) const {
    return _floatingObjectController && _floatingObjectController->IsEmptyAt(cell);
}

Ref<FloatingObject> BoardLayer::GetFloatingObjectAt(int cell) const {
    return _floatingObjectController ? _floatingObjectController->GetFloatingObjectAt(cell) : nullptr;
}

// Paint

void BoardLayer::DrawStaticWay(const std::vector<Ref<IStaticWayDrawable>>& tiles, int cell, int type,
                               bool redrawsNeighbours) {
    // Made at the first drawing and kept when Clear runs, so later stages use the same painter.
    if (!_staticWayPainter) _staticWayPainter = std::make_unique<StaticWayPainter>();
    _staticWayPainter->DrawStaticWay(tiles, cell, type, redrawsNeighbours);
}

// The controller exists only where paint is a goal; on other stages no cell counts as painted.
bool BoardLayer::HasPaintAt(int cell) const { return _paintTileController && _paintTileController->HasPaintAt(cell); }

bool BoardLayer::HasPaintAt(const std::vector<int>& cells) const {
    return _paintTileController && _paintTileController->HasPaintAt(cells);
}
