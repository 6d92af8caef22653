#include "Board.h"
#include "data/PTEnums.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/stage/StageFileExporter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/StartPopup.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/items/tamsin/InGameItemTamsin.h"
#include "stage/items/tamsin/PanelTamsinHelp.h"
#include "world/talk/PopupTalkBox.h"

// A player of the local server who taps their way into a stage.
class Boosters : public StartPopup {
protected:
    static constexpr int AX = PTEnums::INGAME_AX;

    static InGameTurnCounter& Turns() { return *InGameController::Instance().TurnCounter(); }
    static Vector2 PointOf(int cell) { return WindowPoint(Coordinate::ToBlockPosition(cell)); }
    static void TapCell(int cell) {
        Tap(PointOf(cell));
        Frames(2);
    }
    static void TapAxButton() {
        Tap(WindowPoint(GameObject::Find("itemRemoveAtInfo")->transform->Position()));
        Frames(2);
    }
    static bool Shows(const char* name) { return bool(GameObject::Find(name)); }
    static std::string AxCount() {
        return GameObject::Find("itemRemoveAtInfo")->GetComponentsInChildren<Label>().at(0)->GetText();
    }
    static int CountStripes() {
        return Board::Count(EBlockType::SPECIAL_MATCH_4_V) + Board::Count(EBlockType::SPECIAL_MATCH_4_H);
    }
    static bool ComesToRest() {
        return WaitUntil([] {
            return !BlockStableJudgeManager::it().StableJudgeRequired() && IsPlayable() &&
                   InGameController::Instance().Touch()->CheckTouchable() &&
                   BlockStableJudgeManager::it().CheckStable(true) == EBlockStableJudgeResult::STABLE;
        });
    }
    static void Move() {
        ASSERT_TRUE(BlockBoardManager::it().CheckMatchingBlockExist());
        const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
        if (hint.isSpecialBlock) TapCell(hint.targetIndex);
        else Drag(PointOf(hint.targetIndex), PointOf(hint.indexToSwap));
        Wait(0.4);
    }
    void Film(const std::string& name, int pictures, double seconds) {
        for (int i = 0; i < pictures; ++i, Wait(seconds)) Picture(name + Text::Format("{0:00}", i));
    }
};

TEST_F(Boosters, ChosenOnesComeOntoTheBoardAndGoOffAtATap) {
    Reach(16);
    Open();
    for (const int item : {FERROW, CLEANER, SKUNK, ZUDAVU}) TapSlot(item);
    TapOn("BTN_start");
    ASSERT_TRUE(WaitUntil([]() -> bool { return InGame::isInitialized; }));
    TapAxButton();
    EXPECT_EQ(Items().ActiveItem(), -1) << "not during the opening";
    Film("opening", 18, 0.45);
    ASSERT_TRUE(ComesToRest());
    Wait(0.5);

    EXPECT_EQ(Turns().RemainTurn(), Turns().InitialTurnCount() + 2);
    EXPECT_TRUE(Items().RedCleanerActive());
    for (const int item : {FERROW, CLEANER, SKUNK, ZUDAVU}) EXPECT_EQ(Items().GetItemUsedCount(item), 1) << item;
    ASSERT_EQ(Board::Count(EBlockType::SPECIAL_ZUDAVU), 2);
    ASSERT_EQ(Board::Count(EBlockType::SPECIAL_SKUNK), 1);

    for (const auto& [type, left] : {std::pair{EBlockType::SPECIAL_ZUDAVU, 1}, {EBlockType::SPECIAL_SKUNK, 0}}) {
        const int cell = Board::CellsWith(type).at(0);
        TapCell(cell);
        Film("blast" + Text::From(int(type)), 3, 0.14);
        ASSERT_TRUE(ComesToRest());
        EXPECT_EQ(Board::Count(type), left) << "a blast passes over the others";
        EXPECT_TRUE(Board::At(cell)) << "refilled";
    }
}

TEST_F(Boosters, TheAxIsArmedCancelledUsedAndPaidUntilNoneIsLeft) {
    Reach(5);
    Open();
    PressPlay();
    Wait(1);
    const int owned = Owned(AX), turns = Turns().RemainTurn();
    ASSERT_GT(owned, 1);
    EXPECT_EQ(AxCount(), Text::From(owned));

    // Before the first move, while an event may still change the board.
    LayerManager::it().EffectLayer()->DisplaySecondCharacterMotion({});
    LayerManager::it().InGameUI()->ItemRemoveAtInfo()->OnClicked();
    EXPECT_NE(Items().ActiveItem(), AX);
    Frames(5);

    TapAxButton();
    EXPECT_TRUE(Items().ActiveItem() == AX && Shows("imgCountSelectedBg"));
    const auto gear = GameObject::Find("btnSetting")->GetComponent<Button>();
    Frames(1);
    EXPECT_FALSE(gear->interactable) << "it does nothing now";
    EXPECT_LT(gear->GetComponent<CanvasGroup>()->alpha, 1) << "and looks so";
    Move();
    Picture("ax_armed");
    EXPECT_EQ(Turns().RemainTurn(), turns) << "no swaps while it is armed";
    TapAxButton();
    EXPECT_FALSE(Items().ActiveItem() == AX || Shows("imgCountSelectedBg"));
    Frames(1);
    EXPECT_TRUE(gear->interactable && gear->GetComponent<CanvasGroup>()->alpha == 1);
    EXPECT_EQ(Owned(AX), owned);

    for (int use = 1; use <= owned; ++use) {
        const int cell = Board::CellsWith(1).back();
        const Ref<Block> block = Board::At(cell);
        TapAxButton();
        TapCell(cell);
        EXPECT_EQ(Shows("FX1_itemax1_cutscene"), use == 1);
        if (use == 1) Film("ax", 8, 0.15);
        EXPECT_TRUE(WaitUntil([&] { return Board::At(cell) != block; }, 1));
        ASSERT_TRUE(ComesToRest());
        Wait(0.8);
        EXPECT_TRUE(Board::At(cell)) << "refilled";
        EXPECT_EQ(Owned(AX), owned - use);
    }
    EXPECT_EQ(Turns().RemainTurn(), turns);
    EXPECT_TRUE(Shows("imgPlus") && Shows("cover"));
    Picture("ax_none");

    TapAxButton();
    ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    Give("3:3011:11");
    Top()->Exit();
    Wait(2);
    EXPECT_EQ(AxCount(), "11");
    EXPECT_TRUE(Items().ActiveItem() == AX && !Shows("cover")) << "armed after a purchase";
    Picture("ax_bought");
}

// Each stands where no hit changes it. The bomb is a move, so the stage goes on.
TEST_F(Boosters, TheAxStaysArmedOverWhatCannotReact) {
    constexpr int FIRST = 46;  // cell of the row
    const struct {
        const char *what, *things, *row;
        int place;
    } cases[] = {
        {"a closed book whose second cell is taken",
         "goal book 1\nm apple\nB book 2\n  count 3\n  type 2\n  indice m\n  direction right\n", "m 2 3 B w m s", 3},
        {"a cupcake without room to rise", "goal cupcake 3\nC cupcake 2\n", "1 2 w C 3 1 s", 3},
        {"a tram before a jar of candy", "goal tram 9\nT tram\nc candy\nline 2\n  >>>>>>>>...\n", ".TTc2132..s", 0}};
    Reach(5);
    int owned = Owned(AX);
    for (const auto& [what, things, row, place] : cases) {
        SCOPED_TRACE(what);
        const std::string text = Text::Format("name STAGE_5\nturns 20\ncolours 1 2 3\ngoal apple 99\nw crate\ns bomb\n"
                                              "{0}board\n  {1}",
                                              things, row);
        Statics::Instance().stage.Get(5)->data = StageFileExporter::ToText(Board::WithoutPlants(text), true);
        InGameStarter::Start("STAGE_5", 1);
        Frames(2);
        ASSERT_TRUE(WaitUntil(IsPlayable) && ComesToRest());
        Wait(1);
        TapAxButton();
        ASSERT_EQ(Items().ActiveItem(), AX);
        const int type = Board::TypeAt(FIRST + place);
        EXPECT_GT(Board::At(FIRST + place)->transform->Position().z,
                  LayerManager::it().InGameUI()->InGameDimmedLayer()->GetDimmedLayerZPos())
            << "it stays in the dark";
        TapCell(FIRST + place);
        Wait(1);
        Picture("ax_over_" + Text::From(type));
        EXPECT_EQ(Items().ActiveItem(), AX);
        EXPECT_EQ(Owned(AX), owned);

        TapCell(FIRST + 1);
        EXPECT_NE(Items().ActiveItem(), AX);
        EXPECT_EQ(Owned(AX), --owned);
        Wait(2);
    }
}

TEST_F(Boosters, TheAxIsLockedInTheFirstStages) {
    Reach(2);
    Open();
    PressPlay();
    Wait(1);
    TapAxButton();
    Picture("ax_locked");
    EXPECT_TRUE(Shows("imgLock"));
    EXPECT_TRUE(Items().ActiveItem() == -1 && !Top());
}

TEST_F(Boosters, TamsinExplainsHerselfAndThrowsOnceEvenAfterTheLastTurn) {
    Reach(12);
    Give("3:30001:1");
    Open();
    Wait(0.5);
    Picture("tamsin_panel");
    TapOn("BTN_info");
    ASSERT_TRUE(Opens<PopupTalkBox>());
    Wait(3);
    EXPECT_FALSE(Shows("OBJ_missionContainer")) << "four sweets lie in its place";
    Picture("tamsin_talk");
    ASSERT_TRUE(WaitUntil([] {
        if (const auto talk = Cast<PopupTalkBox>(Top()); talk && talk->IsReady()) talk->OnNextBtnClicked();
        return bool(Cast<PopupInGameStart>(Top()));
    }));
    EXPECT_TRUE(Shows("OBJ_missionContainer"));
    Wait(0.6);  // the popup rests after a talk
    TapSlot(FERROW);
    PressPlay();
    Wait(1);
    EXPECT_THAT(Items().GetTamsinEventTurnCount(), testing::AllOf(testing::Ge(3), testing::Le(8)));

    Items().TamsinItem()->SetTurn(1, 0);
    Move();
    Picture("tamsin_in");
    ASSERT_TRUE(WaitUntil([] { return Shows("trailParticle"); }));
    const int stripes = CountStripes();
    Film("tamsin", 4, 0.2);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CountStripes(), stripes + 2);
    EXPECT_FALSE(Shows("InGameItemTamsinCharacter"));
    Move();
    EXPECT_FALSE(Shows("InGameItemTamsinCharacter"));

    InGameStarter::Restart();
    Frames(2);
    ASSERT_TRUE(ComesToRest());
    Wait(1);
    Items().TamsinItem()->SetTurn(1, 0);
    Turns().UpdateTurnByItem(1 - Turns().RemainTurn());
    Move();
    ASSERT_TRUE(WaitUntil([] { return bool(Top()); }));
    Wait(1);
    EXPECT_FALSE(Items().IsEffectDisplaying()) << "a player who goes on can touch the board";
}

TEST_F(Boosters, TamsinOnTheWinningMoveLeavesBeforeTheCelebration) {
    Reach(12);
    Give("3:30001:1");
    Open();
    PressPlay();
    ASSERT_TRUE(ComesToRest());
    Items().TamsinItem()->SetTurn(1, 0);
    Move();
    ASSERT_TRUE(Shows("InGameItemTamsinCharacter"));
    InGameController::Instance().MissionChecker()->ProcessClear();
    ASSERT_TRUE(WaitUntil([] { return Shows("starObject"); }));
    Film("tamsin_wins", 3, 1);
    EXPECT_FALSE(Shows("InGameItemTamsinCharacter"));
    EXPECT_TRUE(WaitUntil([] { return Model().currentStage() == 13; }, 60));
}

TEST_F(Boosters, EndlessSpecialBlocksAreThereFromTheStart) {
    Reach(12);
    Give("3:11002:1");
    Open();
    PressPlay();
    Wait(1);
    EXPECT_GT(LayerManager::it().BlockLayer()->GetRemovableSpecialBlockCount(), 0);
}

class BoostersOnABoard : public ObstacleStage {
protected:
    static InGameItemManager& Items() { return InGameItemManager::it(); }
    static void EquipAll() {
        for (int item = 3001; item <= 3004; ++item)
            Items().EquipPassiveItem(item, InGameItemManager::EEquippedBy::NORMAL);
    }
};

TEST_F(BoostersOnABoard, WithoutRoomTheyAreLeftOutAndTheStageBegins) {
    Enter(8, "turns 9\nB bomb", "    B 1 B");
    EquipAll();
    Play(8);
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_ZUDAVU), 1);
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_SKUNK), 0);
}

TEST_F(BoostersOnABoard, ARestartAtAnyMomentOfTheOpeningLeavesNothingBehind) {
    Play(7);
    for (const double seconds : {1.0, 2.3, 3.1, 4.0, 5.2}) {
        EquipAll();
        InGameStarter::Restart();
        Frames(2);
        ASSERT_TRUE(WaitUntil([]() -> bool { return InGame::isInitialized; }));
        Wait(seconds);
        Items().ClearEquippedPassiiveItem();
        Restart();
        EXPECT_EQ(Turns().RemainTurn(), 25) << seconds;
        EXPECT_FALSE(LayerManager::it().BlockLayer()->HasSpecialBlock(true) || GameObject::Find("InGameItemFerrow"));
        EXPECT_TRUE(ComesToRest());
    }
}

TEST_F(BoostersOnABoard, TheWeatherIsAnnouncedUnlessBoostersCome) {
    for (const bool hasBoosters : {false, true}) {
        if (hasBoosters) EquipAll();
        Enter(8, "turns 20\nrain 15 10");
        Open(8);
        bool isAnnounced = false;
        ASSERT_TRUE(WaitUntil([&] {
            isAnnounced = isAnnounced || GameObject::Find("InGameEnvironmentCharacterEffect");
            return IsPlayable();
        }));
        EXPECT_NE(isAnnounced, hasBoosters);
        Leave();
    }
}

TEST_F(BoostersOnABoard, TamsinsPlanFallsBackPieceByPiece) {
    const struct {
        const char* json;
        int most, earliest, latest;
    } cases[] = {{"no json", 2, 3, 8},
                 {R"({"item":[{"id":"109,103","count":"1"}],"after":2,"in":0})", 3, 2, 2},
                 {R"({"item":[{"id":108,"count":9},{"id":"108","count":"x"},{}],"after":0})", 2, 0, 0}};
    for (const auto& [json, most, earliest, latest] : cases) {
        const auto plan = MakeOwned<InGameItemTamsin>();
        plan->ParseData(json);
        EXPECT_EQ(plan->GetMaxItemCount(), most) << json;
        EXPECT_THAT(plan->TurnCountToCreate(), testing::AllOf(testing::Ge(earliest), testing::Le(latest))) << json;
    }

    const auto unlucky = MakeOwned<InGameItemTamsin>();
    unlucky->SetItem(EBlockType::SPECIAL_CROSS, 1, 0);
    int calls = 0;
    unlucky->Activate([&] { ++calls; });
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(unlucky->HasItem());
}
