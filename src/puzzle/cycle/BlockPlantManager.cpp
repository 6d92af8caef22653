#include "puzzle/cycle/BlockPlantManager.h"

#include <algorithm>
#include <iterator>

#include "engine/Single.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/objects/Routine.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlant.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

static constexpr int PLANT_SIDES = 5;

// Where _plants has those of a place; past its end for no place.
static size_t PlantSlot(int index) {
    const int side = index / BlockPlantManager::PLANT_INDEX_DELTA, cell = index % BlockPlantManager::PLANT_INDEX_DELTA;
    return index >= 0 && IndexUtil::IsCell(cell) ? size_t(side * BoardSize::cells + cell) : size_t(-1);
}

BlockPlantManager::BlockPlantManager() = default;
BlockPlantManager::~BlockPlantManager() = default;

BlockPlantManager& BlockPlantManager::it() { return Single<BlockPlantManager>(); }

void BlockPlantManager::Init() {
    Clear();
    _maxBlockController.Init();
    const std::vector<BlockPlantData>& datas = StageDataManager::it().stageData.BlockPlantDatas();
    if (datas.empty()) return;

    _plants.resize(size_t(PLANT_SIDES * BoardSize::cells));
    for (const BlockPlantData& data : datas)
        if (const size_t slot = PlantSlot(data.index); slot < _plants.size())
            _plants[slot].emplace_back(data, _maxBlockController.MaxCount());
    _hasOnlyInternalPlants = std::ranges::none_of(datas, [](auto& data) { return IsExternalPlantIndex(data.index); });
}

void BlockPlantManager::Clear() {
    _hasOnlyInternalPlants = false;
    _plants.clear();
    _maxBlockController.Clear();
}

// The cells where new blocks come in

int BlockPlantManager::GetExternalDefaultGravity(int index) {
    switch (GetExternalPlantSide(index)) {
        case IndexUtil::SIDE_TOP: return EDirection::BOTTOM;
        case IndexUtil::SIDE_RIGHT: return EDirection::LEFT;
        case IndexUtil::SIDE_BOTTOM: return EDirection::TOP;
        case IndexUtil::SIDE_LEFT: return EDirection::RIGHT;
        default: return EDirection::NONE;
    }
}

Vector3 BlockPlantManager::GetPlantLocalPosition(int index) {
    if (!IsExternalPlantIndex(index) && !IndexUtil::IsCell(index)) return {};
    return Coordinate::ToBlockPositionIncludingPlant(index);
}

// Plants

const std::vector<BlockPlant>& BlockPlantManager::GetBlockPlantsAt(int index) const {
    static const std::vector<BlockPlant> NONE;
    const size_t slot = PlantSlot(index);
    return slot < _plants.size() ? _plants[slot] : NONE;
}

bool BlockPlantManager::HasBlockPlantAt(int index) const { return !GetBlockPlantsAt(index).empty(); }

bool BlockPlantManager::IsBlockPlantPosition(int index) const {
    return IsExternalPlantIndex(index) || HasBlockPlantAt(index);
}

int BlockPlantManager::GetGravityDirectionAt(int index) const {
    const std::vector<BlockPlant>& plants = GetBlockPlantsAt(index);
    return plants.empty() ? int(EDirection::NONE) : plants.front().Direction();
}

// What they feed

int BlockPlantManager::GetPlantIndexByGravity(int cradle) const {
    const int place = IndexUtil::GetPlantIndexByDirection(cradle, GravityManager::it().GetGravityAt(cradle));
    return IsExternalPlantIndex(place) || HasBlockPlantAt(place) ? place : -1;
}

bool BlockPlantManager::IsCradleIndex(int cell) const {
    if (!IndexUtil::IsCell(cell) || HasBlockPlantAt(cell)) return false;
    if (GetPlantIndexByGravity(cell) >= 0) return true;

    // A plant beside it feeds it only while no earlier neighbour can.
    static constexpr int SIDES[] = {EDirection::TOP, EDirection::LEFT, EDirection::RIGHT, EDirection::BOTTOM};
    const auto neighbour = [cell](int side) { return IndexUtil::GetIndexByDirectionIncludingPlant(cell, side); };
    const auto plant =
        std::ranges::find_if(SIDES, [&](int side) { return IsNextPositionOfPlant(neighbour(side), cell); });
    return plant != std::end(SIDES) && std::none_of(std::begin(SIDES), plant, [&](int side) {
               return !IsBlockPlantPosition(neighbour(side)) &&
                      BlockSlidingManager::it().CanSlide(neighbour(side), cell);
           });
}

bool BlockPlantManager::IsNextPositionOfPlant(int plantIndex, int cell) const {
    return std::ranges::any_of(GetBlockPlantsAt(plantIndex),
                               [cell](const BlockPlant& plant) { return plant.GetNextPosition() == cell; });
}

bool BlockPlantManager::CanSlideTo(int from, int to) const {
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    if (!board.IsBlockPlaceablePosition(to)) return false;
    return board.IsBlockPlaceablePosition(from) || IsNextPositionOfPlant(from, to);
}

// New blocks

// A new block may have to wait outside the board. It comes into view on its way in, and is seen however that ends.
static Routine Co_ComeIntoView(Ref<Block> block) {
    constexpr float UNSEEN_WAY = 12, WAY_INTO_VIEW = 36;  // units
    struct TemporaryGroup {
        Ref<CanvasGroup> group;
        ~TemporaryGroup() { GameObject::Destroy(Ref<Component>(group)); }
    };
    // One of its own: a block that its pool gives out again in the same frame still has the last one.
    const TemporaryGroup look{block->gameObject->AddComponent<CanvasGroup>()};
    const Vector2 start = block->transform->LocalPosition();
    for (float way = 0; way < UNSEEN_WAY + WAY_INTO_VIEW && !block->IsRemoving(); co_await NextFrame()) {
        way = (Vector2(block->transform->LocalPosition()) - start).Length();
        look.group->alpha = std::clamp((way - UNSEEN_WAY) / WAY_INTO_VIEW, 0.0f, 1.0f);
    }
}

Ref<Block> BlockPlantManager::CreateNewBlock(int plantIndex, int destination) {
    int type = GetNewBlockTypeAtPlant(plantIndex, destination);
    if (EBlockTypeUtil::IsBabyBlock(type)) type = BabyBlockManager::it().GetBabyBlockType();
    else if (EBlockTypeUtil::IsSpecialBlock(type) && InGameController::Instance().Flow()->IsLastpang())
        type = EBlockType::RANDOM;
    const Ref<Block> block = CreateNewBlockAtPlant(plantIndex, type);
    const bool isOutside =
        IsExternalPlantIndex(plantIndex) || !LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(plantIndex);
    if (isOutside && block) block->StartRoutine(Co_ComeIntoView(block));
    return block;
}

int BlockPlantManager::GetNewBlockTypeAtPlant(int plantIndex, int destination) {
    const int direction = IsExternalPlantIndex(plantIndex) ? GetExternalDefaultGravity(plantIndex)
                                                           : EDirectionUtil::GetDirectionAToB(plantIndex, destination);
    const size_t slot = PlantSlot(plantIndex);
    if (slot < _plants.size())
        for (BlockPlant& plant : _plants[slot])
            if (plant.Direction() == direction) return plant.GetNextType();
    return EBlockType::RANDOM;
}

Ref<Block> BlockPlantManager::CreateNewBlockAtPlant(int plantIndex, int type) {
    if (type == EBlockType::RANDOM)
        type = BabyBlockManager::it().HasNewBabyBlock() ? BabyBlockManager::it().GetNewBabyBlockType(plantIndex)
                                                        : _maxBlockController.GetBlockType(plantIndex);
    return InGameObjectPoolManager::it().GetBlockAt(plantIndex, type);
}
