#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class BoardEffector;
class PaintTileController;
struct BlockRemovalInfo;

// The floor of the board: a tile for each cell (EBoardTileType).
class BoardLayer : public QORBehaviour {
public:
    void PreInit();
    void Init() {}
    void Clear();

    int GetTypeAt(int cell) const;                           // NOT_EXIST off the board
    void SetTypeAt(int cell, int type);
    bool IsBlockPlaceablePosition(int cell) const {          // a block may stand there now
        return size_t(cell) < _isPlaceable.size() && _isPlaceable[size_t(cell)];
    }

    void RemoveTiles(const BlockRemovalInfo& /*info*/) {}    // those that a removal hits
    bool HasPaintAt(int /*cell*/) const { return false; }
    bool HasPaintAt(const std::vector<int>& /*cells*/) const { return false; }
    PaintTileController* PaintController() const { return nullptr; }
    Ref<BoardEffector> Effector() const { return nullptr; }

private:
    std::vector<int> _types;
    std::vector<char> _isPlaceable;
};
