#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/Mission.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Text.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/SimplePopup.h"
#include "world/Townsfolk.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/BubbleController.h"
#include "world/characters/bubbles/CharacterInteractionbubbleUI.h"
#include "world/characters/bubbles/SpeechBubbleUI.h"
#include "world/characters/bubbles/WorldObjectBubbleUI.h"

namespace {

using enum BubbleController::ECharacterBubbleType;
using enum BubbleController::ECharacterBubbleCountType;

class Bubbles : public Townsfolk {
protected:
    void SetUp() override {
        OpenWindow();
        UseTexts("en");
        OpenTown();
        bubbles = map->BubbleManager();
        pibbo = Put("CHAR_PIBBO", {29, 33});
    }

    BubbleController::Callback Note(char letter) {
        return [this, letter] { closed += letter; };
    }
    Ref<SpeechBubbleUI> Say(const std::string& who, const std::string& text, float seconds = 0, char letter = '.') {
        return Cast<SpeechBubbleUI>(bubbles->ShowCharacterBubble(Note(letter), who, Speech, All, text, seconds));
    }

    Ref<WorldObjectBubbleUI> Build(const std::string& structure, int secondsLeft) {
        Statics::Instance().mission.Set(structure, std::make_shared<ServerStatics::Mission>(ServerStatics::Mission{
                                                       .id = structure,
                                                       .duration = 10000,
                                                       .time_complete_price = "1:0:100",
                                                       .time_target_world_structure_id = structure}));
        const auto stat = std::make_shared<ServerDatas::MissionStat>();
        stat->complete_tm = ServerModel::Instance().serverTime() + TimeSpan::FromSeconds(secondsLeft);
        ServerModel::Instance().mission_stat_set.Set(structure, stat);
        return bubbles->ShowWorldObjectBubble(Note('m'), structure);
    }

    Ref<GameObject> AddBanner(const std::string& side, int height) {  // from the top
        const std::string plan = Text::Format("Banner:  anchor=top-{0}  pivot=top  pos={1},0  size=84,{2}\n"
                                              "  BubbleGuard  type=side\n",
                                              side, side == "left" ? 52 : -52, height);
        return Template::FromText("Banner", plan)->Instantiate(map->BubbleUITransform().Get());
    }

    static std::string TextsOf(Ref<BaseBubbleUI> bubble) {
        std::string texts;
        for (const auto& label : bubble->gameObject->GetComponentsInChildren<Label>()) texts += label->GetText() + "|";
        return texts;
    }
    static Ref<Transform> TailOf(Ref<SpeechBubbleUI> bubble) { return bubble->transform->Find("Body/Tail"); }
    Vector2 PixelOf(Ref<Transform> control) const { return map->uiCamera()->WorldToScreen(control->Position()); }

    Ref<BubbleController> bubbles;
    Ref<CharacterObject> pibbo;
    std::string closed;
};

TEST_F(Bubbles, AllKindsAreDrawn) {
    Put("CHAR_TOBBLE", {31, 30});
    Put("NPC_TAMSIN", {26, 38});
    Put("NPC_FERROW", {26, 0});
    Put("NPC_PIPWICK", {40, 50});
    Put("CHAR_QUENBY", {26, 31});
    Say("CHAR_PIBBO", "Yum!");
    Say("NPC_TAMSIN", "Forty years I woke up to the smell of this oven, dear. Does it remember how?");
    Say("NPC_FERROW", "마지막 배가 곧 떠나요. 어서 타세요!");
    Say("NPC_PIPWICK", "Up here, by the pines!");
    bubbles->ShowCharacterBubble({}, "CHAR_TOBBLE", Emotion, All, "5", 0);
    bubbles->ShowCharacterBubble({}, "CHAR_QUENBY", Emotion, All, "hungry", 0);
    bubbles->ShowCharacterInteractionBubble({}, "CHAR_QUENBY", "FOUNTAIN");
    Build("TEAROOM", 7320);
    Build("STALL", 0);
    Wait(1);
    EXPECT_EQ(map->BubbleUITransform()->ChildCount(), 9);
    Picture("bubbles");

    for (const auto& [id, row] : Statics::Instance().character)
        bubbles->ShowCharacterInteractionBubble(Note('i'), id, "WOOD");
    EXPECT_EQ(closed, std::string(Statics::Instance().character.Count() - 1, 'i'));
}

TEST_F(Bubbles, EachClosesOnceInItsOwnWay) {
    const auto first = Say("CHAR_PIBBO", "One", 0, 'a');
    Wait(5);
    EXPECT_FALSE(bubbles->ShowCharacterBubble(Note('x'), "CHAR_PIBBO", Speech, Unique, "Not now", 1));
    EXPECT_EQ(closed, "");
    const auto second = Say("CHAR_PIBBO", "Two", 1, 'b');
    EXPECT_FALSE(first || Say("NOBODY", "Three", 1, 'c'));
    Wait(1.3);
    EXPECT_EQ(closed, "ac");
    Wait(0.3);
    EXPECT_EQ(closed, "acb");
    EXPECT_FALSE(second);

    bubbles->ShowCharacterBubble([&] { Say("CHAR_PIBBO", "Five", 0, 'e'); }, "CHAR_PIBBO", Thought, Unique, "Four", 0);
    Say("CHAR_PIBBO", "Six", 1, 'x');
    EXPECT_EQ(map->BubbleUITransform()->ChildCount(), 1);
    bubbles->RemoveAllCharacterBubbles();
    Wait(2);
    EXPECT_EQ(closed, "acbe");
    EXPECT_EQ(map->BubbleUITransform()->ChildCount(), 0);
}

TEST_F(Bubbles, BehindAPopupNobodyIsSeenOrHeardUntilItBeginsToClose) {
    const auto isHeard = [] { return SoundManager::Instance().IsPlaying("Char_Talk_Balloon", SoundManager::SFX_UI); };
    const auto top = [] { return PopupManager::Instance().topPopup(); };
    SimplePopup::Alert("Yum!");
    Wait(1);
    ASSERT_TRUE(top());
    EXPECT_EQ(pibbo->CharacterSpine()->slotColor.a, 0);
    Say("CHAR_PIBBO", "Yum!");
    EXPECT_FALSE(isHeard());

    top()->Exit();
    Wait(0.17);
    EXPECT_TRUE(top()) << "it is still closing";
    EXPECT_GT(pibbo->CharacterSpine()->slotColor.a, 0.7);
    Wait(0.3);
    Say("CHAR_PIBBO", "Yum!");
    EXPECT_TRUE(isHeard());
}

TEST_F(Bubbles, NothingIsStillBeingSaidAfterAStage) {
    Say("CHAR_PIBBO", "One", 1);
    Wait(0.5);
    map->Hide();
    map->gameObject->SetActive(true);
    Wait(2);
    EXPECT_EQ(map->BubbleUITransform()->ChildCount(), 0);
}

TEST_F(Bubbles, SpeechStaysWithItsSpeakerInEveryFrame) {
    const auto bubble = Say("CHAR_PIBBO", "A key! Now we only need a door.");
    Wait(0.5);
    pibbo->FindPathAndMoveTo({Cell(29, 30)}, "walk1", 0, 300, {}, {});
    WorldCameraController::Instance()->DoZoom(1, 0.3f, EEase::LINEAR, {});
    WorldCameraController::Instance()->DoMove(1, 0, 1100, EEase::LINEAR, {});
    for (int frame = 0; frame < 30; ++frame) {
        Frames(1);
        ASSERT_LT((PixelOf(TailOf(bubble)) - WindowPoint(pibbo->balloonPosition())).Length(), 0.5f);
    }
    characters->SetVisible(false);
    Wait(0.3);
    EXPECT_EQ(bubble->GetComponent<CanvasGroup>()->alpha, 0);
}

TEST_F(Bubbles, WhoSpeaksLaterCoversNobody) {
    Put("CHAR_TOBBLE", {33, 30});
    const auto first = Say("CHAR_PIBBO", "What shall we mend next?");
    Wait(0.5);
    const auto second = Say("CHAR_TOBBLE", "Did I leave the oven on?");
    for (int frame = 0; frame < 30; ++frame) {
        ASSERT_GE(second->ScreenRect().y, first->ScreenRect().y + 30) << "in frame " << frame << " of its opening";
        Frames(1);
    }
    Picture("neighbours");
    EXPECT_NEAR(PixelOf(TailOf(first)).y, WindowPoint(pibbo->balloonPosition()).y, 0.5f) << "it stays where it was";

    const Vector2 behindBanner = Put("CHAR_TOBBLE", {35, 27})->transform->Position();
    WorldCameraController::Instance()->SetCameraPosition(behindBanner.x - 580, behindBanner.y);
    AddBanner("right", 640);
    Wait(0.5);
    EXPECT_LT(second->ScreenRect().x, first->ScreenRect().Right()) << "it is pushed there";
    EXPECT_GE(second->ScreenRect().y, first->ScreenRect().y + 30);
}

TEST_F(Bubbles, WordsKeepTheirPlaceWhileANeighboursOpenAndClose) {
    const Vector2 speaker = pibbo->transform->Position();
    Put("CHAR_TOBBLE", {33, 30});
    for (const float height : {0.0f, 200.0f, 260.0f}) {  // from where there is room above to where there is none
        WorldCameraController::Instance()->SetCameraPosition(speaker.x, speaker.y - height);
        Wait(0.1);
        const auto first = Say("CHAR_PIBBO", "What shall we mend next?", 0.5);
        const auto second = Say("CHAR_TOBBLE", "Did I leave the oven on?", 2);
        Frames(1);
        const Vector2 place = PixelOf(second->transform);
        for (int frame = 0; frame < 90; ++frame) {
            ASSERT_LT((PixelOf(second->transform) - place).Length(), 1) << "in frame " << frame << " at " << height;
            Frames(1);
        }
        EXPECT_FALSE(first);
        second->ForceClose();
        Frames(1);
    }
}

TEST_F(Bubbles, WhoSpeaksLaterCoversNobodyWhereThereIsNoRoomAbove) {
    const Vector2 tobble = Put("CHAR_TOBBLE", {30, 33})->transform->Position();
    const auto first = Say("CHAR_PIBBO", "What shall we mend next?");
    const auto second = Say("CHAR_TOBBLE", "Did I leave the oven on?");
    Wait(0.5);
    const float width = second->ScreenRect().width;
    const auto expectApart = [&] {
        constexpr float TAIL = 9, ROUNDING = 2;
        const Rect one = first->ScreenRect(), other = second->ScreenRect();
        EXPECT_TRUE(one.Right() < other.x + ROUNDING || other.Right() < one.x + ROUNDING ||
                    one.Top() - TAIL < other.y + ROUNDING || other.Top() < one.y + TAIL + ROUNDING);
    };

    const auto camera = WorldCameraController::Instance();
    camera->SetCameraPosition(tobble.x - 540, tobble.y);
    Wait(0.1);
    AddBanner("right", int(635 - first->ScreenRect().Top()));  // it ends above both
    Wait(0.1);
    expectApart();
    EXPECT_GT(second->ScreenRect().width, width + 20) << "pushed aside, where it rose, it has the speaker's face";

    for (const float height : {230.0f, 250.0f, 270.0f}) {  // their heads come ever nearer to the edge
        camera->SetCameraPosition(tobble.x, tobble.y - height);
        Wait(0.1);
        Picture(Text::Format("no_room_above_{0}", height));
        expectApart();
    }
    EXPECT_GT(second->ScreenRect().width, width + 20) << "they are hidden by the words";
}

TEST_F(Bubbles, SpeechFromOffTheScreenKeepsClearOfTheBarsAndLeadsToItsSpeaker) {
    Put("CHAR_PIBBO", {40, 56});
    const auto bubble = Say("CHAR_PIBBO", "Up here!");
    Wait(0.5);
    EXPECT_NEAR(bubble->ScreenRect().Top(), 640, 0.1);
    EXPECT_NEAR(PixelOf(TailOf(bubble)).y, 640, 0.1);

    const auto bar = Template::FromText("Bar", "Bar:  anchor=top-wide  pivot=top  size=0,80\n  BubbleGuard  type=top\n")
                         ->Instantiate(map->BubbleUITransform().Get());
    Frames(1);
    EXPECT_NEAR(bubble->ScreenRect().Top(), 560, 0.1);
    bar->SetActive(false);
    Frames(1);
    EXPECT_NEAR(bubble->ScreenRect().Top(), 640, 0.1);

    Put("CHAR_PIBBO", {29, 30});
    WorldCameraController::Instance()->SetCameraPosition(0, 1650);
    Wait(0.5);
    EXPECT_NEAR(bubble->ScreenRect().y, 0, 0.1);
    Tap(bubble->ScreenRect().Center());
    Wait(1);
    EXPECT_LT((WindowPoint(pibbo->transform->Position()) - Vector2{568, 320}).Length(), 1);
}

TEST_F(Bubbles, SpeechKeepsClearOfTheBannersOnBothSides) {
    const auto bubble = Say("CHAR_PIBBO", "It smells of cinnamon.");
    const Vector2 speaker = pibbo->transform->Position();
    const auto camera = WorldCameraController::Instance();
    camera->SetCameraPosition(speaker.x + 100, speaker.y);
    Wait(0.5);
    const float pixels = (568 - WindowPoint(speaker).x) / 100, width = bubble->ScreenRect().width;
    for (const std::string side : {"left", "right"})
        for (const int height : {640, 220}) {  // the lower one ends over the speaker's head
            const auto banner = AddBanner(side, height);
            for (const float distance : {1200.0f, (568 - 52) / pixels}) {  // off the screen, and at the banner
                camera->SetCameraPosition(speaker.x + (side == "left" ? distance : -distance), speaker.y);
                Wait(0.5);
                const Rect area = bubble->ScreenRect();
                EXPECT_NEAR(side == "left" ? area.x : 1136 - area.Right(), 94, 0.1);
                EXPECT_GT(area.width, width + 20) << "the speaker's face is beside the words";
            }
            banner->SetActive(false);
        }
}

TEST_F(Bubbles, AMissionsClockCountsDownWithItsPrice) {
    SetSystem("mission_time_division", "4");
    const std::pair<int, const char*> cases[] = {
        {9000, "2h 30m left|100|"}, {7230, "2h left|75|"}, {3030, "50m left|50|"}, {30, "1m left|25|"}, {0, ""}};
    for (const auto& [seconds, texts] : cases) {
        EXPECT_EQ(TextsOf(Build("TEAROOM", seconds)), texts);
        bubbles->CloseObjectBubble("TEAROOM");
    }
    EXPECT_EQ(closed, "mmmmm");

    const auto bubble = Build("TEAROOM", 3);
    EXPECT_EQ(bubbles->ShowWorldObjectBubble(Note('x'), "TEAROOM"), bubble);
    bubbles->SetObjectBubbleEnable(false);
    Wait(1);
    bubbles->SetObjectBubbleEnable(true);
    Wait(3.1);
    EXPECT_TRUE(bubble->transform->Find("Body/Balloon/Check")->gameObject->IsActive());

    EXPECT_FALSE(bubbles->ShowWorldObjectBubble(Note('n'), "UNKNOWN"));
    ExpectLog(ELog::ERROR, "[UNKNOWN]");
    EXPECT_EQ(closed, "mmmmmn");
}

TEST_F(Bubbles, AMissionsClockFollowsItsTimeWhenThatIsSetRight) {
    const auto bubble = Build("TEAROOM", 90000);
    const auto stat = ServerModel::Instance().mission_stat_set.Get("TEAROOM");
    const auto isChecked = [&] { return bubble->transform->Find("Body/Balloon/Check")->gameObject->IsActive(); };
    stat->complete_tm = stat->complete_tm.AddSeconds(-90000);
    Wait(1.1);
    EXPECT_TRUE(isChecked());
    stat->complete_tm = stat->complete_tm.AddSeconds(7300);
    Wait(1.1);
    EXPECT_FALSE(isChecked());
    EXPECT_EQ(TextsOf(bubble), "2h 1m left|100|");
}

}  // namespace
