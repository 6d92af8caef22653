/*
 * Plays a written stage in the real scene without a player and checks after each move that the
 * board comes to rest in good order. Begin turns the text into a stage with almost endless turns
 * and goals and seeds the random numbers; PlayRoughly then alternates moves such as FollowHint,
 * Throw and SwingAx with ComesToRest. While ComesToRest waits, Watch notes the types on the board
 * and calls everyFrame. The moves themselves don't wait, so a caller that wants a quiet board has
 * to call ComesToRest in between.
 */
#include "puzzle/obstacles/ObstacleStage.h"

#include <climits>
#include <cstdlib>
#include <vector>

#include "Board.h"
#include "data/PTEnums.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"
#include "stage/InGameFlowController.h"
#include "stage/items/InGameItemManager.h"

namespace {

constexpr int TRIED_STAGE = 7;  // the row of the table that it takes
constexpr int ENOUGH = 999;     // turns, and things of each goal

// The rainbow comes last: it is swapped, and no block may be put in place of one that is being swapped.
constexpr int THROWN_BLOCKS[] = {EBlockType::SPECIAL_MATCH_4_V, EBlockType::SPECIAL_MATCH_4_H,
                                 EBlockType::SPECIAL_MATCH_LT,  EBlockType::SPECIAL_CROSS,
                                 EBlockType::SPECIAL_ZUDAVU,    EBlockType::SPECIAL_SKUNK,
                                 EBlockType::SPECIAL_CLEANER,   EBlockType::SPECIAL_RAINBOW};

// The type is tested first, so an empty cell is refused before its block is asked whether it is
// stable.
bool IsFreeColour(int cell) {
    return EBlockTypeUtil::IsNormalBlock(Board::TypeAt(cell)) && Board::At(cell)->IsStable() &&
           !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell);
}

// A neighbour that it can be swapped with; -1 for none.
int PartnerOf(int cell) {
    for (const int neighbour : IndexUtil::GetCross4Indice(cell))
        if (IsFreeColour(neighbour) && LayerManager::it().ObstacleLayer()->CanMoveBetween(cell, neighbour))
            return neighbour;
    return -1;
}

// Picks by chance among the cells that fit, or gives -1 if none does, which Throw and SwingAx take
// as nothing to do. The upper bound of Random::Int is exclusive, so the size itself is a valid
// bound.
template <class Rule> int AnyCell(Rule isWanted) {
    std::vector<int> cells;
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (isWanted(cell)) cells.push_back(cell);
    return cells.empty() ? -1 : cells[size_t(Random::Int(0, int(cells.size())))];
}

testing::AssertionResult IsOpenToTouches() {
    const char* blocker = InGameController::Instance().Touch()->FindBlocker();
    return blocker ? testing::AssertionFailure() << "touches are blocked: " << blocker : testing::AssertionSuccess();
}

// How much the layers show: what is left over from an earlier try adds to it.
std::vector<size_t> CountShownThings() {
    const LayerManager& layers = LayerManager::it();
    return {layers.BlockLayer()->gameObject->GetComponentsInChildren<Block>().size(),
            layers.ObstacleLayer()->gameObject->ComponentsBelow(false).size(),
            layers.ForeObjectLayer()->gameObject->ComponentsBelow(false).size()};
}

}  // namespace

ObstacleStage::ObstacleStage() {
    if (WantsPictures()) OpenWindow();
}

std::string ObstacleStage::Written(int number) {
    return Files::ReadContent("stages/STAGE_" + std::to_string(number) + ".stage").value();
}

void ObstacleStage::PlayRoughly(std::string_view stage, int seed, int rounds) {
    SCOPED_TRACE(testing::Message() << "seed " << seed);
    // Called before Begin and again before each restart, so that the items are equipped by the
    // time the stage starts.
    const auto takeBoosters = [] {
        for (const int item : {PTEnums::INGAME_ZUDAVU, PTEnums::INGAME_SKUNK})
            InGameItemManager::it().EquipPassiveItem(item, InGameItemManager::EEquippedBy::NORMAL);
    };
    takeBoosters();
    // A failed ASSERT leaves only the function that it stands in; this macro makes PlayRoughly
    // stop as well, here and after Restart.
    ASSERT_NO_FATAL_FAILURE(Begin(stage, seed));
    // Taken before the first move, as the measure for the board after each restart.
    const std::vector<size_t> asNew = CountShownThings();
    // Throws without waiting in between and stops after 1 to 39 frames, so what follows meets the
    // board at a random point of its motion.
    const auto throwAll = [] {
        for (const int type : THROWN_BLOCKS) Throw(type);
        Frames(Random::Int(1, 40));
    };

    for (int round = 0; round < rounds; ++round) {
        for (const int type : THROWN_BLOCKS) {
            FollowHint();
            ASSERT_TRUE(ComesToRest()) << "after a hint";
            Throw(type);
            ASSERT_TRUE(ComesToRest()) << "after the special block " << type;
            // The ax is for what isn't a plain, free colour: obstacles, special blocks and locked
            // colours. The hits alternate between 1 and 2 from round to round.
            SwingAx(AnyCell([](int cell) { return Board::At(cell) && !IsFreeColour(cell); }), 1 + round % 2);
            ASSERT_TRUE(ComesToRest()) << "after the ax";
        }
        throwAll();
        ASSERT_TRUE(ComesToRest()) << "after all special blocks at once";
    }

    // The first restart brings the obstacles back, so that the second one finds them in motion.
    for (int restart = 0; restart < 2; ++restart) {
        throwAll();
        takeBoosters();
        ASSERT_NO_FATAL_FAILURE(Restart());
        EXPECT_EQ(CountShownThings(), asNew) << "blocks, obstacles and what is in front of them, after a restart";
        FollowHint();
        ASSERT_TRUE(ComesToRest()) << "after a restart";
    }

    throwAll();
    InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
    Leave();
    // Time goes on after the stage is left, so that what was still in motion shows whether it
    // copes without it.
    Wait(3);
}

void ObstacleStage::Begin(std::string_view stage, int seed) {
    StageData data = Board::Read(stage);
    auto showers = data.weatherData.RainyTurn();  // they come after as many moves as before
    // Showers are counted in turns left. With 30 turns, one from 28 to 25 is moved by 969 to 997
    // and 994, so it still begins after two moves. This must come before turnCount is overwritten,
    // or the shift would be zero.
    for (auto& [from, to] : showers) from += ENOUGH - data.turnCount, to += ENOUGH - data.turnCount;
    data.weatherData.SetRainyTurn(showers);
    data.turnCount = ENOUGH;
    data.tutorialId = -1;
    // Goes through a copy of the types, because SetCollectItem changes the data that they come
    // from.
    for (const int goal : std::vector(data.missionData.MissionTypes())) data.missionData.SetCollectItem(goal, ENOUGH);
    // The stage goes back to text and into the table, so Play loads it from there; it has to be in
    // place before Play.
    Enter(TRIED_STAGE).data = StageFileExporter::ToText(data, true);

    // Seeded right before the start, so the same seed and text draw the same numbers from the
    // first block on.
    Random::Seed(std::uint64_t(seed));
    Play(TRIED_STAGE);
    WaitUntilPlayable();
}

void ObstacleStage::Restart() {
    InGameStarter::Restart();
    // A frame passes first, so that the wait doesn't ask about the board in the very frame of the
    // restart.
    Frames(1);
    WaitUntilPlayable();
}

void ObstacleStage::WaitUntilPlayable() {
    ASSERT_TRUE(WaitUntil(IsPlayable));
    InGameController::Instance().MissionChecker()->Clear();
    Wait(2);
    Watch();
}

// A special block in the hint is already on the board, so Throw gets its own type and cell and
// just sets it off. Other hints are a swap of two cells. A board without a match is a failure,
// since there is nothing to follow.
void ObstacleStage::FollowHint() {
    ASSERT_TRUE(BlockBoardManager::it().CheckMatchingBlockExist());
    const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
    if (hint.isSpecialBlock) Throw(Board::TypeAt(hint.targetIndex), hint.targetIndex);
    else Drag(PointOf(hint.targetIndex), PointOf(hint.indexToSwap));
}

void ObstacleStage::Throw(int specialBlockType, int cell) {
    // The cell needs a partner as well, because a block that can't be set off by touch is swapped
    // with a neighbour. If no cell fits, nothing is thrown, and that is no failure.
    if (cell < 0) cell = AnyCell([](int place) { return IsFreeColour(place) && PartnerOf(place) >= 0; });
    if (cell < 0) return;

    if (Board::TypeAt(cell) != specialBlockType) Board::Put(cell, specialBlockType);
    if (specialBlockType == EBlockType::SPECIAL_CLEANER) {
        const float angle = ToRadians(Random::Float(0, 360));
        // The cleaner is started by a drag in any direction, to a point 60 away from the middle of
        // its cell.
        return Drag(PointOf(cell), PointOf(cell, Vector2{std::cos(angle), std::sin(angle)} * 60));
    }
    BlockRemovalManager& removal = BlockRemovalManager::it();
    if (removal.IsRemovableBlockByTouch(cell)) removal.RemoveSpecialBlockByTouch(cell);
    else if (const int partner = PartnerOf(cell); partner >= 0) Drag(PointOf(cell), PointOf(partner));
}

void ObstacleStage::Hit(int cell) {
    const bool isLost = InGameController::Instance().Flow()->CurrentStatus() == EInGameFlowState::FAIL;
    ASSERT_FALSE(isLost) << "the board has come to rest without a move, and a bomb would be one";
    if (!EBlockTypeUtil::IsRemovableByAxItem(Board::TypeAt(cell))) return;
    BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::REMOVE_ONLY_AT);
    BlockStableJudgeManager::it().Look();
}

void ObstacleStage::SwingAx(int cell, int hits) {
    // A cell of -1 from AnyCell ends here quietly, like one that the ax can't hit.
    if (cell < 0 || !InGameItemManager::CheckRemovableByRemoveAtItem(cell)) return;
    BlockStableJudgeManager::it().Look();
    InGameItemManager::it().DisplayAxItem(cell, hits, true);
}

// What acts between two turns pauses for some frames, so the board has to be quiet for longer.
testing::AssertionResult ObstacleStage::ComesToRest() {
    constexpr int QUIET_FRAMES = 30;
    testing::AssertionResult isQuiet = testing::AssertionSuccess();
    int quiet = 0;
    // Runs once a frame. Each check is made only if those before it passed, so isQuiet keeps the
    // first reason for unrest. One restless frame sets the count back to zero: 29 quiet frames and
    // a twitch start all over.
    const auto hasRested = [&] {
        Watch();
        isQuiet = IsAtRest();
        if (isQuiet) isQuiet = IsPlayable();
        if (isQuiet) isQuiet = IsOpenToTouches();
        if (isQuiet && Unrest() != "STABLE") isQuiet = testing::AssertionFailure() << Unrest();
        quiet = isQuiet ? quiet + 1 : 0;
        return quiet >= QUIET_FRAMES;
    };
    // When time runs out in a quiet frame, isQuiet holds no reason, so the failure gets a message
    // of its own.
    if (!WaitUntil(hasRested, 90)) return isQuiet ? testing::AssertionFailure() << "it never rests for long" : isQuiet;

    // Rest alone doesn't prove order: a block may be stuck in its removal, believe that it is in
    // another cell, or be drawn out of place. These are EXPECTs, so one pass reports all such
    // cells, while the result still says that the board rests.
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const Ref<Block> block = Board::At(cell);
        if (!block) continue;
        EXPECT_FALSE(block->IsRemoving()) << "cell " << cell << " is dead, with a block of type " << block->Type();
        EXPECT_EQ(block->Index(), cell) << "type " << block->Type();
        EXPECT_FALSE(block->GetComponent<CanvasGroup>()) << "type " << block->Type() << " still comes into view";
        if (!EBlockTypeUtil::IsSlidableBlock(block->Type())) continue;
        EXPECT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(cell)) << "cell " << cell;
    }
    return testing::AssertionSuccess();
}

void ObstacleStage::Watch() {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const BoardLayer& floors = *LayerManager::it().BoardLayer();
    // Only new entries get INT_MIN, so this fills the lists at the first call and keeps them
    // later. No type is INT_MIN, so at first each cell counts as changed.
    _lastBlocks.resize(size_t(BoardSize::cells), INT_MIN);
    _lastFloors.resize(size_t(BoardSize::cells), INT_MIN);
    int *lastBlock = _lastBlocks.data(), *lastFloor = _lastFloors.data();
    for (int cell = 0; cell < BoardSize::cells; ++cell) {  // a set is too slow to be asked for each cell in each frame
        if (const int type = blocks.GetBlockTypeAt(cell); type != lastBlock[cell])
            seenBlocks.insert(lastBlock[cell] = type);
        if (const int type = floors.GetTypeAt(cell); type != lastFloor[cell]) seenFloors.insert(lastFloor[cell] = type);
    }
    // Called last, so that it finds the seen types up to date with this frame.
    if (everyFrame) everyFrame();
}
