/*
 * Builds the records that say which cells a match, a blast or an attack removes, and when. For a
 * blast, the BLASTS table gives the removal type and the function that lists the cells in reach.
 * KeepValid then parts those that go from those that are merely struck, and GetDelayTimes sets the
 * moment for each. Matches take their cells as given and get no delays here. The layers are read
 * during the call, so a record describes the board of that moment and should be used soon. No
 * block is removed here, though struck ones may start to shake.
 */
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"

#include <algorithm>
#include <array>
#include <utility>

#include "core/lists/RandomUtil.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/events/InGameEventManager.h"

namespace BlockRemovalInfoMaker {

namespace {

using Cells = std::vector<int>;

// Ranges: the cells around a special block that its blast reaches

Cells Column(int source) { return IndexUtil::GetVerticalBlockIndice(source, -1, true); }
Cells Row(int source) { return IndexUtil::GetHorizontalBlockIndice(source, -1, true); }
Cells RowAndColumn(int source) { return IndexUtil::GetCrossAllIndice(source); }
Cells Itself(int source) { return {source}; }
Cells Neighbours(int source) { return IndexUtil::GetCross4Indice(source); }
Cells Cross(int source) { return IndexUtil::GetCross4Indice(source, {}, {}, true); }
Cells Square(int source) { return IndexUtil::GetAdjacentIndice(source, false, {source}); }
Cells Circle(int source) { return IndexUtil::GetCircleIndice(source, {}, {}, true); }
Cells LargeCircle(int source) { return IndexUtil::GetHyperCircleBlockIndice(source, {}, {}, true); }

// A line, the square in its middle, and a cell more on both sides.
Cells TacoV(int source) {
    Cells cells = IndexUtil::GetVerticalBlockIndice(source, -1, true, Square(source));
    return IndexUtil::GetHorizontalBlockIndice(source, 4, true, std::move(cells));
}
Cells TacoH(int source) {
    Cells cells = IndexUtil::GetHorizontalBlockIndice(source, -1, true, Square(source));
    return IndexUtil::GetVerticalBlockIndice(source, 4, true, std::move(cells));
}

// Each pair is an offset in rows and columns from the source, and 999 stretches it to a whole
// line. {999, 1} is the full column to the right of the source, {1, 999} the full row below it,
// and {1, 1} a single cell. Without a range from the event, the blast is a plain circle.
Cells ByEvent(int source, const EventBlockPlan::RangeData* range) {
    static constexpr int WHOLE_LINE = 999;
    if (!range || range->empty()) return Circle(source);
    Cells cells;
    for (const auto& [rows, columns] : *range) {
        const int cell = IndexUtil::GetIndexByOffset(source, rows == WHOLE_LINE ? 0 : rows,
                                                     columns == WHOLE_LINE && rows != WHOLE_LINE ? 0 : columns);
        // An offset beyond the edge adds nothing, not even its line.
        if (cell < 0) continue;
        if (rows == WHOLE_LINE) cells = IndexUtil::GetVerticalBlockIndice(cell, -1, true, std::move(cells));
        else if (columns == WHOLE_LINE) cells = IndexUtil::GetHorizontalBlockIndice(cell, -1, true, std::move(cells));
        else if (std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
    }
    return cells;
}
Cells Quillon(int source) { return ByEvent(source, InGameEventManager::it().RangeOf(EBlockType::SPECIAL_QUILLON)); }
Cells Burrito(int source) { return ByEvent(source, InGameEventManager::it().RangeOf(EBlockType::SPECIAL_BURRITO)); }

// What each special block does. That of the rainbow depends on its partner.
struct Blast {
    int blockType;
    EBlockRemovalType type;
    // Null means that the cells can't be told from the source alone; GetSpecialBlockRange then
    // asks GetRainbowRange, which needs the partner too.
    Cells (*range)(int source);
};

// The removal type also decides the delays and the animation. SPECIAL_CLEANER shares type and
// range with SPECIAL_MATCH_LT, so its blast runs the same way, while SPECIAL_CLEANER_BOMB covers
// the same circle under its own type and gets the default delays.
constexpr Blast BLASTS[] = {
    {EBlockType::SPECIAL_MATCH_4_V, EBlockRemovalType::SPECIAL_STRIPE_V, Column},
    {EBlockType::SPECIAL_MATCH_4_H, EBlockRemovalType::SPECIAL_STRIPE_H, Row},
    {EBlockType::SPECIAL_MATCH_LT, EBlockRemovalType::SPECIAL_CIRCLE, Circle},
    {EBlockType::SPECIAL_RAINBOW, EBlockRemovalType::SPECIAL_RAINBOW, nullptr},
    {EBlockType::SPECIAL_CROSS, EBlockRemovalType::SPECIAL_CROSS, Cross},
    {EBlockType::SPECIAL_CLEANER, EBlockRemovalType::SPECIAL_CIRCLE, Circle},
    {EBlockType::SPECIAL_CLEANER_BOMB, EBlockRemovalType::SPECIAL_CLEANER_BOMB, Circle},
    {EBlockType::SPECIAL_ZUDAVU, EBlockRemovalType::SPECIAL_ZUDAVU_REMOVAL, RowAndColumn},
    {EBlockType::SPECIAL_SKUNK, EBlockRemovalType::SPECIAL_SKUNK_REMOVAL, LargeCircle},
    {EBlockType::SPECIAL_TACO_V, EBlockRemovalType::SPECIAL_TACO_V, TacoV},
    {EBlockType::SPECIAL_TACO_H, EBlockRemovalType::SPECIAL_TACO_H, TacoH},
    {EBlockType::SPECIAL_DOUBLE_BOMB_LV_1, EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_2, Square},
    {EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_1, Square},
    {EBlockType::SPECIAL_POINT_ATTACKER, EBlockRemovalType::SPECIAL_POINT_ATTACKER_REMOVAL, Itself},
    {EBlockType::SPECIAL_PIZZA, EBlockRemovalType::SPECIAL_PIZZA_DRON, Cross},
    {EBlockType::SPECIAL_QUILLON, EBlockRemovalType::SPECIAL_QUILLON, Quillon},
    {EBlockType::SPECIAL_BURRITO, EBlockRemovalType::SPECIAL_BURRITO, Burrito},
    {EBlockType::CANDY_LV_1, EBlockRemovalType::CANDY_EXPLOSTION, Neighbours},
};

const Blast* FindBlast(int blockType) {
    const Blast* blast = std::ranges::find(BLASTS, blockType, &Blast::blockType);
    return blast == std::end(BLASTS) ? nullptr : blast;
}

// The rainbow without a colour of its own takes one that is neither the most nor the least frequent, or any when there
// is no such colour.
Cells GetRandomBlockRemovalIndiceBySpecialBlock() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    // One list of cells per colour, at the distance of its type from NORMAL_1. This needs the
    // normal types to be numbered without gaps.
    std::array<Cells, EBlockType::NORMAL_BLOCK_CNT> colours;
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (const int type = blocks.GetBlockTypeAtOrMovingTo(cell); EBlockTypeUtil::IsNormalBlock(type))
            colours[size_t(type - EBlockType::NORMAL_1)].push_back(cell);

    // Pointers into the array above, which must keep its place until the chosen list has been
    // moved out.
    std::vector<Cells*> present;
    for (Cells& cells : colours)
        if (!cells.empty()) present.push_back(&cells);
    // Without a normal block on the board there is no minimum to dereference, so the rainbow finds
    // no cells.
    if (present.empty()) return {};
    const auto [fewest, most] = std::pair(std::ranges::min_element(present, {}, &Cells::size),
                                          std::ranges::max_element(present, {}, &Cells::size));
    // With counts of 5, 8, 8 and 12, both colours with 8 remain. With only 4 and 9 nothing remains
    // and the choice falls back to both. On a tie for the fewest or the most, just the first such
    // colour is dropped. Erasing from a copy keeps the two iterators into the full list valid.
    std::vector<Cells*> middling = present;
    std::erase_if(middling, [&](const Cells* cells) { return cells == *fewest || cells == *most; });
    return std::move(*RandomUtil::RemoveOneItemByRandom(middling.empty() ? present : middling));
}

Cells GetIndiceSameType(int type) {
    // A partner without a usable colour, shown by a negative type, leads to a random one.
    if (type < 0 || EBlockTypeUtil::IsRainbowMatchWithRandomBlock(type))
        return GetRandomBlockRemovalIndiceBySpecialBlock();
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    Cells cells;
    // Blocks on their way to a cell count as being there. Those under a bubble wrap or a shield
    // are left out altogether, so they aren't listed as struck either.
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (blocks.GetBlockTypeAtOrMovingTo(cell) == type && !obstacles.HasBubbleWrapAt(cell) &&
            !obstacles.HasZarUzuziDhieldAt(cell))
            cells.push_back(cell);
    return cells;
}

// The rainbow itself goes last.
Cells GetRainbowRange(int source, int partner) {
    // The source has to be appended after the others, because the delays of a rainbow follow the
    // order of this list.
    Cells cells = GetIndiceSameType(LayerManager::it().BlockLayer()->GetBlockTypeAt(partner));
    cells.push_back(source);
    return cells;
}

// What really goes

bool CheckRemovableBySpecialBlock(const Ref<Block>& block) {
    if (!block) return false;
    // A lock makes the cell a valid target even when the block in it would resist, since there is
    // a cover to take the hit.
    const bool isLocked = LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(block->Index());
    if (EBlockTypeUtil::IsBabyBlock(block->Type()) && isLocked) return true;
    if (!EBlockTypeUtil::IsRemovableBySpecialBlock(block->Type()) && !isLocked) return false;
    if (block->Type() != EBlockType::EMPTY_BLOCK) return true;
    // An empty block stands for part of a larger one, so its parent decides. If the cast fails,
    // the cell is not removable.
    const Ref<EmptyChildBlock> child = Cast<EmptyChildBlock>(block);
    return child && CheckRemovableBySpecialBlock(LayerManager::it().BlockLayer()->GetBlockAt(child->ParentIndex()));
}

// Cells without a block stay when a cover takes the hit.
Cells KeepValid(const Cells& cells, int source, int kept, Cells* impactIndice) {
    // Sorts the cells into those that go, returned in their old order, and those that are struck
    // without going. The cell in kept passes without any check; -1 equals no cell, so then all are
    // judged alike. This is more than a query: some struck blocks start their tension animation
    // right here, so asking for a range twice shows it twice.
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    Cells valid;
    for (const int cell : cells) {
        const Ref<Block> block = blocks.GetBlockAtOrMovingTo(cell);
        const bool isValid =
            cell == kept || (block ? CheckRemovableBySpecialBlock(block) : obstacles.HasLockingBlockObstacleAt(cell));
        if (isValid) {
            valid.push_back(cell);
            continue;
        }
        // Callers that have no use for struck cells pass null, but the blocks still shake.
        if (impactIndice) impactIndice->push_back(cell);
        if (block && EBlockTypeUtil::HasTensionBySpecialBlock(block->Type()))
            block->AnimateTension(EDirectionUtil::GetDirectionAToB(source, cell));
    }
    return valid;
}

// When

float GetDelayTime(EBlockRemovalType type, int source, int cell) {
    if (cell == source) return 0;
    // Divided by the block width, the distance counts in cells. Five cells away, a stripe arrives
    // after 0.02 * 5 = 0.1, CHAMS_TOBBLE after 0.25 and the default after 0.75.
    const float distance = IndexUtil::GetDistanceBetween(source, cell) / GameConfig::BLOCK_WIDTH;
    switch (type) {
        case EBlockRemovalType::SPECIAL_STRIPE_V:
        case EBlockRemovalType::SPECIAL_STRIPE_H:
        case EBlockRemovalType::SPECIAL_ZUDAVU_REMOVAL:
        case EBlockRemovalType::SPECIAL_TACO_V:
        case EBlockRemovalType::SPECIAL_TACO_H:
        case EBlockRemovalType::RC_RECEIVER_ATTACK: return 0.02f * distance;
        case EBlockRemovalType::SPECIAL_CIRCLE: return IndexUtil::GetLTRemovalDistance(source, cell);
        case EBlockRemovalType::CHAMS_TOBBLE: return 0.05f * distance;
        default: return 0.15f * distance;
    }
}

BlockRemovalInfo::DelayTimes GetDelayTimes(EBlockRemovalType type, int source, const Cells& cells) {
    // Indexed by board cell, not by position in the list, so it needs room for the whole board.
    // Cells that the removal doesn't touch stay at 0.
    BlockRemovalInfo::DelayTimes delays(size_t(BoardSize::cells), 0);
    float nextLink = 0;
    for (const int cell : cells) {
        // The rainbow ignores distance and goes link by link: the first cell waits 0, the third
        // two steps, and the rainbow itself, being last in the list, the longest.
        delays[size_t(cell)] = type == EBlockRemovalType::SPECIAL_RAINBOW ? nextLink : GetDelayTime(type, source, cell);
        nextLink += BlockRemovalInfo::RAINBOW_LINK_STEP;
    }
    return delays;
}

RemovalRecord CreateDelayedRemovalInfo(EBlockRemovalType type, int source, Cells cells, Cells impactIndice) {
    // Has to be a statement of its own before the cells are moved away; as an argument of the call
    // below it might be evaluated after the move and see an empty list.
    auto delays = GetDelayTimes(type, source, cells);
    return std::make_shared<BlockRemovalInfo>(type, source, std::move(cells), std::move(delays),
                                              std::move(impactIndice));
}

// A blast spreads the paint on which its block stands, or that of the block with which it was swapped.
bool HasPaintOnSpecialRemovalInfo(int source, int partner) {
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    const int type = LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(source);
    // The source's paint counts only if its block spreads paint, whereas the partner's paint
    // counts whatever stands on it. A partner of -1 is no cell and must not reach the board layer.
    if (board.HasPaintAt(source) && EBlockTypeUtil::SpreadsPaint(type)) return true;
    return partner >= 0 && board.HasPaintAt(partner);
}

bool IsBusy(const Block& block) { return block.IsRemoving() || block.IsSliding(); }

}  // namespace

RemovalRecord CreateRemovalInfo(EBlockRemovalType type, int index) {
    return std::make_shared<BlockRemovalInfo>(type, index);
}

RemovalRecord CreateRemovalInfo(EBlockRemovalType type, std::vector<int> indice) {
    // The list must not be empty. Its first cell becomes the source and is read before the list is
    // moved.
    const int first = indice.front();
    return std::make_shared<BlockRemovalInfo>(type, first, std::move(indice));
}

// Matches

EBlockRemovalType GetRemovalType(int matchedCount) {
    static constexpr EBlockRemovalType BY_COUNT[] = {EBlockRemovalType::NORMAL_3, EBlockRemovalType::NORMAL_4,
                                                     EBlockRemovalType::NORMAL_5, EBlockRemovalType::NORMAL_6};
    // Three cells give entry 0 and six give entry 3. Everything else becomes NORMAL_7, which
    // includes counts below three.
    return matchedCount >= 3 && matchedCount <= 6 ? BY_COUNT[matchedCount - 3] : EBlockRemovalType::NORMAL_7;
}

RemovalRecord CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex, std::vector<int> matchedIndice) {
    if (matchType == EBlockRemovalType::NOT_DEFINED) matchType = GetRemovalType(int(matchedIndice.size()));
    if (!EBlockRemovalTypeUtil::IsNormalMatch(matchType)) return nullptr;
    // Asked while the source is still in the list, so that paint under it counts even if the
    // source is erased next. A match of four thus checks four cells but removes three.
    const bool hasPaint = LayerManager::it().BoardLayer()->HasPaintAt(matchedIndice);

    // A special block takes the source's place.
    if (matchType != EBlockRemovalType::NORMAL_3) std::erase(matchedIndice, srcIndex);
    auto info = std::make_shared<BlockRemovalInfo>(matchType, srcIndex, std::move(matchedIndice));
    info->hasPaint = hasPaint;
    return info;
}

// Blasts

RemovalRecord CreateSpecialRemovalInfo(int srcIndex, int partner) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    // A block resting on the cell is preferred, and then neither it nor its partner may be sliding
    // or being removed. If none rests there, one still sliding towards the cell may go off,
    // provided it isn't being removed.
    Ref<Block> source = blocks.GetBlockAt(srcIndex);
    if (source) {
        const Ref<Block> other = blocks.GetBlockAt(partner);
        if (IsBusy(*source) || (other && IsBusy(*other))) return nullptr;
        // A rainbow swapped with something it can't match does nothing; with no partner block it
        // goes on and may pick its own colour.
        if (other && source->Type() == EBlockType::SPECIAL_RAINBOW &&
            !EBlockTypeUtil::IsMatchableWithRainbow(other->Type()))
            return nullptr;
    } else {
        source = blocks.GetBlockAtOrMovingTo(srcIndex);
        if (!source || source->IsRemoving()) return nullptr;
    }
    // A tap, a swap, a cleaner and whoever else sets it off come by here.
    if (!source->IsRemovableNow(nullptr)) return nullptr;
    return CreateSpecialRemovalInfoAt(srcIndex, source->Type(), partner);
}

RemovalRecord CreateSpecialRemovalInfo(const Ref<Block>& block) {
    if (!block) return nullptr;
    // A sliding block goes off at the cell where it would land. The checks for busy blocks and
    // IsRemovableNow are skipped on this way.
    const int cell = block->IsSliding() ? block->BlockSlider()->DstIndex() : block->Index();
    return CreateSpecialRemovalInfoAt(cell, block->Type(), -1);
}

RemovalRecord CreateSpecialRemovalInfoAt(int srcIndex, int blockType, int partner) {
    // Cells off the board give null. A block type without an entry in BLASTS still gives a record,
    // of type NOT_DEFINED and without cells, so callers can't take a non-null result as proof of a
    // blast.
    if (!IndexUtil::IsCell(srcIndex)) return nullptr;
    const Blast* blast = FindBlast(blockType);
    const EBlockRemovalType type = blast ? blast->type : EBlockRemovalType::NOT_DEFINED;
    Cells impactIndice;
    // Fills impactIndice as well, so it has to come before both lists are moved into the record.
    Cells cells = GetSpecialBlockRange(blockType, srcIndex, partner, &impactIndice);
    RemovalRecord info = CreateDelayedRemovalInfo(type, srcIndex, std::move(cells), std::move(impactIndice));
    info->hasPaint = HasPaintOnSpecialRemovalInfo(srcIndex, partner);
    return info;
}

std::vector<int> GetSpecialBlockRange(int blockType, int srcIndex, int partner, std::vector<int>* impactIndice) {
    const Blast* blast = FindBlast(blockType);
    if (!blast) return {};
    // The source normally goes with its blast whatever stands there. For the cleaner bomb its own
    // cell has to pass the same check as the others.
    const int kept = blockType == EBlockType::SPECIAL_CLEANER_BOMB ? -1 : srcIndex;
    return KeepValid(blast->range ? blast->range(srcIndex) : GetRainbowRange(srcIndex, partner), srcIndex, kept,
                     impactIndice);
}

// Attacks

RemovalRecord CreateRCReceiverRemovalInfoAt(int srcIndex, int direction4) {
    // The source cell is exempt from the check if the line contains it, and the hit travels along
    // the line with the short delays of a stripe.
    Cells impactIndice;
    Cells cells =
        KeepValid(IndexUtil::GetIndiceByDirectionFrom(srcIndex, direction4, false), srcIndex, srcIndex, &impactIndice);
    return CreateDelayedRemovalInfo(EBlockRemovalType::RC_RECEIVER_ATTACK, srcIndex, std::move(cells),
                                    std::move(impactIndice));
}

// No cell is exempt here, not even index. Struck cells aren't recorded and no delays are set.
RemovalRecord GetSmashInfoRemovalInfo(int index, const std::vector<int>& indice) {
    return std::make_shared<BlockRemovalInfo>(EBlockRemovalType::SMASH_HANDS, index,
                                              KeepValid(indice, index, -1, nullptr));
}

RemovalRecord GetChamsTobbleRemovalInfo(int index, const std::vector<int>& indice) {
    // Like the smash, it judges index as any other cell, but it keeps the struck cells and lets
    // the removal spread outwards from index.
    Cells impactIndice;
    Cells cells = KeepValid(indice, index, -1, &impactIndice);
    return CreateDelayedRemovalInfo(EBlockRemovalType::CHAMS_TOBBLE, index, std::move(cells), std::move(impactIndice));
}

}  // namespace BlockRemovalInfoMaker
