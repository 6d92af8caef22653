#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/MaxBlockController.h"

class Block;
class BlockPlant;

// The places where new blocks come in: on cells that hold no block themselves, or outside the board (IndexUtil.h).
// A cradle is a cell that they feed.
class BlockPlantManager {
public:
    static constexpr int PLANT_INDEX_DELTA = IndexUtil::PLANT_INDEX_DELTA;

    static BlockPlantManager& it();
    BlockPlantManager();
    ~BlockPlantManager();

    void Init();  // for the stage at hand, before its gravity
    void Clear();

    // Places.
    static bool IsExternalPlantIndex(int index) { return index >= PLANT_INDEX_DELTA; }
    static bool IsInternalPlantIndex(int index) { return IndexUtil::IsCell(index); }
    static int GetExternalPlantSide(int index) { return IsExternalPlantIndex(index) ? index / PLANT_INDEX_DELTA : -1; }
    static int GetExternalDefaultGravity(int index);
    static Vector3 GetPlantLocalPosition(int index);

    // Plants.
    bool HasOnlyInternalPlants() const { return _hasOnlyInternalPlants; }
    bool HasBlockPlantAt(int index) const;
    const std::vector<BlockPlant>& GetBlockPlantsAt(int index) const;
    bool IsBlockPlantPosition(int index) const;  // any place outside counts, also without a plant
    int GetGravityDirectionAt(int index) const;  // of the first plant there; -1 without one

    // What they feed.
    int GetPlantIndexByGravity(int cradle) const;  // the place above it, as its gravity sees it; or -1
    bool IsCradleIndex(int cell) const;            // can change from frame to frame
    bool IsNextPositionOfPlant(int plantIndex, int cell) const;
    bool CanSlideTo(int from, int to) const;

    // A new block at a plant. It enters the board by sliding.
    Ref<Block> CreateNewBlock(int plantIndex, int destination);
    Ref<Block> CreateNewBlockAtPlant(int plantIndex, int type);

private:
    int GetNewBlockTypeAtPlant(int plantIndex, int destination);

    std::vector<std::vector<BlockPlant>> _plants;  // by side and cell; the first side is the board itself
    MaxBlockController _maxBlockController;
    bool _hasOnlyInternalPlants = false;
};
