#include <gmock/gmock.h>

#include "data/statics/world/Character.h"
#include "engine/Isometric.h"
#include "engine/files/Resources.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/BubbleController.h"
#include "world/script/actions/Rehearsal.h"

using testing::ElementsAre;

class StoryActions : public Rehearsal {
protected:
    static float CameraDistanceTo(Vector3 isoPosition) {
        return Vector2(WorldCameraController::Instance()->CameraPosition() - Isometric::ToWorld(isoPosition)).Length();
    }
    Vector3 Place() const { return pibbo->isoTransform()->Position(); }
    std::string Animation() const { return pibbo->CharacterSpine()->AnimationName(); }
};

TEST_F(StoryActions, WaitAsLongAsTheirWorkTakes) {
    const std::pair<const char*, double> cases[] = {
        {"action('ActorForceMoving', {ActorName = pibbo.id, IndexGrid = '28,33', Time = 2})", 1},
        {"pibbo.act('walk1', 4)", 2},
        {"pibbo.act('walk1', 4) {DirectNext = true}", 0},
        {"pibbo.feel(1) {DirectNext = true}", 0},
        {"together(pibbo.feel(1) {DirectNext = true}, pibbo.feel(2) {BubbleCountType = 'Unique'})", 0},
        {"pibbo.mutter 'SKIP'", 0},
        {"action('CameraMoving', {IndexGrid = '33,33'})", 0},
        {"action('CameraMoving', {IndexGrid = '33,33', DetailPosition = '300,0', Speed = 100})", 3},
        {"action('CameraMoving', {IndexGrid = '33,33', Speed = 1, Duration = 2})", 2},
        {"camera.zoom(0.2, 1.5)", 1.5},
        {"camera.shake(1)", 1},
        {"action('ShakeCamera')", 0},
        {"move('CRATE', 33, 28, 1.5)", 1.5},
        {"build 'BOAT'", 3.2},
        {"action('UpdateObjectNow', {ObjectName = 'BOAT', EventType = 'Remove', AnimationName = 'Remove_1'})", 0},
        {"showGroup 'TABLES' {MinTimeSpace = 0.5, MaxTimeSpace = 0.2}", 1},
        {"action('UpdateObjectGroupNow', {GroupName = 'WEEDS', EventType = 'Remove', AnimationName = 'Remove_1'})",
         0.1},
        {"picture 'old_bakery'", 1},
        {"reward 'M1'", 1},
        {"openMissions() openStage()", 0},
    };
    for (const auto& [screenplay, seconds] : cases) EXPECT_NEAR(Play(screenplay), seconds + 0.05, 0.1) << screenplay;
    EXPECT_THAT(interface->asked, ElementsAre("picture old_bakery ", "reward M1", "missions", "stage"));
}

TEST_F(StoryActions, NoRemarkComesTwiceInARow) {
    std::string texts;
    for (int i = 0; i < 12; ++i) {
        Begin("pibbo.mutter('A', 'B', 'C')");
        Frames(1);
        const std::string text =
            map->BubbleUITransform()->gameObject->GetComponentsInChildren<Label>().front()->GetText();
        EXPECT_FALSE(texts.ends_with(text)) << texts;
        texts += text;
        GoOn(30);
    }
    for (const char* screenplay : {"pibbo.mutter 'D'", "pibbo.mutter('E', 'E')"})
        EXPECT_GT(Play(screenplay) + Play(screenplay), 4) << "there is no other";
}

TEST_F(StoryActions, NoneCanLockTheMap) {
    for (const char* screenplay : {
             "action 'CheckPoint' action 'PopupOpening' action 'ShowPopup' action('ShowPopup', {Name = 'Nonsense'})",
             "action('UpdateObject', {ObjectName = 'DOOR'}) action('UpdateObjectNow', {ObjectName = 'DOOR'})",
             "tamsin.walk(30, 30) tamsin.slide(1, 1, 1) tamsin.act 'wave1' tamsin.feel(1) tamsin.leave() "
             "tamsin.stay(1, 1)",
             "toggle 'NOTHING' move('NOTHING', 1, 1, 1) remove 'NOTHING' buildGroup 'NOTHING' choose 'NOTHING'",
             "moveProp('nothing', 1, 1, 100) moveEffect('nothing', 1, 1, 100) removeProp 'nothing' removeEffect "
             "'nothing'",
             "camera.to 'NOTHING' camera.to(900, -5) action('CameraMoving', {IndexGrid = '30,30', Speed = 0})",
             "pibbo.walk(3, 3) {CameraFollowing = 1} pibbo.walk 'NOTHING' pibbo.act 'no_such_animation'",
             "pibbo.feel(1) {Duration = 0}",
             "pibbo.leave() pibbo.act 'wave1' pibbo.walk(28, 30) pibbo.feel(1) pibbo.reappear()",
             "together(pibbo.act('wave1', 999) {Animations = 'wave1:999:NONE,wave1:999:NONE'}, inTurn(wait(1), "
             "pibbo.leave())) pibbo.reappear()",
             "together(pibbo.walk(27, 40), pibbo.walk(27, 20), pibbo.slide(29, 33, 9), pibbo.slide(29, 30, 1))",
             "together(camera.to(30, 30, 99), camera.to(33, 33), camera.zoom(0, 99), camera.zoom(1))",
             "together(move('CRATE', 20, 20, 99), remove 'CRATE')",
             "together(build 'DOOR', build 'DOOR', remove 'DOOR')",
             "endTalk()",
         })
        Play(screenplay);
    ExpectLog(ELog::ERROR, "CHAR_PIBBO can't walk to NOTHING");
    ExpectLog(ELog::ERROR, "CHAR_PIBBO finds no way");

    // Requests that are dropped, as a fade is by the next one, and those that nobody hears.
    interface->answers = false;
    Play("together(fadeOut(), fadeIn())");
    GameObject::Destroy(interface->gameObject);
    Play("fadeOut() picture 'x' aMomentLater() reward 'M1' choose 'ROOF'");
}

TEST_F(StoryActions, GoOnWhenWhatTheyWaitForIsSweptAway) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"pibbo.feel(1) {Duration = 99}", [this] { map->BubbleManager()->RemoveAllCharacterBubbles(); }},
        {"pibbo 'E_CANNOT_CHANGE_SKIN' {DelayTime = 99}", [] { PopupManager::Instance().Clear(); }},
        {"together(pibbo.walk(27, 50) {CameraFollowing = 1}, pibbo.slide(27, 20, 99))",
         [this] { characters->RemoveCharacter("CHAR_PIBBO"); }},
    };
    for (const auto& [screenplay, sweep] : cases) {
        Begin(screenplay);
        GoOn(1);
        ASSERT_TRUE(graph.PlayingEvent()) << screenplay;
        sweep();
        GoOn(0.2);
        EXPECT_FALSE(graph.PlayingEvent()) << screenplay;
    }
}

TEST_F(StoryActions, WhatCannotBeMadeIsReportedAndPassedOver) {
    Statics::Instance().character["NPC_FERROW"]->resource_id.clear();
    Play("ferrow.enter(28, 30) actor('NOBODY').enter(28, 30) build 'NOTHING' pibbo.wear 'armour' tamsin.wear 'armour'");
    for (const char* line : {"resourceId = null", "[NOBODY]", "WorldStructure : NOTHING", "(No Skin) : armour",
                             "(No Character): NPC_TAMSIN"})
        ExpectLog(ELog::ERROR, line);

    Play("choose 'TABLES'");
    EXPECT_THAT(interface->asked, ElementsAre());
    EXPECT_FALSE(PopupManager::Instance().hasNoPopup()) << "the player is not told that there are no skins";
}

TEST_F(StoryActions, MalformedParametersFailTheLoad) {
    const std::pair<const char*, const char*> cases[] = {
        {"pibbo.act 'x' {Animations = 'wave1:1'}", "Animations: wave1:1 is"},
        {"pibbo.act 'x' {Animations = 'wave1:1:left'}", "Animations: wave1:1:left"},
        {"pibbo.walk(1, 1) {IndexGrid = '1,1-4'}", "IndexGrid: \"4\""},
        {"fadeIn() {FadeType = 'in'}", "FadeType"},
        {"action('UpdateObject', {EventType = 'Update'})", "ObjectName is missing"},
        {"action('UpdateObjectGroup', {GroupName = 'WEEDS'})", "EventType is missing"},
        {"buildGroup 'WEEDS' {EventType = 'None'}", "EventType: None"},
        {"pibbo 'x' {Motion = 'CHAR_PIBBO:talk1:true'}", "Motion"},
        {"pibbo 'x' {Background = 'kitchen:center'}", "Background"},
    };
    for (const auto& [screenplay, error] : cases) {
        EXPECT_FALSE(Load(graph, screenplay)) << screenplay;
        ExpectLog(ELog::ERROR, error);
    }
}

TEST_F(StoryActions, CharactersWalkSlideAndAct) {
    Begin("pibbo.walk(27, 33, 27, 28) {CameraFollowing = 1, DestinationDirection = 'top_right'}");
    float nearestToCorner = 1e9;
    while (graph.PlayingEvent() && Time::scene < 100) {
        GoOn(FRAME);
        nearestToCorner = std::min(nearestToCorner, (Place() - Cell(27, 33)).Length());
    }
    EXPECT_LT(nearestToCorner, 5);
    EXPECT_EQ(Place(), Cell(27, 28));
    EXPECT_EQ(Animation(), "idle1_back");
    EXPECT_LT(CameraDistanceTo(Place()), 35) << "it ended before the camera had caught up";

    Play("pibbo.walk 'DOOR'");
    EXPECT_EQ(Place(), Cell(31, 33));
    EXPECT_GT(CameraDistanceTo(Place()), 100) << "the camera still follows";

    Play("pibbo.slide(27, 40, 0.5) {DestinationAnimationName = 'sad1'}");
    EXPECT_EQ(Place(), Cell(27, 40));
    EXPECT_EQ(Animation(), "sad1");
    EXPECT_EQ(pibbo->CharacterSpine()->timeScale, 1);

    Begin("pibbo.act 'x' {Animations = 'wave1:1:RIGHT,walk1:2:NONE,happy1:-1:NONE'}");
    std::vector<std::string> shown{Animation()};
    for (int frame = 0; frame < 600 && graph.PlayingEvent(); ++frame) {
        GoOn(FRAME);
        if (shown.back() != Animation()) shown.push_back(Animation());
    }
    EXPECT_THAT(shown, ElementsAre("wave1", "walk1", "happy1"));
    EXPECT_EQ(pibbo->currentDirection(), ECharacterDirection::RIGHT);

    Play(
        "pibbo.feel(1) {DirectNext = true, AnimationName = 'wave1', LoopCount = 1, DestinationAnimationName = 'sad1'}");
    graph.Clear();
    EXPECT_EQ(Animation(), "wave1");
    EXPECT_TRUE(WaitUntil([this] { return Animation() == "sad1"; }));

    pibbo->CharacterSpine()->SetData(Resources::Load<SkeletonData>("characters/pipwick_loading"));
    Play("pibbo.wear 'event'");
    EXPECT_EQ(pibbo->CharacterSpine()->Skin(), "event");
}

TEST_F(StoryActions, FindAStructureThatIsNotBuiltYet) {
    ASSERT_FALSE(objects->GetObject("GRAIN_BOAT"));
    Play("together(camera.to 'GRAIN_BOAT', pibbo.walk 'GRAIN_BOAT')");
    EXPECT_EQ(Place(), Cell(25, 25));
    EXPECT_LT(CameraDistanceTo(Cell(22, 25)), 1);
}

TEST_F(StoryActions, AStoppedScriptLetsGoOfCameraAndTalkBox) {
    for (const double seconds : {0.0, 1.0}) {  // while the box opens, and in mid-line
        Begin("camera.cut(29, 33) together(pibbo.walk(27, 50) {CameraFollowing = 1, Speed = 100}, pibbo "
              "'E_CANNOT_CHANGE_SKIN' {DelayTime = 99})");
        GoOn(seconds + FRAME);
        ASSERT_TRUE(PopupManager::Instance().GetPopup<PopupTalkBox>());
        graph.Stop(false);
        const Vector3 view = WorldCameraController::Instance()->CameraPosition();
        Wait(2);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
        EXPECT_EQ(WorldCameraController::Instance()->CameraPosition(), view);
    }
}

TEST_F(StoryActions, LinesShareOneTalkBox) {
    Begin("pibbo 'E_CANNOT_CHANGE_SKIN' {DelayTime = 2} tobble 'E_CANNOT_CHANGE_SKIN' {DelayTime = 2} wait(9)");
    GoOn(1);
    const auto box = PopupManager::Instance().GetPopup<PopupTalkBox>();
    GoOn(2.5);
    ASSERT_TRUE(box);
    EXPECT_THAT(graph.PlayingPlayDataIds(), ElementsAre(2));
    GoOn(4);
    EXPECT_FALSE(box);
    EXPECT_THAT(graph.PlayingPlayDataIds(), ElementsAre(4));
}

TEST_F(StoryActions, SkippedTheyJumpToTheirEnds) {
    Begin(
        "together(pibbo.slide(27, 40, 9), pibbo.feel(1), camera.to('FOUNTAIN', 9), camera.zoom(0, 9), build 'BOAT',"
        "  move('CRATE', 33, 28, 9) {DestinationAnimationName = 'Complete_1'}, buildGroup 'TABLES' {MinTimeSpace = 9},"
        "  fadeOut() {Duration = 9}, picture 'old' {TouchAlerts = 'A, B'})");
    GoOn(0.5);
    graph.SkipAllEvents();
    Frames(2);
    EXPECT_EQ(Place(), Cell(27, 40));
    EXPECT_LT(CameraDistanceTo(objects->GetObject("FOUNTAIN")->Position()), 1);
    EXPECT_EQ(map->mainCamera()->size, 240);
    EXPECT_EQ(objects->GetObject("BOAT")->CurrentAniId(), "Complete_1");
    EXPECT_EQ(objects->GetObject("CRATE")->Position(), Cell(33, 28));
    EXPECT_EQ(objects->GetObject("CRATE")->CurrentAniId(), "Complete_1");
    EXPECT_TRUE(objects->GetObject("TABLE_1") && !objects->GetObject("TABLE_2"));
    EXPECT_THAT(interface->asked, ElementsAre("fade out 9", "picture old A|B", "fade out 0", "hide picture"));
}
