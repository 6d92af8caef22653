#include "puzzle/cycle/BlockBoardManager.h"

#include <algorithm>
#include <string>

#include "core/GameConfig.h"
#include "core/lists/RandomUtil.h"
#include "engine/Log.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/records/InGameSupporterManager.h"

static const StageData& Stage() { return StageDataManager::it().stageData; }
static bool CanHoldBlock(int cell) { return LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell); }

// Types for single cells

// Colours that a blender beside the cell waits for: it shall not get them for nothing.
static std::vector<int> GetAdjacentBlenderTargetTypes(int cell) {
    std::vector<int> types;
    for (const int neighbour : IndexUtil::GetAdjacentIndice(cell))
        if (const int type = Stage().GetBlockDataAt(neighbour); EBlockTypeUtil::IsBlenderBlock(type))
            types.push_back(EBlockTypeUtil::GetBlenderTargetType(type));
    return types;
}

static int GetBlockTypeByRandom(int cell) {
    const std::vector<int> excluded = GetAdjacentBlenderTargetTypes(cell);
    InGameSupporterManager& supporter = InGameSupporterManager::it();
    return supporter.SupportRequired() ? supporter.GetBlockType(excluded)
                                       : RandomUtil::GetItemByRandom(Stage().GetPossibleBlockTypes(), excluded);
}

// What the stage file wants in a cell, or a colour.
static int GetInitialTypeAt(int cell) {
    const int preset = Stage().GetBlockDataAt(cell);
    if (CanHoldBlock(cell)) return preset != EBlockType::RANDOM ? preset : GetBlockTypeByRandom(cell);
    const bool isCrossing = EBoardTileTypeUtil::IsTramIntersectionTile(Stage().GetBoardDataAt(cell));
    return isCrossing && preset == EBlockType::TRAM ? preset : -1;
}

// Boards

// Fills the map until it has a move and no match. What lies before the first match is kept from one try to the next.
template <class Fill> bool BlockBoardManager::TryToMakeBoard(std::vector<int>& map, const Fill& getTypeAt) {
    _matchFinder.SetLastSuccessInitIndex(-1);
    bool isMade = false;
    for (int i = 0; i < INIT_TRY_COUNT && !isMade; ++i) {
        for (int cell = _matchFinder.LastSuccessInitIndex() + 1; cell < BoardSize::cells; ++cell)
            map[size_t(cell)] = getTypeAt(cell);
        if (_matchFinder.HasMatchedBlockWithTypes(map)) continue;
        isMade = _hintFinder.FindHintBlocks(map);
        const bool isNearlyAllKept = _matchFinder.LastSuccessInitIndex() >= BoardSize::cells - BoardSize::columns;
        if (isNearlyAllKept) _matchFinder.SetLastSuccessInitIndex(-1);
    }
    _matchFinder.SetLastSuccessInitIndex(-1);
    return isMade;
}

// When chance alone makes no board, some cells are set so that there is a move.
void BlockBoardManager::Init() {
    ObserverManager::it().AddEventListener(_matchFinder, EObserverEventKey::INGAME_SKIP_LASTPANG);
    _lastSuccessInitIndex = NO_MATCH_YET;
    _shuffleResultInMatchCount = 0;
    _initialBlockMap.assign(size_t(BoardSize::cells), -1);

    static constexpr int LAST_STEP = 3;
    std::vector<int> map = _initialBlockMap;
    ForcedCells forced;
    const auto getTypeAt = [&forced](int cell) {
        const auto found = std::ranges::find(forced, cell, &ForcedCells::value_type::first);
        return found != forced.end() ? found->second : GetInitialTypeAt(cell);
    };
    int step = 1;
    while (step <= LAST_STEP) {
        if (TryToMakeBoard(map, getTypeAt)) {
            _initialBlockMap = std::move(map);
            return;
        }
        if (GameConfig::INGAME_MAP_EDITOR) return Log::Warning("There's no matchable blocks.");
        Log::Info("Fail to init block board - step : " + std::to_string(step));
        forced = GetListOnException(step + 1);
        step += forced.empty() ? 2 : 1;
    }

    Log::Info("try to init block board - step : " + std::to_string(step));
    for (int cell = 0; cell < BoardSize::cells; ++cell) map[size_t(cell)] = getTypeAt(cell);
    BreakMatches(map);
    _initialBlockMap = std::move(map);
}

// Two of a colour, a gap and a third one; later a special block.
BlockBoardManager::ForcedCells BlockBoardManager::GetListOnException(int step) {
    const auto isFree = [](int cell) {
        return CanHoldBlock(cell) && Stage().GetBlockDataAt(cell) == EBlockType::RANDOM;
    };
    if (step > 2) {
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (isFree(cell)) return {{cell, EBlockType::SPECIAL_CROSS}};
        return {};
    }

    for (const int preset : Stage().BlockDatas())
        if (EBlockTypeUtil::IsNormalBlock(preset) || EBlockTypeUtil::IsSpecialBlock(preset)) return {};
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (!IndexUtil::IsSameRow(cell, cell + 3) || !isFree(cell) || !isFree(cell + 1) || !isFree(cell + 3)) continue;
        const int type = GetBlockTypeByRandom(cell);
        return {{cell, type}, {cell + 1, type}, {cell + 3, type}};
    }
    return {};
}

void BlockBoardManager::BreakMatches(std::vector<int>& map) {
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        _matchFinder.ClearMatchedIndice();
        if (!_matchFinder.Find(cell, &map, false)) continue;
        const int type = StageDataManager::it().stageData.GetImpossibleBlockTypeByRandom();
        map[size_t(cell)] = type >= 0 ? type : EBlockType::SPECIAL_CROSS;
    }
    _matchFinder.ClearMatchedIndice();
}

void BlockBoardManager::Clear() {
    _matchFinder.Clear();
    _hintFinder.Clear();
    _initialBlockMap.clear();
}

bool BlockBoardManager::IsInitialEmptyPosition(int cell) const {
    return size_t(cell) < _initialBlockMap.size() && _initialBlockMap[size_t(cell)] == -1 && CanHoldBlock(cell) &&
           InGameController::Instance().TurnCounter()->UsedTurn() < 1;
}

bool BlockBoardManager::HasWoodBlockOnInitial() const {
    return std::ranges::any_of(_initialBlockMap, EBlockTypeUtil::IsWoodBlock);
}

bool BlockBoardManager::CheckMatchingBlockExist() {
    return _hintFinder.FindHintBlocks(LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus());
}

// Shuffles

std::vector<int> BlockBoardManager::ReinitBlockBoardOnShuffle(const std::vector<int>& cells,
                                                              const std::vector<int>& shuffleMap) {
    std::vector<int> map(shuffleMap.size());
    const auto getTypeAt = [&](int cell) {
        if (std::ranges::binary_search(cells, cell)) return GetBlockTypeByRandom(cell);
        const int type = shuffleMap[size_t(cell)];
        return EBlockTypeUtil::IsShufflableType(type) ? EBlockType::RANDOM : type;  // a locked colour
    };
    return TryToMakeBoard(map, getTypeAt) ? map : std::vector<int>();
}

BlockBoardManager::EShuffleResult BlockBoardManager::ShuffleBlockMap(std::vector<int>& resultMap,
                                                                     const std::vector<int>& cells,
                                                                     std::vector<int> types) {
    static constexpr int MATCH_COUNT_TO_GIVE_UP = 101;
    ShuffleBlockWithOriginType(resultMap, cells, types);
    if (!_matchFinder.HasMatchedBlockWithTypes(resultMap)) {
        _matchFinder.SetLastSuccessInitIndex(-1);
        return _hintFinder.FindHintBlocks(resultMap) ? SHUFFLE_RESULT_SUCCESS : SHUFFLE_RESULT_FAIL;
    }

    if (_lastSuccessInitIndex == _matchFinder.LastSuccessInitIndex()) ++_shuffleResultInMatchCount;
    else _lastSuccessInitIndex = _matchFinder.LastSuccessInitIndex();
    if (_shuffleResultInMatchCount < MATCH_COUNT_TO_GIVE_UP) return SHUFFLE_RESULT_MATCHED;
    _matchFinder.SetLastSuccessInitIndex(-1);
    _lastSuccessInitIndex = NO_MATCH_YET;
    _shuffleResultInMatchCount = 0;
    return SHUFFLE_RESULT_FAIL;
}

// A type that no blender beside the cell waits for. When only such ones are left, a colour that isn't among them.
static int TakeTypeByCheckingBlender(int cell, std::vector<int>& types) {
    if (const int type = IndexUtil::RemoveRandomItemWithExclude(types, GetAdjacentBlenderTargetTypes(cell)); type >= 0)
        return type;
    std::vector<int> others;
    for (int type = EBlockType::NORMAL_1; type <= EBlockType::NORMAL_7; ++type)
        if (std::ranges::find(types, type) == types.end()) others.push_back(type);
    return others.empty() ? RandomUtil::RemoveOneItemByRandom(types) : RandomUtil::GetItemByRandom(others);
}

void BlockBoardManager::ShuffleBlockWithOriginType(std::vector<int>& resultMap, const std::vector<int>& cells,
                                                   std::vector<int>& types) const {
    const bool hasBlender = Stage().HasBlenderBlock();
    for (const int cell : cells) {
        if (types.empty()) return;
        int& type = resultMap[size_t(cell)];
        if (cell <= _matchFinder.LastSuccessInitIndex()) {
            if (const auto dealt = std::ranges::find(types, type); dealt != types.end()) types.erase(dealt);
        } else if (CanHoldBlock(cell)) {
            type = hasBlender ? TakeTypeByCheckingBlender(cell, types) : RandomUtil::RemoveOneItemByRandom(types);
        }
    }
}
