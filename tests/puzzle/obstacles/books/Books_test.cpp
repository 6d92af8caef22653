#include "Board.h"
#include "engine/motion/Skeleton.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/books/BookBlock.h"
#include "puzzle/obstacles/books/BookPaperBlock.h"
#include "stage/items/InGameItemManager.h"

namespace {

using namespace EBlockType;

class Books : public ObstacleStage {
protected:
    static std::string Motion(const Ref<Block>& book) {
        return book->gameObject->GetComponentInChildren<Skeleton>(true)->AnimationName();
    }

    static std::vector<int> Papers() {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (Board::TypeAt(cell) == BOOK_PAPER) cells.push_back(cell);
        return cells;
    }

    // A closed book in cell 49, in a row from 46 to 52.
    static StageData Shelf(std::string_view direction, std::string_view row) {
        return Board::WithoutPlants("colours 1 2 3\ngoal book 1\nw crate\np pretzel\nm apple\ns bomb\n"
                                    "B book 2\n  count 3\n  type 2\n  indice m\n  direction " +
                                    std::string(direction) + "\nboard\n  " + std::string(row));
    }
};

TEST_F(Books, OpenThrowTheirPapersAndGoWithTheLastOne) {
    const Board board(Shelf("right", "m 2 3 B 2 m s"));  // the bomb is a move, so the stage goes on
    const Ref<Block> book = Board::At(49);
    Hit(49);
    Frames(10);
    Hit(49);
    EXPECT_EQ(Motion(book), "b_open_0");
    EXPECT_EQ(book->Type(), BOOK_LV_2);
    Wait(1);
    EXPECT_EQ(book->Type(), BOOK_LV_1);
    EXPECT_EQ(Board::TypeAt(50), EMPTY_BLOCK);
    ASSERT_EQ(Papers(), (std::vector{46, 51})) << "as many as it has cells for";
    EXPECT_EQ(Cast<BookPaperBlock>(Board::At(46))->BookType(), 2);

    Hit(46);
    Wait(0.4);
    EXPECT_NE(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::STABLE);
    Wait(0.2);
    EXPECT_EQ(Motion(book), "b_create_0");
    Wait(1);
    EXPECT_EQ(Motion(book), "b_idle_1");

    LayerManager::it().BlockLayer()->RemoveBlockAtWithoutAnimation(51, {});
    ExpectLog(ELog::ERROR, "OnOverwrittenByOtherBlockCreation - 51");
    Wait(1.5);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(BOOK_LV_1), 1);
    EXPECT_FALSE(Board::At(49) || Board::At(50)) << "without a goal panel to fly to, it frees both cells all the same";
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Books, CostNobodyAnAxWhileTheyCannotOpen) {
    for (const auto& [row, hasRoom] : {std::pair("m 2 3 B 2 m s", true), {"m 2 3 B w m s", false}}) {
        const Board board(Shelf("right", row));
        EXPECT_EQ(InGameItemManager::CheckRemovableByRemoveAtItem(49), hasRoom) << row;
    }
}

TEST_F(Books, GetAPaperBackThatGoesUnder) {
    const Board board(Shelf("right", "m 2 3 B 2 m s"));
    Hit(49);
    Wait(2);
    ASSERT_EQ(Papers(), (std::vector{46, 51}));
    Hit(51);
    LayerManager::it().BlockLayer()->Sink(46);
    Wait(2);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(BOOK_LV_1), 1);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Books, LeaveFromUnderALock) {
    for (const char* lock : {"pretzel 2", "wrap"}) {
        SCOPED_TRACE(lock);
        const Board board(Board::WithoutPlants("colours 1 2 3\ngoal book 1\nP paper\ns bomb\nc 1 " + std::string(lock) +
                                               "\nB book " + lock + "\n  indice P\nboard\n  1 c B 2 P 3 s"));
        ASSERT_EQ(Board::TypeAt(47), EMPTY_BLOCK);
        Hit(50);
        Wait(3);
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(BOOK_LV_1), 1);
        EXPECT_FALSE(Board::At(47) || Board::At(48));
        EXPECT_TRUE(IsAtRest());
    }
}

TEST_F(Books, StayShutWithoutRoom) {
    struct Case {
        const char *direction, *row, *motion;
        int cell = 49;
    };
    for (const Case& c : {Case{"left", "m 2 w B 2 m 3", "fail_0"},
                          {"right", "m 2 3 B p m 3", "b_fail_0"},
                          {"left", "B 2 3 m 2 3 m 2 3 m 2", "fail_0", 44}}) {
        SCOPED_TRACE(c.row);
        const Board board(Shelf(c.direction, c.row));
        Hit(c.cell);
        EXPECT_EQ(Motion(Board::At(c.cell)), c.motion);
        Wait(1);
        EXPECT_TRUE(Motion(Board::At(c.cell)).ends_with("idle_0"));
        EXPECT_EQ(Board::TypeAt(c.cell), BOOK_LV_2);
        EXPECT_TRUE(IsAtRest());
    }
}

TEST_F(Books, CountAtOnceWhenNoPaperHasRoom) {
    const Board board(Shelf("right", "w w w B 2 w w"));
    Hit(49);
    Wait(2);
    ExpectLog(ELog::WARNING, "종이를 생성할 인덱스가 없습니다");
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(BOOK_LV_1), 1);
    EXPECT_FALSE(Board::At(49) || Board::At(50));
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Books, DoNothingWithoutARecord) {
    const Board board(Board::WithoutPlants("colours 1 2 3\nB block 567\nboard\n  1 B 2"));
    ExpectLog(ELog::ERROR, "The book in cell 49 has no papers");
    Hit(49);
    Wait(1.5);
    EXPECT_EQ(Board::TypeAt(49), BOOK_LV_2);
    EXPECT_TRUE(Papers().empty());
}

TEST_F(Books, ThatStartOpenOwnThePapersOnTheirCellsAndFlyToThePanel) {
    ASSERT_NO_FATAL_FAILURE(Begin(Written(25)));
    constexpr int OPEN_BOOK = 91;
    const Ref<Block> book = Board::At(OPEN_BOOK);
    EXPECT_EQ(Board::TypeAt(OPEN_BOOK - 1), EMPTY_BLOCK);
    ASSERT_EQ(Papers().size(), 2u);
    Picture("books_start");

    for (const int paper : Papers()) Hit(paper);
    ASSERT_TRUE(WaitUntil([&] { return book->IsRemoving(); }, 1));
    Wait(1.3);
    Picture("books_flight");
    const InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    EXPECT_EQ(panel.GetMissionItemCurrentUICount(BOOK_LV_1), 0);
    Wait(0.2);
    EXPECT_EQ(panel.GetMissionItemCurrentUICount(BOOK_LV_1), 1);
    EXPECT_EQ(book->transform->Parent(), panel.GetMissionItemTransform(BOOK_LV_1).Get());
    ASSERT_TRUE(ComesToRest());
    EXPECT_TRUE(Board::At(OPEN_BOOK) && Board::TypeAt(OPEN_BOOK - 1) != EMPTY_BLOCK);
}

TEST_F(Books, BearRoughPlay) {
    for (const int stage : {25, 29}) PlayRoughly(Written(stage));
    for (const int type : {BOOK_LV_1, BOOK_LV_2, BOOK_PAPER}) EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
