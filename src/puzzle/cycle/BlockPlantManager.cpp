#include "puzzle/cycle/BlockPlantManager.h"

#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"

class BlockPlant {};

BlockPlantManager::BlockPlantManager() = default;
BlockPlantManager::~BlockPlantManager() = default;

BlockPlantManager& BlockPlantManager::it() {
    static BlockPlantManager manager;
    return manager;
}

void BlockPlantManager::Init() {}
void BlockPlantManager::Clear() {}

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

bool BlockPlantManager::HasBlockPlantAt(int index) const { return _plantDic.Has(index); }
const std::vector<BlockPlant>& BlockPlantManager::GetBlockPlantsAt(int /*index*/) const {
    static const std::vector<BlockPlant> NONE;
    return NONE;
}
bool BlockPlantManager::IsBlockPlantPosition(int index) const { return IsExternalPlantIndex(index); }
int BlockPlantManager::GetGravityDirectionAt(int /*index*/) const { return -1; }
int BlockPlantManager::GetPlantIndexByGravity(int /*cradle*/) const { return -1; }
bool BlockPlantManager::IsCradleIndex(int /*cell*/) const { return false; }
bool BlockPlantManager::IsNextPositionOfPlant(int /*plantIndex*/, int /*cell*/) const { return false; }
bool BlockPlantManager::CanSlideTo(int /*from*/, int /*to*/) const { return false; }
Ref<Block> BlockPlantManager::CreateNewBlock(int /*plantIndex*/, int /*destination*/) { return {}; }
Ref<Block> BlockPlantManager::CreateNewBlockAtPlant(int /*plantIndex*/, int /*type*/) { return {}; }
