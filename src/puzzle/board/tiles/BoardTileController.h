#pragma once

#include <cstddef>
#include <vector>

struct BlockRemovalInfo;

// The floor of each cell while a stage is played (EBoardTileType): whether a block may stand there, and which floors a
// removal hits.
class BoardTileController {
public:
    void Init();  // from the stage; rain has filled its gullies by then
    void Clear();

    int GetTypeAt(int cell) const {  // NOT_EXIST off the board
        return size_t(cell) < _boardTileTypes.size() ? _boardTileTypes[size_t(cell)] : 0;
    }
    void SetTypeAt(int cell, int type);
    bool HasTile(int type) const;
    bool HasIceTile() const;

    // Asked for many cells in every frame, so the answer lies ready where nothing floats.
    bool IsBlockPlaceablePosition(int cell) const {
        return size_t(cell) < _holds.size() && (_holds[size_t(cell)] == EHolds::YES ||
                                                (_holds[size_t(cell)] == EHolds::WHAT_FLOATS && IsCarried(cell)));
    }
    int GetBlockPlaceableTileCount() const;  // at the start of the stage

    void RemoveTiles(const BlockRemovalInfo& info);  // those of a blast go one by one
    void RemoveTile(int cell);                       // unless its block or an obstacle protects it

private:
    enum class EHolds : char { NO, YES, WHAT_FLOATS };  // whether a floor of this type holds blocks
    static EHolds HoldsOf(int type);
    bool IsCarried(int cell) const;
    void CheckShoreline(const BlockRemovalInfo& info) const;

    std::vector<int> _boardTileTypes;
    std::vector<EHolds> _holds;
};
