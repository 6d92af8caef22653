/*
 * Picks landing cells for cheese balls and tracks them in two lists. A cell picked from nominees
 * enters _reserved at once, so that later draws avoid it; when the balls set off, the machine adds
 * the cells to _creatingIndice, which makes them unstable. The end of a jump takes the cell out of
 * both.
 */
#include "puzzle/obstacles/cheese/CheeseBallController.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "stage/InGameController.h"

// The upper bound is exclusive, hence the + 1: the result is 2 or 3.
int CheeseBallController::DrawCount() { return Random::Int(MIN_CHEESE_BALL_COUNT, MAX_CHEESE_BALL_COUNT + 1); }

std::vector<int> CheeseBallController::GetTargetList(const Cells& nominees) {
    if (nominees.empty()) return GetRandomList();
    const InGamePoppingBlockController& popping = *InGameController::Instance().PoppingBlockController();
    const int count = DrawCount();
    Cells targets;
    for (const int place : RandomUtil::GetIntList(0, int(nominees.size()))) {
        const int cell = nominees[size_t(place)];
        // Each pick joins _reserved within the loop, so the next check knows of it. With too few
        // usable nominees the result is shorter than count, or even empty.
        if (!popping.CheckInvalidTarget(EBlockType::CHEESE_BALL, cell, _reserved)) continue;
        targets.push_back(cell);
        _reserved.push_back(cell);
        if (int(targets.size()) == count) break;
    }
    return targets;
}

std::vector<int> CheeseBallController::GetRandomList() const {
    return InGameController::Instance().PoppingBlockController()->GetTargetIndice(EBlockType::CHEESE_BALL, DrawCount(),
                                                                                  _reserved);
}

std::vector<int> CheeseBallController::GetRandomList(int cell) const {
    const Cells cells = GetRandomList();
    return cells.empty() ? Cells{cell} : cells;
}

void CheeseBallController::AddCreatingList(const Cells& cells) {
    _creatingIndice.insert(_creatingIndice.end(), cells.begin(), cells.end());
}

void CheeseBallController::RemoveCreatingList(int cell) {
    std::erase(_creatingIndice, cell);
    std::erase(_reserved, cell);
}

bool CheeseBallController::IsIndexOnCreatingList(int cell) const {
    return std::ranges::find(_creatingIndice, cell) != _creatingIndice.end();
}
