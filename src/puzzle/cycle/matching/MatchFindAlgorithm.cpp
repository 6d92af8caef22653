/*
 * Grows a shape of equal blocks around a source cell and decides whether it is a match. Find takes
 * the types from a map or from the board and counts the arms; a bend then looks for a square, a
 * line of three for a crossing line, and a deep search repeats the count two cells away. The
 * helpers share the inputs and the shapes as members, so Find has to set them first, and the
 * pointer it returns leads into them.
 */
#include "puzzle/cycle/matching/MatchFindAlgorithm.h"

#include <algorithm>
#include <cmath>

#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"

static int SideIndex(int cell, int direction4, int distance) {
    return IndexUtil::GetSideIndex(cell, EDirection4Util::ConvertEDirection4ToEDirection(direction4), distance);
}

const MatchInfo* MatchFindAlgorithm::Find(int cell, const std::vector<int>* blockTypes,
                                          const std::vector<int>* checkedIndice, bool deep) {
    _blockTypes = blockTypes;
    _checkedIndice = checkedIndice;
    _blocks = LayerManager::it().BlockLayer().Get();
    _obstacles = LayerManager::it().ObstacleLayer().Get();
    _srcIndex = cell;
    _srcType = IndexUtil::IsCell(cell) ? GetTypeAt(cell) : -1;
    if (!EBlockTypeUtil::IsMatchableType(_srcType) || !_obstacles->IsMatchableIndex(cell)) return nullptr;

    _centerInfo.Clear();
    SetMatchInfo(_centerInfo, cell);
    if (_centerInfo.Score() < 2) return nullptr;
    SetCenterAdditionalInfo();

    MatchInfo* best = &_centerInfo;
    if (deep) {
        // Cleared together before the loop, because a side reads the arms of its opposite, which
        // may not have been searched yet and could still hold those of an earlier source.
        for (MatchInfo& side : _sideInfo) side.Clear();
        for (int direction = EDirection4::TOP; direction <= EDirection4::LEFT; ++direction)
            if (CheckSideMatch(direction)) return &_sideInfo[size_t(direction)];
        for (MatchInfo& side : _sideInfo)
            if (side.Score() > best->Score()) best = &side;
    }
    // Four cells that are no square may be a line of three with one beside it; the odd cell goes
    // and three remain. Three cells in a bend without a fourth corner are refused.
    if (best->Score() == 4 && !best->isRectMatch) best->RemoveStickedOut();
    return best->Score() > 3 || (best->Score() == 3 && best->IsStraight()) ? best : nullptr;
}

// Cells

int MatchFindAlgorithm::GetTypeAt(int cell) const {
    return _blockTypes ? (*_blockTypes)[size_t(cell)] : _blocks->GetBlockTypeAtOrMovingTo(cell);
}

bool MatchFindAlgorithm::CheckValid(int cell) const {
    if (cell < 0 || GetTypeAt(cell) != _srcType) return false;
    if (_checkedIndice && std::ranges::find(*_checkedIndice, cell) != _checkedIndice->end()) return false;
    return _obstacles->IsMatchableIndex(cell) && (_blockTypes || CheckSettled(cell));
}

bool MatchFindAlgorithm::CheckSettled(int cell) const {
    static constexpr float MATCHABLE_DIFF = GameConfig::BLOCK_WIDTH / 2;  // board units on both axes
    static constexpr float MATCHABLE_DIFF_STEP_2 = 50;                    // for a fast one
    static constexpr float MATCHABLE_MIN_VELOCITY = 250;

    Ref<Block> block = _blocks->GetBlockAt(cell);
    if (!block) {
        block = _blocks->GetBlockAtOrMovingTo(cell);
        if (!block) return false;
        const Vector2 place = Coordinate::ToBlockPosition(cell);
        const Vector3 position = block->transform->LocalPosition();
        // The larger of the two axis offsets counts: 10 across and 45 down make 45. At a velocity
        // of 260 that passes, whatever BLOCK_WIDTH is; a slow block must be less than half the
        // width away.
        const float distance = std::max(std::abs(position.x - place.x), std::abs(position.y - place.y));
        const BlockSlider* slider = block->BlockSlider();
        const bool isFast = slider && slider->GetVelocity() >= MATCHABLE_MIN_VELOCITY;
        if (distance >= MATCHABLE_DIFF && !(isFast && distance < MATCHABLE_DIFF_STEP_2)) return false;

        // It will not stay there.
        const BlockSlidingManager& sliding = BlockSlidingManager::it();
        const int next = GravityManager::it().GetNextIndex(cell);
        if (!_blocks->GetBlockAt(next) && sliding.CanSlide(cell, next) && !sliding.HasBlockMovingTo(next)) return false;
    }
    return !block->IsRemoving() && !BlockSwapManager::it().IsSwappingBlock(cell);
}

// Shapes

void MatchFindAlgorithm::SetMatchInfo(MatchInfo& info, int cell) const {
    info.srcIndex = cell;
    info.Add(cell);
    const int columns = BoardSize::columns, row = cell / columns, column = cell % columns;
    const int steps[] = {-columns, 1, columns, -1};
    // Index steps alone would run over the edge into the next row: with 9 columns, cell 8 plus 1
    // is 9. Cell 10 has one cell above it and one to its left, so no far cell is tested there.
    const int cellsToEdge[] = {row, columns - 1 - column, BoardSize::rows - 1 - row, column};
    for (size_t direction = 0; direction < 4; ++direction) {
        const int near = cell + steps[direction], far = near + steps[direction];
        if (cellsToEdge[direction] < 1 || !CheckValid(near)) continue;
        info.arms[direction] = cellsToEdge[direction] > 1 && CheckValid(far) ? 2 : 1;
        if (info.arms[direction] == 2) info.matchedIndice.push_back(far);
        info.matchedIndice.push_back(near);
    }
}

void MatchFindAlgorithm::SetCenterAdditionalInfo() {
    // From five cells on, a lone cell beside the line is dropped here, so a line of four with one
    // across counts as four.
    if (_centerInfo.Score() >= 5) _centerInfo.RemoveStickedOut();
    else if (!_centerInfo.IsStraight()) CheckRectMatch();
    else if (_centerInfo.Score() == 3) CheckMatchOver5();
}

void MatchFindAlgorithm::CheckRectMatch() {
    const auto& arms = _centerInfo.arms;
    for (const int side : {EDirection4::LEFT, EDirection4::RIGHT})
        for (const int end : {EDirection4::TOP, EDirection4::BOTTOM}) {
            if (!arms[size_t(side)] || !arms[size_t(end)]) continue;
            // With 9 columns, source 40, 39 on its left and 31 above it, the corner is 30. A
            // longer arm keeps its cells, so a square may come with a fifth one.
            const int corner = SideIndex(SideIndex(_srcIndex, side, 1), end, 1);
            if (!CheckValid(corner)) continue;
            _centerInfo.Add(corner);
            _centerInfo.isRectMatch = true;
            return;
        }
}

// A line across, at the cell beside the source: through it, or from it to one side.
void MatchFindAlgorithm::CheckMatchOver5() {
    using namespace EDirection4;
    const bool isHorizontal = _centerInfo.RowCount() > 0;
    const int before = isHorizontal ? TOP : LEFT, after = isHorizontal ? BOTTOM : RIGHT;
    for (const int direction : {isHorizontal ? LEFT : TOP, isHorizontal ? RIGHT : BOTTOM}) {
        if (!_centerInfo.arms[size_t(direction)]) continue;
        // For 40, 41 and 42 in 9 columns, the crossing cell is 41: 32 and 50 make a line through
        // it, 32 and 23 or 50 and 59 one to a side.
        const int crossing = SideIndex(_srcIndex, direction, 1);
        const int lhs = SideIndex(crossing, before, 1), rhs = SideIndex(crossing, after, 1);
        if (CheckExtraInfo3Match(lhs, rhs, direction) ||
            CheckExtraInfo3Match(lhs, SideIndex(crossing, before, 2), direction) ||
            CheckExtraInfo3Match(rhs, SideIndex(crossing, after, 2), direction))
            return;
    }
}

bool MatchFindAlgorithm::CheckExtraInfo3Match(int lhs, int rhs, int direction4) {
    // Both cells are tested before either is added, so a failed try leaves the shape as it was.
    if (!CheckValid(lhs) || !CheckValid(rhs)) return false;
    _centerInfo.Add(lhs);
    _centerInfo.Add(rhs);
    // The line can be longer than the arms have shown: from 40 with 41 and 42 known, distance 3
    // may add 43, while Add ignores 42 as a duplicate.
    for (int distance = 2; distance <= 3; ++distance) {
        const int cell = SideIndex(_srcIndex, direction4, distance);
        if (!CheckValid(cell)) break;
        _centerInfo.Add(cell);
    }
    _centerInfo.srcIndex = SideIndex(_srcIndex, direction4, 1);
    return true;
}

// True for the largest shape there is, which needs no comparison.
bool MatchFindAlgorithm::CheckSideMatch(int direction4) {
    static constexpr int LARGEST = 7;
    if (_centerInfo.arms[size_t(direction4)] < 2) return false;
    MatchInfo& side = _sideInfo[size_t(direction4)];
    SetMatchInfo(side, SideIndex(_srcIndex, direction4, 2));
    if (side.Score() == 3 && !side.IsStraight()) side.Clear();
    if (side.Score() == 4) side.RemoveStickedOut();
    if (side.Score() < 5 || side.Score() > LARGEST) return false;

    // The line may go on behind the source, as far as the opposite side has found.
    const int opposite = EDirection4Util::GetOppositeDirection(direction4);
    // TOP and RIGHT are searched before their opposites, which are still cleared and give 0; only
    // BOTTOM and LEFT can find more here. With 9 columns and source 40, LEFT looks around 38. If
    // that gives 5 cells and the side around 42 has 2 more to its right, beyond is min(2, 7 - 5) =
    // 2, and distances 1 to 4 add 41 to 44.
    const int beyond = std::min(_sideInfo[size_t(opposite)].arms[size_t(opposite)], LARGEST - side.Score());
    const bool isLargest = side.Score() + beyond == LARGEST;
    if (beyond > 0)
        for (int distance = 1; distance <= 2 + beyond; ++distance) side.Add(SideIndex(_srcIndex, opposite, distance));
    return isLargest;
}
