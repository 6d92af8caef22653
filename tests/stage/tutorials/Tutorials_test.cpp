#include <cstdlib>
#include <set>

#include "Setting.h"
#include "app/AppManager.h"
#include "assets/Installed.h"
#include "data/PTEnums.h"
#include "data/model/records/Item.h"
#include "data/model/records/StageInfo.h"
#include "engine/Input.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/templates/Template.h"
#include "engine/values/Json.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "stage/StageScene.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameStageInfo.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/InGamePassiveItemTargeter.h"
#include "stage/records/Attempt.h"
#include "stage/tutorials/InGameTutoCharacter.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutoSpecialBubbleType0.h"
#include "stage/tutorials/InGameTutorialLayer.h"
#include "stage/tutorials/InGameTutorialSceneImporter.h"
#include "tools/journey/Sight.h"
#include "ui/BalancedLines.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

using Importer = InGameTutorialSceneImporter;

class Tutorials : public StageScene {
protected:
    // Cell 38 goes down into a line of apples. A bomb lies at 61.
    static constexpr const char* BOARD = "    2 3 1 4 5\n    3 1 2 1 4\n    4 5 3 B 2\n";
    static constexpr int APPLE = 38, GAP = 49, BOMB = 61;

    Tutorials() { UseTexts(std::getenv("KOREAN") ? "ko" : "en"); }

    static InGameTutoManager& Tutorial() { return InGameTutoManager::it(); }
    static Ref<Block> BlockAt(int cell) { return LayerManager::it().BlockLayer()->GetBlockAt(cell); }

    static void Begin(const std::string& scenes, const std::string& more = "") {
        const Json json = Json::Parse("{" + more + "\"scene_datas\": [" + scenes + "]}");
        Enter(7, "turns 25\nB bomb", BOARD).tutorial_data = Importer::Compress(json);
        Play(7);
    }
    static void BeginWritten(int number) {
        ServerStatics::Stage& row = Enter(number);
        const auto stage = StageText::Read(Files::ReadContent("stages/" + row.id + ".stage").value());
        row.data = StageFileExporter::ToText(stage.value(), true);
        row.tutorial_data =
            Importer::Compress(Json::Parse(*Files::ReadContent(Importer::ResourcePath(number, 1), {".json"})));
        Play(number);
    }

    // That a player answers. The aim of the cleaner belongs to the press that takes it.
    static size_t ScenesOf(int number) {
        const auto scenes = Importer().Import(number);
        return size_t(std::ranges::count_if(
            scenes, [](auto& scene) { return !scene.WaitsFor(EIngameTutoStatus::CLEANER_DRAG_TUTO); }));
    }

    static bool Listens() {
        return WaitUntil([] { return !Tutorial().IsPlaying() || Sight::Lesson(); }, 20) && Tutorial().IsPlaying();
    }
    static void Follow() {
        const auto move = Sight::Lesson();
        ASSERT_TRUE(move);
        const InGameTutoSceneData* scene = Tutorial().CurrentScene();
        move->from == move->to ? Tap(move->from) : Drag(move->from, move->to);
        ASSERT_TRUE(WaitUntil([&] { return Tutorial().CurrentScene() != scene; }, 20));
    }
    static void Press(const char* button) {
        ASSERT_TRUE(WaitUntil([&] { return bool(Sight::Find(Sight::Buttons(), button)); }, 3)) << button;
        Tap(*Sight::Find(Sight::Buttons(), button));
    }
    static void GiveHammer() {
        const auto hammer = std::make_shared<ServerDatas::Item>();
        hammer->item_id = PTEnums::INGAME_AX;
        hammer->count = 1;
        ServerModel::Instance().item_set.Set("3011", hammer);
    }

    static void TakeHammerInItsLesson() {
        GiveHammer();
        BeginWritten(4);
        for (int scene = 0; scene < 3; ++scene) {
            ASSERT_TRUE(Listens());
            ASSERT_NO_FATAL_FAILURE(Follow());
        }
        ASSERT_TRUE(Listens());
        ASSERT_EQ(InGameItemManager::it().ActiveItem(), PTEnums::INGAME_AX);
    }

    // WIDTH is for another window.
    static void OpenForPictures() {
        if (WantsPictures()) OpenWindow(std::getenv("WIDTH") ? std::atoi(std::getenv("WIDTH")) : 1136, 640);
    }

    // How much of the cell lies below what is drawn there.
    static float HiddenShare(int cell, const Rect& above) {
        const float size = Coordinate::ToBlockPosition(1).x - Coordinate::ToBlockPosition(0).x;
        const Vector2 corner = Coordinate::ToBlockPosition(cell) - Vector2(size, size) / 2;
        const auto common = [size](float from, float other, float end) {
            return std::clamp(std::min(from + size, end) - std::max(from, other), 0.f, size) / size;
        };
        return common(corner.x, above.x, above.Right()) * common(corner.y, above.y, above.Top());
    }
    static Rect DrawnBy(Skeleton& figure) {
        constexpr float MIDDLE = 5000;  // what is drawn beyond the picture is left out
        DrawList list;
        list.Clear({{.origin = {MIDDLE, MIDDLE, 0}}, false, {}, int(2 * MIDDLE), int(2 * MIDDLE)});
        figure.Draw(list);
        const auto [left, right] = std::ranges::minmax(list.Points(), {}, &DrawList::Point::x);
        const auto [bottom, top] = std::ranges::minmax(list.Points(), {}, &DrawList::Point::y);
        return {left.x - MIDDLE, bottom.y - MIDDLE, right.x - left.x, top.y - bottom.y};
    }
    // In windows of each shape that the game knows.
    static void ExpectToSeeAllThatIsLit() {
        constexpr float MOST_HIDDEN = 0.3f, EDGE = 8;  // units that a hand may reach beyond the window
        for (const double shape : {Screen::NARROWEST, 1136.0 / 640, Screen::WIDEST}) {
            const int height = 300, width = int(height * shape + 0.5);
            DrawingDevice::ResizeWindow(width, height);
            Frames(2);
            std::vector<Rect> drawn;
            for (const auto& bubble : GameObject::FindComponents<InGameTutoBubble>())
                drawn.push_back(
                    bubble->transform->Find("container/bubble")->GetComponent<RectTransform>()->WorldRect());
            for (const auto& speaker : GameObject::FindComponents<InGameTutoCharacter>())
                drawn.push_back(DrawnBy(*speaker->gameObject->GetComponentInChildren<Skeleton>()));
            for (const Rect& area : drawn) {
                const Vector2 corner = WindowPoint(Vector2(area.x, area.y)),
                              other = WindowPoint(Vector2(area.Right(), area.Top()));
                if (other.x < 0 || corner.x > width) continue;  // a speaker of another scene
                EXPECT_GE(corner.x, -EDGE);
                EXPECT_LE(other.x, width + EDGE);
                for (const auto& [cell, w, h] : Tutorial().CurrentScene()->punchInfos)
                    if (IndexUtil::IsCell(cell))
                        EXPECT_LT(HiddenShare(cell, area), MOST_HIDDEN)
                            << "of cell " << cell << " in a window of " << shape;
            }
        }
    }

    const std::string TALK = R"({"dimmed_required": true, "punch_indice": [61, 10001], "scene_transition_triggers": [5],
        "touchable_indice": [61], "block_punch_scale": [{"index": 61, "scale": 0.5}], "character_v2": {"label": "talk1"},
        "special_bubble": {"text_id": "TUTORIAL_SKIP", "width": 300, "height": 200, "image_id": [1, 2]}})";
    const std::string SWAP =
        R"({"touchable_indice": [38, 49], "swapped_index": [38, 49], "scene_transition_triggers": [1]})";
    const std::string HOLD =
        R"({"touchable_indice": [38, 49], "swapped_index": [38, 49], "scene_transition_triggers": [8]},
                                {"swapped_index": [38, 49], "scene_transition_triggers": [5, 9]})";
};

TEST_F(Tutorials, OnlyTheMoveThatIsAskedForIsTaken) {
    Begin(SWAP + "," + TALK);
    Tap(PointOf(BOMB));
    Drag(PointOf(BOMB), PointOf(BOMB + 1));
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_EQ(Turns().RemainTurn(), 25);
    EXPECT_FALSE(PopupManager::Instance().topPopup());

    Drag(PointOf(GAP), PointOf(APPLE));
    ASSERT_TRUE(WaitUntil([] { return Tutorial().IsWatingForIdle(); }, 1));
    EXPECT_EQ(Turns().RemainTurn(), 24);
    ASSERT_TRUE(WaitUntil([] { return Tutorial().IsWatingFor(EIngameTutoStatus::TOUCH_SCREEN); }));
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Tutorials, ATapInAHoleGoesOnAndTheEndLeavesNothingBehind) {
    Begin(TALK + "," + TALK);
    const InGameTutoSceneData* first = Tutorial().CurrentScene();
    Tap(PointOf(BOMB));
    EXPECT_EQ(Tutorial().CurrentScene(), first) << "the bubble was still opening";
    ASSERT_TRUE(Listens());
    Tap(PointOf(BOMB));
    ASSERT_TRUE(Listens());
    EXPECT_NE(Tutorial().CurrentScene(), first);
    EXPECT_EQ(GameObject::FindComponents<InGameTutoSpecialBubbleType0>().size(), 1u);
    EXPECT_GT(BlockAt(BOMB)->transform->LocalScale().x, 1);

    Tap(PointOf(BOMB));
    Wait(0.7);
    EXPECT_FALSE(Tutorial().IsPlaying());
    EXPECT_EQ(Turns().RemainTurn(), 25) << "the last tap fired the bomb";
    EXPECT_EQ(BlockAt(BOMB)->transform->LocalScale().x, 1);
    EXPECT_FALSE(GameObject::FindComponent<InGameTutorialLayer>() || GameObject::Find("Tobble"));
    EXPECT_TRUE(LayerManager::it().InGameUI()->StageInfo()->MissionPanelMask());
}

TEST_F(Tutorials, AHeldSwapMatchesOnceWhetherTappedOrSkipped) {
    UseSetting("ingame_tutorial_skip_visible", "1");
    for (const auto& [taps, skips] : {std::pair{2, false}, {0, true}, {1, true}}) {
        Begin(HOLD);
        Follow();
        Wait(1);
        EXPECT_EQ(Turns().RemainTurn(), 25);
        EXPECT_EQ(BlockAt(GAP)->Type(), EBlockType::NORMAL_1);
        for (int i = 0; i < taps; ++i) Tap(PointOf(0));
        if (skips) Press("BTN_skipTutorial");
        EXPECT_TRUE(WaitUntil([] { return !Tutorial().IsPlaying() && IsAtRest(); }));
        EXPECT_EQ(Turns().RemainTurn(), 24);
        Leave();
    }
}

TEST_F(Tutorials, NoSceneWaitsForWhatCannotCome) {
    const std::pair<const char*, std::string> CASES[] = {
        {"no match", R"({"touchable_indice": [36, 37], "swapped_index": [36, 37], "scene_transition_triggers": [8]},
                        {"swapped_index": [36, 37], "scene_transition_triggers": [5, 9]})"},
        {"no special block", R"({"touchable_indice": [49], "scene_transition_triggers": [2]})"},
        {"no hammer", R"({"touchable_indice": [10003], "scene_transition_triggers": [102]},
                         {"touchable_indice": [49], "scene_transition_triggers": [4]})"},
        {"no cleaner",
         R"({"touchable_indice": [49], "scene_transition_triggers": [7]}, {"scene_transition_triggers": [101]})"},
        {"a lock that outlasts the delay", R"({"delay": 0.2, "scene_transition_locking_time": 0.5})"},
        {"closes itself", R"({"auto_close": true}, {"scene_transition_triggers": [5]})"},
    };
    for (const auto& [name, scenes] : CASES) {
        Begin(scenes);
        EXPECT_TRUE(WaitUntil([] { return !Tutorial().IsPlaying(); }, 1)) << name;
        EXPECT_EQ(Turns().RemainTurn(), 25) << name;
        Leave();
    }
}

TEST_F(Tutorials, ASceneFollowsTheSweetThatTheSwapHasMade) {
    const Json json = Json::Parse("{\"scene_datas\": [" + SWAP + R"(,
        {"dimmed_required": true, "punch_indice": [49], "touchable_indice": [49], "hint_info": {"src": 49},
         "finger": {"index": 49, "label": "tap"}, "scene_transition_triggers": [2]}]})");
    // Four apples make a striped sweet. The pears beside them go then, and at last the stars below it.
    Enter(7, "turns 25\ncolours 1 2 3 4 5",
          "    4 5 4 3 5\n"
          "    5 4 1 2 4\n"
          "    4 1 5 1 1\n"
          "    5 4 4 2 5\n"
          "    4 3 3 2 4\n")
        .tutorial_data = Importer::Compress(json);
    Play(7);
    Follow();
    ASSERT_TRUE(Listens());
    const InGameTutoSceneData& scene = *Tutorial().CurrentScene();
    const int fallen = scene.fingerData->index;
    EXPECT_GT(fallen, GAP);
    EXPECT_TRUE(BlockAt(fallen)->IsSpecialBlock());
    EXPECT_EQ(scene.hintInfo->targetIndex, fallen);
    ASSERT_EQ(scene.punchInfos.size(), 1u);
    EXPECT_EQ(scene.punchInfos[0].index, fallen);
    Tap(PointOf(GAP));
    EXPECT_EQ(Turns().RemainTurn(), 24);
    Tap(PointOf(fallen));
    EXPECT_TRUE(WaitUntil([] { return Turns().RemainTurn() == 23 && !Tutorial().IsPlaying(); }));
}

TEST_F(Tutorials, ABoosterLandsBesideTheMoveOfALesson) {
    Begin(R"({"touchable_indice": [38, 49], "swapped_index": [38, 49], "scene_transition_triggers": [1],
              "dimmed_required": true, "punch_indice": [38, 48, 49, 50]})");
    std::vector<int> taken;
    while (taken.size() < 8) taken.push_back(InGamePassiveItemTargeter().GetTarget(3001, taken));
    for (const int cell : {38, 48, 49, 50}) EXPECT_EQ(std::ranges::count(taken, cell), 0) << cell;
}

TEST_F(Tutorials, AStageThatItsMovesHaveWonIsClearedAtItsEnd) {
    const auto isCleared = [] { return InGameController::Instance().MissionChecker()->IsProcessingClear(); };
    Enter(7, "turns 25\ngoal apple 3\nB bomb", BOARD).tutorial_data =
        Importer::Compress(Json::Parse("{\"scene_datas\": [" + SWAP + "," + TALK + "]}"));
    Play(7);
    Follow();
    ASSERT_TRUE(Listens());
    Wait(1);
    EXPECT_FALSE(isCleared());
    EXPECT_TRUE(Attempt::IsWon()) << "also for whoever closes the game now";
    Follow();
    EXPECT_TRUE(WaitUntil([&] { return !Tutorial().IsPlaying() && isCleared(); }, 0.5));
}

TEST_F(Tutorials, WhoeverLeavesAWonStageInTheMiddleOfItsLessonHasClearedIt) {
    const std::string tapBomb = R"({"touchable_indice": [61], "scene_transition_triggers": [2]})";
    Enter(7, "turns 25\ngoal apple 3\nB bomb", BOARD).tutorial_data =
        Importer::Compress(Json::Parse("{\"scene_datas\": [" + SWAP + "," + tapBomb + "]}"));
    Play(7);
    Follow();
    ASSERT_TRUE(Listens());
    LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked();
    Press("BTN_quit");
    EXPECT_TRUE(WaitUntil([] { return InGameController::Instance().MissionChecker()->IsProcessingClear(); }, 1));
    EXPECT_TRUE(Attempt::IsWon());
    EXPECT_TRUE(WaitUntil([] { return !Tutorial().IsPlaying(); }, 0.5));
}

TEST_F(Tutorials, TheLastMoveOfAStageEndsItInTheMiddleOfALesson) {
    Enter(7, "turns 1\ngoal apple 3\nB bomb", BOARD).tutorial_data =
        Importer::Compress(Json::Parse("{\"scene_datas\": [" + SWAP + "," + TALK + "]}"));
    Play(7);
    Follow();
    EXPECT_FALSE(Tutorial().IsPlaying());
    EXPECT_TRUE(InGameController::Instance().MissionChecker()->IsProcessingClear());
    EXPECT_TRUE(WaitUntil([] { return !GameObject::FindComponent<InGameTutorialLayer>(); }, 0.5)) << "its darkness";
}

TEST_F(Tutorials, ALaterOneBeginsAtItsTurn) {
    Begin(TALK, R"("begin_turn": 24,)");
    EXPECT_FALSE(Tutorial().IsPlaying());
    Wait(0.1);
    Drag(PointOf(APPLE), PointOf(GAP));
    EXPECT_TRUE(WaitUntil([] { return Tutorial().IsPlaying(); }));
    EXPECT_EQ(Turns().RemainTurn(), 24);
}

TEST_F(Tutorials, WhoGetsOne) {
    Begin(TALK);
    const auto has = [](int currentStage, const std::string& duplicates = "") {
        UseSetting("ingame_duplicate_tutorial_id", duplicates);
        ServerModel::Instance().stage_info = std::make_shared<ServerDatas::StageInfo>();
        ServerModel::Instance().stage_info->current_stage = currentStage;
        return Tutorial().HasTutorial();
    };
    const int hammer = InGameItemManager::it().GetItemUnlockStage(PTEnums::INGAME_AX);
    const int pins = InGameItemManager::it().GetItemUnlockStage(3001);
    EXPECT_TRUE(has(30, "30:31,30:8"));
    EXPECT_FALSE(has(30, "5:4,30:8"));
    EXPECT_FALSE(has(hammer));
    GiveHammer();
    EXPECT_TRUE(has(hammer));
    EXPECT_FALSE(has(pins));

    // After the introduction of a booster it is due until it has ended, also when the game was closed in between.
    Tutorial().SetItemTutorialMode();
    Tutorial().PreLoadTutorialData();
    Tutorial().Clear();
    LocalDataManager::Instance().Init("player");
    for (const bool isSkipped : {false, true}) {
        EXPECT_TRUE(has(pins));
        Tutorial().PreLoadTutorialData();
        Tutorial().ShowTutorial();
        ASSERT_TRUE(Listens());
        if (isSkipped) Tutorial().SkipTutorial();
        else Follow();
        EXPECT_FALSE(has(pins));
        Tutorial().SetItemTutorialMode();
    }
}

TEST_F(Tutorials, OneWhoseStageStillOpensStaysBehindWhenThePlayerIsSentToTheTitle) {
    Enter(7).tutorial_data = Importer::Compress(Json::Parse("{\"scene_datas\": [" + TALK + "]}"));
    Open(7);
    ASSERT_TRUE(WaitUntil([]() -> bool { return Tutorial().TutoPreloaded(); }));
    ASSERT_FALSE(InGame::isInitialized);
    AppManager::GoToTitle(false);
    EXPECT_FALSE(Tutorial().TutoPreloaded());
}

TEST_F(Tutorials, TheHammerStrikesInTheLight) {
    TakeHammerInItsLesson();
    Tap(Sight::Lesson()->from);
    EXPECT_TRUE(WaitUntil([] { return Tutorial().IsWatingForIdle(); }, 0.2)) << "it swings behind the darkness";
}

TEST_F(Tutorials, WhoeverSkipsTheHammersLessonHasPutItDown) {
    UseSetting("ingame_tutorial_skip_visible", "1");
    TakeHammerInItsLesson();
    Press("BTN_skipTutorial");
    EXPECT_TRUE(WaitUntil([] { return !Tutorial().IsPlaying(); }, 0.2));
    EXPECT_LT(InGameItemManager::it().ActiveItem(), 0);
}

TEST_F(Tutorials, ADamagedOneLeavesTheStagePlayable) {
    Enter(7).tutorial_data = "QlpoOQ==";
    Play(7);
    ExpectLog(ELog::ERROR, "A tutorial can't be read");
    EXPECT_FALSE(Tutorial().IsPlaying());
}

TEST_F(Tutorials, ThePagesAboutTheCleanerTurnInOnePopup) {
    OpenForPictures();
    Play(7);
    for (const std::string last : {"BTN_start", "BTN_close"}) {
        Tutorial().ShowCleanerImageTutorial();
        for (const std::string title : {"1", "4", "7"}) {
            Wait(0.7);
            ASSERT_EQ(Sight::TopPopup(), "PopupInGameImageTuto");
            EXPECT_EQ(Tutorial().GetImagePopupData()->titleId, "TUTORIAL_CLEANER_" + title);
            Picture("page_" + title);
            Press(title == "7" ? last.c_str() : "BTN_start");
        }
        EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup().empty() && !Tutorial().IsPlaying(); }, 2)) << last;
    }
}

TEST_F(Tutorials, TheGaugeOpensItsPagesAlsoWhileALessonPointsAtIt) {
    Begin(R"({"dimmed_required": true, "punch_indice": [10002], "scene_transition_triggers": [5]})");
    ASSERT_TRUE(Listens());
    Frames(3);
    const auto gauge = Sight::Find(Sight::Buttons(), "cleanerGaugeUI");
    ASSERT_TRUE(gauge);
    Tap(*gauge);
    EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupInGameImageTuto"; }, 3));
}

TEST_F(Tutorials, TheOpeningOfTheStageGoesOnHoweverItsPageIsClosed) {
    const auto goesOn = [] { return LayerManager::it().EffectLayer()->IsInitialMotionDisplaying(); };
    for (const std::string way : {"BTN_start", "BTN_close", "in passing", "the stage is over"}) {
        SCOPED_TRACE(way);
        Begin(R"({"image_tuto_popup": {"type": 1, "title_id": "TUTORIAL_CLEANER_1"}})");
        Wait(0.7);
        ASSERT_EQ(Sight::TopPopup(), "PopupInGameImageTuto");
        if (way == "in passing") PopupManager::Instance().topPopup()->Exit();
        else if (way == "the stage is over") InGameController::Instance().MissionChecker()->ProcessClear();
        else Press(way.c_str());
        EXPECT_EQ(WaitUntil(goesOn, 2), way != "the stage is over");
        EXPECT_FALSE(Tutorial().IsPlaying());
        PopupManager::Instance().Clear();
        InGameStarter::EndRunningStage();
    }
}

TEST_F(Tutorials, TheFirstStageShowsItsGoalsWhenTheyAreExplained) {
    BeginWritten(1);
    const auto panel = LayerManager::it().InGameUI()->StageInfo()->GetComponent<CanvasGroup>();
    ASSERT_TRUE(Listens());
    EXPECT_EQ(panel->alpha, 0);
    Follow();
    Wait(1);
    EXPECT_EQ(panel->alpha, 1);
}

TEST_F(Tutorials, ACleanerThatIsBadlyAimedOrSlipsAwayCanBeTakenAgain) {
    constexpr int CLEANER = 47;
    const Json json = Json::Parse(R"({"scene_datas": [
        {"touchable_indice": [47], "finger": {"index": 47, "label": "tap"}, "scene_transition_triggers": [7]},
        {"scene_transition_triggers": [101]}]})");
    Enter(7, "turns 25\nC cleaner", "    2 3 1 4 5\n    C 1 2 1 4\n    4 5 3 5 2\n").tutorial_data =
        Importer::Compress(json);
    Play(7);
    ASSERT_TRUE(Listens());
    Frames(3);
    Drag(PointOf(CLEANER), PointOf(CLEANER - 11));
    Tap(PointOf(CLEANER));
    Input::Press(PointOf(CLEANER), Input::MOUSE);
    ASSERT_TRUE(WaitUntil([] { return Tutorial().IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO); }, 1));
    InGameController::Instance().Touch()->ClearCleanerData();
    Input::Release(Input::MOUSE);
    Wait(1);
    EXPECT_EQ(Turns().RemainTurn(), 25);

    Follow();
    EXPECT_TRUE(WaitUntil([] { return Turns().RemainTurn() == 24 && !Tutorial().IsPlaying(); }));
}

TEST_F(Tutorials, TheLessonStaysDarkAfterABadAim) {
    BeginWritten(RobotCleanerManager::CLEANER_TUTO_STAGE);
    ExpectLog(ELog::ERROR, "no video_url statics");  // its film
    while (Listens() && !Tutorial().IsWatingFor(EIngameTutoStatus::DRAG_START)) Follow();
    const Vector2 cleaner = Sight::Lesson()->from;
    Drag(cleaner, cleaner + Vector2(0, 160));
    ASSERT_TRUE(Tutorial().IsWatingFor(EIngameTutoStatus::DRAG_START));
    const auto darkness = GameObject::Find("dimmedImage")->GetComponent<Image>();
    EXPECT_FALSE(WaitUntil([&] { return darkness->color.a < 0.7f; }, 0.5));
}

TEST_F(Tutorials, TheLessonStaysDarkAfterAPage) {
    BeginWritten(8);
    ASSERT_TRUE(Listens());
    ASSERT_NO_FATAL_FAILURE(Follow());
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupInGameImageTuto"; }, 3));
    Wait(1);
    Press("BTN_start");
    const auto darkness = GameObject::Find("dimmedImage")->GetComponent<Image>();
    EXPECT_FALSE(WaitUntil([&] { return darkness->color.a < 0.7f; }, 1));
}

class WrittenTutorials : public Tutorials, public testing::WithParamInterface<int> {};

// SEED=n in the environment tries other falling blocks.
TEST_P(WrittenTutorials, AreFollowedToTheirEndWithEveryScene) {
    UseSetting("ingame_tutorial_skip_visible", "1");
    InstallBundle("dialog_pictures");
    GiveHammer();
    if (WantsPictures()) OpenForPictures();
    else OpenWindow();
    if (const char* seed = std::getenv("SEED")) Random::Seed(std::strtoull(seed, nullptr, 10));
    BeginWritten(GetParam());
    if (GetParam() == RobotCleanerManager::CLEANER_TUTO_STAGE)
        ExpectLog(ELog::ERROR, "no video_url statics");  // its film

    const size_t written = ScenesOf(GetParam());
    size_t followed = 0;
    for (; Listens() && followed <= written; ++followed) {
        Picture(Text::Format("stage_{0:00}_{1}", GetParam(), int(followed)));
        if (!WantsPictures()) ExpectToSeeAllThatIsLit();
        Follow();
    }
    EXPECT_FALSE(Tutorial().IsPlaying());
    EXPECT_EQ(followed, written);
}

// A lesson on one fall of the blocks.
struct Fall {
    int stage, seed;
    std::vector<int> made;  // what its first move makes, if that is one kind of sweet
    bool hasMoves;

    friend void PrintTo(const Fall& fall, std::ostream* out) { *out << fall.stage << ", " << fall.seed; }
};
class Lessons : public Tutorials, public testing::WithParamInterface<Fall> {
protected:
    static void ExpectToLightWhatItAsksFor(const InGameTutoSceneData& scene, const std::vector<int>& sweets) {
        std::set<int> lit, matched;
        for (const auto& hole : scene.punchInfos) lit.insert(hole.index);
        for (const int cell : scene.touchableIndice) EXPECT_TRUE(lit.contains(cell)) << cell;
        const int asked = BlockAt(scene.fingerData->index)->Type();
        if (!sweets.empty()) {
            EXPECT_EQ(std::ranges::count(sweets, asked), 1) << asked;
        } else if (scene.WaitsFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED)) {
            EXPECT_TRUE(EBlockTypeUtil::IsSpecialBlock(asked)) << asked;
        }
        if (!scene.WaitsForSwap() || EBlockTypeUtil::IsSpecialBlock(asked)) return;
        std::vector<int> types = LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus();
        std::swap(types[size_t(scene.swappedIndice[0])], types[size_t(scene.swappedIndice[1])]);
        lit.erase(scene.swappedIndice[0]);
        for (const int cell : lit) matched.insert(types[size_t(cell)]);
        EXPECT_EQ(matched, std::set<int>{asked});
    }
};

TEST_P(Lessons, LightWhatTheyAskForHoweverTheBlocksFall) {
    const auto& [stage, seed, made, hasMoves] = GetParam();
    InstallBundle("dialog_pictures");
    GiveHammer();
    Random::Seed(std::uint64_t(seed));
    BeginWritten(stage);
    if (stage == RobotCleanerManager::CLEANER_TUTO_STAGE) ExpectLog(ELog::ERROR, "no video_url statics");  // its film
    const size_t written = ScenesOf(stage);
    size_t followed = 0;
    int moves = 0;
    for (; Listens() && followed <= written; ++followed) {
        const InGameTutoSceneData& scene = *Tutorial().CurrentScene();
        const bool hasMove = scene.fingerData && IndexUtil::IsCell(scene.fingerData->index);
        if (hasMove) ExpectToLightWhatItAsksFor(scene, moves == 1 ? made : std::vector<int>());
        moves += hasMove;
        Follow();
    }
    EXPECT_FALSE(Tutorial().IsPlaying());
    EXPECT_EQ(followed, written);
    EXPECT_EQ(moves > 0, hasMoves);
}

static std::vector<int> StagesWithTutorials() {
    std::vector<int> numbers;
    for (const std::string& file : Files::ListContent("tutorials"))
        if (file.starts_with("tutorials/STAGE_")) numbers.push_back(std::stoi(file.substr(file.rfind('_') + 1)));
    return numbers;
}

// Those that have led a lesson astray: by a sweet that the other swapped block made, by one where the cleaner should
// land, by a match that won the stage, by a column that fell apart. SEEDS=200 in the environment tries as many of every
// lesson.
static std::vector<Fall> FallsToTry() {
    using namespace EBlockType;
    struct Lesson {
        std::vector<int> made, badSeeds;
    };
    const std::map<int, Lesson> withMoves{{1, {{}, {749}}},
                                          {2, {{SPECIAL_MATCH_4_V, SPECIAL_MATCH_4_H}, {20, 36}}},
                                          {3, {{}, {12, 79, 454}}},
                                          {4, {{SPECIAL_MATCH_LT}, {11, 47}}},
                                          {5, {{SPECIAL_RAINBOW}, {42, 49}}},
                                          {6, {{SPECIAL_CROSS}, {4, 7}}},
                                          {7, {}},
                                          {9, {}}};
    std::vector<Fall> falls;
    const char* wanted = std::getenv("SEEDS");
    for (const int stage : StagesWithTutorials()) {
        const auto lesson = withMoves.find(stage);
        const bool hasMoves = lesson != withMoves.end();
        if (!hasMoves && !wanted) continue;
        const auto [made, badSeeds] = hasMoves ? lesson->second : Lesson();
        const int most = wanted ? std::atoi(wanted) : 2;
        for (int seed = 1; seed <= most; ++seed) falls.push_back({stage, seed, made, hasMoves});
        for (const int seed : badSeeds)
            if (seed > most) falls.push_back({stage, seed, made, hasMoves});
    }
    return falls;
}

INSTANTIATE_TEST_SUITE_P(OnFallingBlocks, Lessons, testing::ValuesIn(FallsToTry()), [](const auto& info) {
    return "Stage" + std::to_string(info.param.stage) + "Fall" + std::to_string(info.param.seed);
});

TEST_F(Tutorials, NoTextEndsInALineWithASingleWord) {
    const auto lastLineOf = [](const char* place, Vector2 size, const std::string& key) {
        const Ref<GameObject> bubble =
            Template::Load("Prefabs/Ingame/UI/Tutorial/" + std::string(place))->Instantiate();
        Label& label = *bubble->GetComponentInChildren<Label>(true);
        if (size != Vector2()) label.GetRect().SetSize(size);
        SetBalancedText(label, ProjectExtensions::Locale(key));
        const std::string text = label.GetText();
        GameObject::Destroy(bubble);
        return text.find('\n') == text.npos ? "A single line" : text.substr(text.rfind('\n') + 1);
    };
    std::string lonely;
    for (const char* language : {"en", "ko"}) {
        UseTexts(language);
        for (const int number : StagesWithTutorials())
            for (const auto& scene : Importer().Import(number)) {
                std::string last = "No bubble";
                if (scene.normalBubble)
                    last = lastLineOf("InGameTutoBubble", scene.normalBubble->textSize, scene.normalBubble->textId);
                else if (scene.specialBubble && scene.specialBubble->textSize != Vector2())
                    last = lastLineOf("PictureBubble", scene.specialBubble->textSize, scene.specialBubble->textId);
                else if (scene.specialBubble) last = lastLineOf("CleanerBubble", {}, scene.specialBubble->textId);
                if (last.find(' ') == last.npos) lonely += Text::Format("{0} {1}: {2}\n", language, number, last);
            }
    }
    EXPECT_EQ(lonely, "");
}

TEST_F(Tutorials, AShortWordOrNumberStaysWithTheOneThatItBelongsTo) {
    for (const auto& [text, lines] : {
             std::pair{"충전해 보자. 이 과자를 눌러 봐!", "충전해 보자.\n이 과자를 눌러 봐!"},
             {"청소기를 누른 채 오른쪽으로 끌어서", "청소기를 누른 채\n오른쪽으로 끌어서"},
             {"We need 12 strawberry pies", "We need\n12 strawberry pies"},
         }) {
        const Ref<GameObject> bubble = Template::Load("Prefabs/Ingame/UI/Tutorial/InGameTutoBubble")->Instantiate();
        Label& label = *bubble->GetComponentInChildren<Label>(true);
        label.GetRect().SetSize({250, 130});
        SetBalancedText(label, text);
        EXPECT_EQ(label.GetText(), lines);
        GameObject::Destroy(bubble);
    }
}

INSTANTIATE_TEST_SUITE_P(Each, WrittenTutorials, testing::ValuesIn(StagesWithTutorials()),
                         testing::PrintToStringParamName());
