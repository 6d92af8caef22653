#include "puzzle/cycle/GravityManager.h"

#include <algorithm>

#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/GravityIndexHelper.h"

void GravityManager::Init() {
    InitGravity();
    InitTable();
}

void GravityManager::InitForMapTool() {
    InitGravity();
    InitTable(true);
}

void GravityManager::UpdateTable() { InitTable(); }

void GravityManager::InitGravity() { _gravityList.assign(size_t(BoardSize::cells), EDirection::BOTTOM); }

void GravityManager::InitTable(bool /*everyNeighbour*/) {
    _adjacentSlidableIndice.assign(size_t(BoardSize::cells), {});
    _directTable.assign(size_t(BoardSize::cells), -1);
}

int GravityManager::GetGravityAt(int index) const {
    return size_t(index) < _gravityList.size() ? _gravityList[size_t(index)] : -1;
}

void GravityManager::SetGravityAt(int cell, int direction) { _gravityList.at(size_t(cell)) = direction; }

bool GravityManager::HasNormalGravityDirection() const {
    return std::ranges::all_of(_gravityList, [](int direction) { return direction == EDirection::BOTTOM; });
}

int GravityManager::GetNextIndex(int cell) const { return GetNextIndex(cell, EDirection::BOTTOM); }

int GravityManager::GetNextIndex(int cell, int relativeDirection) const {
    return GravityIndexHelper::GetNextIndex(cell, GetGravityAt(cell), relativeDirection);
}

int GravityManager::GetMovingDirection(int gravity, int relativeDirection) {
    return (gravity + relativeDirection + 4) % EDirection::COUNT;
}

int GravityManager::GetMovingDirectionByIndex(int from, int to) { return EDirectionUtil::GetDirectionAToB(from, to); }

bool GravityManager::CanSlideTo(int from, int to) const { return GetNextIndex(from) == to; }

const std::vector<int>& GravityManager::GetAdjacentSlidableIndice(int cell) const {
    static const std::vector<int> NONE;
    return size_t(cell) < _adjacentSlidableIndice.size() ? _adjacentSlidableIndice[size_t(cell)] : NONE;
}

const std::vector<int>& GravityManager::GetIndiceSlidableTo(int cell) {
    if (_adjacentSlidableIndice.empty()) InitTable();
    return GetAdjacentSlidableIndice(cell);
}

int GravityManager::GetSlidableIndexDirectly(int cell) const {
    return size_t(cell) < _directTable.size() ? _directTable[size_t(cell)] : -1;
}

void GravityManager::Sort(std::vector<int>& /*cells*/) const {}
