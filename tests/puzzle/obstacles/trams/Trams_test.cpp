#include "Board.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/popcorn/PopcornBlock.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "stage/items/InGameItemManager.h"

namespace {

using testing::ElementsAre;

// Two lines cross in the middle. Whoever stands on the crossing makes the other one wait.
constexpr const char* CROSSING = R"(turns    30
colours  star pear drop gem
goal     tram 3

T  tram

line  3 2
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . < < < < < < < < < <
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .

line  3
    . . . . . . . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .
    . . . . . ^ . . . . .

board
    . . o o o . o o o . .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o T T T .
    . o o o o T o o o o .
    . o o o o T o o o o .
    . o o o o T o o o o .
    . . o o o . o o o . .)";

class Trams : public ObstacleStage {
protected:
    // 58 stands for the crossing.
    static std::string TramStage(int number) { return number == 58 ? CROSSING : Written(number); }

    // Rails on the cells 45 to 51, between the tunnels 44 and 52. The bomb is a move, so the stage goes on.
    static StageData Line(const std::string& trains, const std::string& rails, const std::string& things = "") {
        return Board::WithoutPlants("colours 1 2 3\ngoal tram 9\ngoal apple 9\nT tram\nw crate\ns bomb\n" + things +
                                    "line " + trains + "\n  >>>>>>>>...\nboard\n  ." + rails + "..s");
    }

    static Ref<TramBlock> Car(int cell) { return Cast<TramBlock>(Board::At(cell)); }
    static int Collected() { return 9 - MissionManager::it().GetRemainItemCount(EBlockType::TRAM); }
    static bool TramsRest() { return MissionBlockManager::it().TramController()->IsAllTramStable(); }

    static std::vector<int> Cars() {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (Car(cell)) cells.push_back(cell);
        return cells;
    }

    void Drive(int cell, int hits) {
        for (int i = 0; i < hits; ++i) Hit(cell);
        ASSERT_TRUE(WaitUntil(TramsRest, 1.5 + hits));
        for (const int car : Cars())
            EXPECT_EQ(Vector2(Car(car)->transform->LocalPosition()), Coordinate::ToBlockPosition(car));
    }
};

TEST_F(Trams, MoveOneCellForEachHitAndCollectWhatTheyRunOver) {
    const Board board(Line("3", "TTT1213"));
    EXPECT_EQ(Car(47)->TramType(), ETramType::HEAD);
    EXPECT_EQ(Car(46)->TramType(), ETramType::MIDDLE);
    EXPECT_EQ(Car(45)->TramType(), ETramType::TAIL);

    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(46, 47, 48));
    Hit(47);
    Wait(0.8);
    Drive(47, 1);  // in mid-ride
    EXPECT_THAT(Cars(), ElementsAre(48, 49, 50));
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(EBlockType::NORMAL_1), 7);
}

TEST_F(Trams, GetThroughAllThatDoesNotStopThem) {
    using namespace EBlockType;
    for (const int type : {int(SPECIAL_MATCH_4_V), int(SPECIAL_MATCH_4_H), int(SPECIAL_MATCH_LT), int(SPECIAL_RAINBOW),
                           int(SPECIAL_CROSS), int(POPCORN), int(WOOD_LV_5), int(BUSH_LV_5)}) {
        SCOPED_TRACE(type);
        StageData stage = Line("2", "TT12132");
        stage.SetBlockDataAt(47, type);
        const Board board(stage);
        const Ref<TramBlock> head = Car(46);
        Hit(45);
        Wait(8);
        ASSERT_TRUE(TramsRest());
        EXPECT_GE(head->Index(), 47);
        EXPECT_THAT(Cars(), ElementsAre(head->Index() - 1, head->Index()));
        EXPECT_EQ(Collected(), 0);
    }
}

TEST_F(Trams, StopBeforeACrateAndForgetTheirPlans) {
    const Board board(Line("2", "TT1w213"));
    Drive(45, 3);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
    Hit(47);
    EXPECT_TRUE(TramsRest());

    Hit(48);
    Wait(2);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
    Drive(47, 1);
    EXPECT_THAT(Cars(), ElementsAre(47, 48));
}

TEST_F(Trams, StopBeforeABlender) {
    StageData stage = Line("2", "TT23232");
    stage.SetBlockDataAt(48, EBlockType::BLENDER_4);
    const Board board(stage);
    Drive(45, 3);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
    ASSERT_EQ(Board::TypeAt(48), EBlockType::BLENDER_4);
    EXPECT_TRUE(Board::At(48)->IsStable() && !Board::At(48)->IsRemoving());
}

TEST_F(Trams, StopBeforeThePageOfAnOpenBook) {
    StageData stage = Line("2", "TT12132");
    stage.SetBlockDataAt(49, EBlockType::BOOK_LV_1);  // open over 48
    stage.SetBlockDataAt(51, EBlockType::BOOK_PAPER);
    BookData book;
    book.index = 49;
    book.childIndice = {51};
    stage.missionObjectData.bookDatas.push_back(book);
    const Board board(stage);
    Drive(45, 3);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
    EXPECT_EQ(Board::TypeAt(48), EBlockType::EMPTY_BLOCK);
}

// A train crosses a cell in less time than popcorn flies.
TEST_F(Trams, BurstThePopcornThatLandsOnThem) {
    const Board board(Line("2", "TT12132"));
    const Ref<TramBlock> head = Car(46);
    const auto popcorn = Cast<PopcornBlock>(InGameObjectPoolManager::it().GetBlockAt(46, EBlockType::POPCORN));
    popcorn->UpdateBlock();
    EXPECT_TRUE(popcorn->IsRemoving());
    Wait(2);
    ASSERT_EQ(Car(46), head);
    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
}

TEST_F(Trams, CostNobodyAnAxWhileTheyCannotMove) {
    for (const auto& [rails, canMove] :
         {std::pair("TT12132", true), {"TTw2132", false}, {"TTc2132", false}, {"TTp2132", false}}) {
        const Board board(Line("2", rails, "c candy\np apple pretzel\n"));
        for (const int car : {45, 46})
            EXPECT_EQ(InGameItemManager::CheckRemovableByRemoveAtItem(car), canMove) << rails;
    }
}

TEST_F(Trams, TakeNoHitInABend) {
    constexpr int BEND = 28;
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        goal tram 9
        T tram
        s bomb
        line 2
            > > > v .
            . . . v .
            . . . v .
            . . . . .
        board
            . T T o s
            1 2 3 o 1
            2 3 1 o 2
            1 2 3 . 1)"));
    Drive(BEND - 1, 1);
    ASSERT_THAT(Cars(), ElementsAre(BEND - 1, BEND));
    EXPECT_FALSE(InGameItemManager::CheckRemovableByRemoveAtItem(BEND)) << "an ax would be lost";
    EXPECT_TRUE(InGameItemManager::CheckRemovableByRemoveAtItem(BEND - 1));
    Drive(BEND, 1);
    EXPECT_THAT(Cars(), ElementsAre(BEND - 1, BEND));
}

TEST_F(Trams, KeepTheirCarsWhenSomethingLandsOnThem) {
    const Board board(Line("2", "TT12132"));
    const Ref<TramBlock> head = Car(46);
    LayerManager::it().BlockLayer()->ChangeBlock(46, EBlockType::SPECIAL_CROSS);
    EXPECT_EQ(Car(46), head);
    EXPECT_EQ(LayerManager::it().BlockLayer()->GetBlockCountByType(EBlockType::SPECIAL_CROSS, false), 1);
    LayerManager::it().BlockLayer()->RemoveBlockAtWithoutAnimation(46, {});
    LayerManager::it().BlockLayer()->SetBlockAt(46, InGameObjectPoolManager::it().GetBlockAt(46, EBlockType::NORMAL_1));
    ExpectLog(ELog::WARNING, "SetBlockAt");
    EXPECT_EQ(Car(46), head);
    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
}

TEST_F(Trams, RunOverARemoteControlAndItsShark) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        T tram
        R remote
        A shark
            direction top
        s bomb
        line 2
            >>>>>>>>...
        board
            .TT1R1A2..s)"));
    Drive(45, 4);
    EXPECT_THAT(Cars(), ElementsAre(49, 50));
    EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::STABLE);
}

TEST_F(Trams, ComeOutCarByCarAndCountOnceEachAlsoWithOneCar) {
    const Board board(Line("3 1 2", "T212312"));
    Drive(45, 3);
    EXPECT_THAT(Cars(), ElementsAre(46, 47, 48));
    Drive(48, 5);
    EXPECT_THAT(Cars(), ElementsAre(51));
    EXPECT_EQ(Collected(), 0);

    Drive(51, 3);  // more than it needs
    EXPECT_EQ(Collected(), 1);
    EXPECT_THAT(Cars(), ElementsAre(45));
    Drive(45, 7);
    EXPECT_EQ(Collected(), 2);
    Drive(45, 8);
    EXPECT_EQ(Collected(), 3);
    EXPECT_THAT(Cars(), ElementsAre());
}

TEST_F(Trams, WaitInTheirTunnelUntilTheFirstRailIsFree) {
    const Board board(Line("1 2", "w21231T"));
    Drive(51, 1);
    Wait(2);
    EXPECT_THAT(Cars(), ElementsAre());
    Hit(45);
    Wait(2.5);
    EXPECT_THAT(Cars(), ElementsAre(45));
}

TEST_F(Trams, PauseWhileARainbowHoldsTheBoard) {
    const Board board(Line("2", "TT12132"));
    const Ref<TramBlock> head = Car(46);
    Hit(46);
    Wait(0.7);
    BlockSlidingManager::it().StopAllBlock(BlockStopper::EStoppedBy::RAINBOW_BLOCK, [] {});
    Frames(2);
    const float x = head->transform->LocalPosition().x;
    Wait(2);
    EXPECT_EQ(head->transform->LocalPosition().x, x);
    BlockSlidingManager::it().SlideAllStoppedBlock(BlockStopper::EStoppedBy::RAINBOW_BLOCK);
    Drive(46, 0);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
}

TEST_F(Trams, TakeTurnsAtACrossing) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3
T tram
s bomb
line 1
    .....
    .....
    >>>>.
    .....
    .....
line 1
    ..v..
    ..v..
    ..v..
    ..v..
    .....
board
    .....
    ..T..
    .T12.
    ..3..
    s....)"));
    Hit(48);
    Drive(38, 1);
    EXPECT_THAT(Cars(), ElementsAre(48, 49)) << "the first one to start gives way";
    Drive(48, 1);
    EXPECT_THAT(Cars(), ElementsAre(48, 49));
    Drive(49, 1);
    Drive(48, 1);
    EXPECT_THAT(Cars(), ElementsAre(49, 60));
}

TEST_F(Trams, AreLinedUpAgainWhenTheirCellsAreInDisorder) {
    const Board board(Line("3", "1TTT213"));
    const Ref<TramBlock> middle = Car(47);
    middle->SetIndex(-1);  // lost: mended without a stop
    ASSERT_FALSE(middle->Tractor()->CheckExceptionBeforeMove()) << "no car has a plan";
    EXPECT_EQ(middle->Index(), 47);

    middle->SetIndex(48);
    Drive(48, 1);
    ExpectLog(ELog::WARNING, "in disorder");
    EXPECT_FALSE(middle) << "it shared its cell";
    EXPECT_THAT(Cars(), ElementsAre(47, 48));
    Drive(48, 1);
    EXPECT_THAT(Cars(), ElementsAre(47, 48, 49)) << "a new car makes up for it";
    Drive(49, 5);
    EXPECT_EQ(Collected(), 1);
}

TEST_F(Trams, KeepTheirCellsAgainstAnyBlockByTheTableOfTheGame) {
    ASSERT_TRUE(
        TableReader::Read(Statics::Instance(), "systems", Json::Parse(*Files::ReadContent("tables/systems.json"))));
    const Board board(Line("2", "TT12132"));
    LayerManager::it().BlockLayer()->SetBlockAt(45, InGameObjectPoolManager::it().GetBlockAt(45, EBlockType::NORMAL_2));
    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(46, 47));
    EXPECT_EQ(Collected(), 0);
}

TEST_F(Trams, OfOneCarSurviveTheLossOfTheirCell) {
    const Board board(Line("1", "T212312"));
    const Ref<TramBlock> car = Car(45);
    car->SetIndex(3);
    car->Tractor()->AdjustIndexByWarning();
    ExpectLog(ELog::WARNING, "stay where they are");
    EXPECT_EQ(car->Index(), 3);

    car->SetIndex(-1);
    car->Tractor()->CheckExceptionBeforeMove();
    EXPECT_EQ(car->Index(), 45);
    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(46));
}

TEST_F(Trams, GoBackToTheirCellsWhenStoppedHalfWayIntoTheLastTunnel) {
    const Board board(Line("2", "12132TT"));
    Hit(51);
    Wait(0.95);
    MissionBlockManager::it().TramController()->WarningAt(51);
    Drive(51, 0);
    EXPECT_THAT(Cars(), ElementsAre(50, 51));
    Drive(51, 2);
    EXPECT_EQ(Collected(), 1);
}

TEST_F(Trams, StandStillOnALineThatMakesNoSense) {
    StageData stage = Line("1", "T212312");
    TramData line = stage.obstacleData.TramDatas().front();
    line.way.erase(line.way.begin() + 2);
    stage.obstacleData.RemoveTramData(line.index);
    stage.obstacleData.AddTramData(line);

    const Board board(stage);
    ExpectLog(ELog::ERROR, "gap in its rails");
    ExpectLog(ELog::ERROR, "tractors.Count == 0");
    Drive(45, 1);
    EXPECT_THAT(Cars(), ElementsAre(45));
}

TEST_F(Trams, AreRefusedInAWrittenStageThatNoTrainCouldRun) {
    struct Case {
        const char *line, *board, *problem;
    };
    for (const Case& c : {Case{"1\n >>>>.", "oToo.", "no hole"},
                          {"1\n >>>>.", ".T.o.", "no plain floor"},
                          {"1\n >>.>.", ".Too.", "no single beginning"},
                          {"1\n >><..", ".Too.", "in a ring"},
                          {"1 0\n >>>>.", ".Too.", "without cars"},
                          {"1\n >>>>.", ".TTo.", "other cars"},
                          {"2\n >>>>.", ".ToT.", "other cars"},
                          {"2\n >>>>.", ".oTo.", "other cars"},
                          {"2\n >>>>.", ".ooo.", "other cars"}}) {
        SCOPED_TRACE(c.board);
        EXPECT_FALSE(StageText::Read(std::string("colours 1 2\nT tram\nline ") + c.line + "\nboard\n " + c.board));
        ExpectLog(ELog::ERROR, c.problem);
    }
}

// Hits the front car of each line again and again, until all trains are home.
TEST_F(Trams, RideEveryLineOfTheGameToItsEnd) {
    std::set<int> pictures;
    std::set<std::string> tunnels;
    for (int number = 56; number <= 60; ++number) {
        SCOPED_TRACE(number);
        const StageData stage = Board::Read(TramStage(number));
        const Board board(stage);
        for (const auto& part :
             LayerManager::it().ObstacleLayer()->gameObject->GetComponentsInChildren<SpriteRenderer>())
            if (part->sprite) tunnels.insert(part->sprite->name);

        for (int round = 0; round < 60 && !Cars().empty(); ++round) {
            for (const int cell : Cars()) {
                pictures.insert(Car(cell)->TramPainterType());
                const int ahead = Car(cell)->Tractor()->GetNextIndex(cell);
                if (IndexUtil::IsCell(ahead) && !Car(cell)->Tractor()->IsMovableIndex(ahead) && !Car(ahead)) Hit(ahead);
            }
            const std::vector<int> cars = Cars();
            if (!cars.empty()) Hit(cars[size_t(Random::Int(0, int(cars.size())))]);
            ASSERT_TRUE(WaitUntil([] { return IsAtRest() && TramsRest(); }, 60));
        }
        EXPECT_TRUE(MissionManager::it().CheckItemAllCollected(EBlockType::TRAM));
    }
    EXPECT_THAT(pictures, ElementsAre(0, 1, 10, 11, 20, 100, 101, 110, 111, 120));
    EXPECT_THAT(tunnels, testing::IsSupersetOf(
                             {"obstacles_21", "obstacles_22", "obstacles_23", "obstacles_24", "obstacles_25"}));
}

class TramStages : public Trams, public testing::WithParamInterface<int> {};

TEST_P(TramStages, AreAsNewAfterARestartInMidRide) {
    const std::string name = "trams" + std::to_string(GetParam());
    Begin(TramStage(GetParam()));
    const std::vector<int> asNew = Cars();
    Picture(name);
    for (const int cell : asNew) Hit(cell), Hit(cell);
    Wait(2.1);
    Picture(name + "_riding");
    Restart();
    EXPECT_TRUE(ComesToRest());
    EXPECT_EQ(Cars(), asNew);
}

TEST_P(TramStages, BearRoughPlayWithoutACollision) {
    const Log::Recorder log;
    PlayRoughly(TramStage(GetParam()), GetParam());
    EXPECT_FALSE(log.Has(ELog::WARNING, "SetBlockAt"));
    EXPECT_FALSE(log.Has(ELog::WARNING, "disorder"));
}

INSTANTIATE_TEST_SUITE_P(Each, TramStages, testing::Values(57, 58, 60), testing::PrintToStringParamName());

}  // namespace
