#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "core/QORBehaviour.h"
#include "puzzle/board/tiles/BoardTileController.h"

class BoardEffector;
class BoardTile;
class FloatingObject;
class FloatingObjectController;
class GullyPainter;
class IStaticWayDrawable;
class PaintTileController;
class SealSeaController;
class StaticWayPainter;
class WaterwayPainter;
struct BlockRemovalInfo;

// The floor of the board: a type for each cell (EBoardTileType), and a tile object where the floor has a picture.
// Whoever moves, matches or removes a block asks here whether one may stand on a cell, and tells it what was hit.
class BoardLayer : public QORBehaviour {
public:
    BoardLayer();
    ~BoardLayer() override;

    void PreInit();  // the floors, before the other layers ask for them
    void Init();     // their tiles
    void Clear();

    // What lies there. Cells off the board are NOT_EXIST, and so is everything before and after a stage.
    int GetTypeAt(int cell) const { return _tileController ? _tileController->GetTypeAt(cell) : 0; }
    void SetTypeAt(int cell, int type) {
        if (_tileController) _tileController->SetTypeAt(cell, type);
    }
    bool HasTile(int type) const { return _tileController && _tileController->HasTile(type); }
    bool HasIceTile() const { return _tileController && _tileController->HasIceTile(); }
    bool IsBlockPlaceablePosition(int cell) const {  // a block may stand there now
        return _tileController && _tileController->IsBlockPlaceablePosition(cell);
    }

    // Hits.
    void RemoveTiles(const BlockRemovalInfo& info);  // those that a removal reaches
    void RemoveTile(int cell) {
        if (_tileController) _tileController->RemoveTile(cell);
    }
    void RemoveAt(int cell);  // whatever stands above it

    // Tile objects.
    Ref<BoardTile> GetBoardTileAt(int cell) const;
    void AddBoardTileAt(int cell);  // one without a picture, where there is none
    void AddBoardTileAt(int cell, int type);
    void SetBoardTileAt(Ref<BoardTile> tile, int cell);  // in place of the one that is there

    // What floats on the water.
    void MoveFloatingObject(int from, int to, float seconds);
    void SinkRise(int sinkingCell, int risingCell, float seconds);
    void SetFloatingObjectDry(int cell);
    void SetFloatingObjectWet(int cell, std::function<void()> onWet);
    bool IsEmptyFloatingObjectAt(int cell) const;
    Ref<FloatingObject> GetFloatingObjectAt(int cell) const;

    // Paint, sea and gullies. Their controllers are there on stages that need them.
    void DrawStaticWay(const std::vector<Ref<IStaticWayDrawable>>& tiles, int cell, int type, bool redrawsNeighbours);
    bool HasPaintAt(int cell) const;
    bool HasPaintAt(const std::vector<int>& cells) const;
    ::WaterwayPainter* WaterwayPainter() const { return _waterwayPainter.get(); }
    ::GullyPainter* GullyPainter() const { return _gullyPainter.get(); }
    ::SealSeaController* SealSeaController() const { return _sealSeaController.get(); }
    PaintTileController* PaintController() const { return _paintTileController.get(); }
    FloatingObjectController* FloatingController() const { return _floatingObjectController.get(); }

    const Ref<BoardEffector>& Effector() const { return _effector; }
    const Ref<Transform>& FloatingObjectContainer() const { return _floatingObjectContainer; }

    void Describe(Fields& field) override;

private:
    void InitBoards();
    void InitControllers();
    bool HasTramTunnelAt(int cell) const;

    Ref<BoardEffector> _effector;
    Ref<Transform> _tileContainer, _floatingObjectContainer;
    std::vector<Ref<BoardTile>> _boardTiles;             // by cell; none where the floor has no picture
    std::optional<BoardTileController> _tileController;  // while a stage is played
    std::unique_ptr<FloatingObjectController> _floatingObjectController;
    std::unique_ptr<::WaterwayPainter> _waterwayPainter;
    std::unique_ptr<::GullyPainter> _gullyPainter;
    std::unique_ptr<StaticWayPainter> _staticWayPainter;
    std::unique_ptr<::SealSeaController> _sealSeaController;
    std::unique_ptr<PaintTileController> _paintTileController;
};
