#include "SlowAnswers.h"
#include "account/agegate/WithoutAgeGate.h"
#include "account/settings/PopupSetting.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/quillon/PopupQuillon.h"
#include "events/quillon/PopupQuillonQuestRefresh.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/QuillonBlock.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "events/rewards/PopupAngelReward.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerReach.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "tools/PopupPretendAdvert.h"
#include "tools/PretendAdverts.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupSimple.h"

namespace {

using EventHelper::Quillon;

constexpr int ERRAND_ROUND = 7;

// A player on the map while Quillon has errands, for four days.
class QuillonErrands : public OnEventDays {
protected:
    QuillonErrands() {
        if (WantsPictures()) OpenWindow();
        const DateTime today = DateTime::UtcNow().Date();
        Json round =
            Json::Object().Set("id", ERRAND_ROUND).Set("event_id", Quillon::EVENT_ID).Set("subevent_id", ERRAND_ROUND);
        round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(4).ToText());
        ServeEvents(Json::Array().Add(round).WriteCompact());
    }

    static ServerModel& Model() { return ServerModel::Instance(); }
    static int Gauge() { return Quillon::It().Gauge(); }
    static std::string QuestId() { return Model().quest_info ? Model().quest_info->id : "none"; }
    static Ref<UIBookmarkQuillon> Bookmark() { return GameObject::FindComponent<UIBookmarkQuillon>(); }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    void ArriveAndMeetHim() {
        Approach();
        ASSERT_TRUE(Meets<PopupQuillon>());
        Wait(3);
        Picture("intro");
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(ArrivesInPeace());
    }
    // The introduction of the bookmark, unless the player has seen it.
    static void OpenStart(bool isIntroduced = true) {
        if (isIntroduced) Server::Instance().userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "1", false);
        PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
        ASSERT_TRUE(WaitUntil([] {
            const auto start = PopupManager::Instance().GetPopup<PopupInGameStart>();
            return start && start->IsOpened() && !start->IsAnimating();
        }));
    }
    static void CloseStart() {
        ASSERT_TRUE(WaitUntil([] {
            if (Top()) Top()->OnAndroidBackbutton();
            return PopupManager::Instance().hasNoPopup() && IsLive();
        }));
    }
    static void Press(const std::string& name) {
        for (const auto& button : Top()->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return button->Click();
        ADD_FAILURE() << "no " << name;
    }
    // What the bookmark has to do, with its rewards taken. Alerts of a failing server are confirmed.
    static int TakeRewards() {
        int count = 0;
        double calm = FRAME;
        EXPECT_TRUE(WaitUntil(
            [&] {
                if (Cast<PopupAngelReward>(Top())) {
                    if (calm > 0) ++count;
                    calm = 0;
                    Top()->OnAndroidBackbutton();
                } else {
                    calm += FRAME;
                    if (Top() && !Cast<PopupInGameStart>(Top())) Top()->OnAndroidBackbutton();
                }
                return calm > 5;
            },
            120));
        EXPECT_FALSE(SimpleLoading::IsShowing());
        return count;
    }
    static bool Do(const std::function<void(ServerCallback)>& call) {
        std::optional<bool> answer;
        call([&](bool isSuccess) { answer = isSuccess; });
        return WaitUntil([&] { return answer.has_value(); }) && *answer;
    }
    static void FinishQuest() {
        EXPECT_TRUE(
            Do([](auto answered) { Server::Instance().quillon_addPoint(answered, false, ERRAND_ROUND, 5000, false); }));
    }
    // By the calls alone.
    static void FillBattery() {
        Server& server = Server::Instance();
        server.userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "1", false);
        for (int quests = 0; Gauge() < Quillon::MaxBattery(); ++quests) {
            ASSERT_LT(quests, 6);
            EXPECT_TRUE(Do([&](auto answered) {
                server.quillon_getQuest(answered, false, ERRAND_ROUND, Quillon::METHOD_NONE, "", false);
            }));
            FinishQuest();
            EXPECT_TRUE(Do([&](auto answered) { server.quillon_questClear(answered, false, ERRAND_ROUND, false); }));
        }
    }
    static int Bombs() {
        int count = 0;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            count += LayerManager::it().BlockLayer()->GetBlockTypeAt(cell) == EBlockType::SPECIAL_QUILLON;
        return count;
    }
    static void EnterStage() {
        InGameStarter::Start("STAGE_" + std::to_string(Model().currentStage()), 1);
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
    }
    static bool ComesBack() {
        return WaitUntil(
            [] {
                if (Scene::Active().Name() == "WorldMap") return true;
                if (Top()) Top()->OnAndroidBackbutton();
                return false;
            },
            90);
    }
};

}  // namespace

TEST_F(QuillonErrands, ChargeTheBatteryThatBringsHimIntoAStage) {
    ArriveAndMeetHim();
    Order("quillon/getquest", {Fault::HOLD});
    OpenStart(false);
    Wait(1);
    PopupManager::Instance().Show<PopupSetting>();
    Wait(0.5);
    ReleaseHeld();
    Wait(2);
    EXPECT_FALSE(GameObject::Find("RT_quillonMaskingImage")) << "nobody sees his lesson below another page";
    Top()->Exit();
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::Find("RT_quillonMaskingImage")); }));
    Transform& card = *Bookmark()->maskPosition1;
    card.SetPosition(card.Position() + Vector3{0, 100, 0});  // it may still be sliding in
    Frames(2);
    const Vector3 light = GameObject::Find("RT_quillonMaskingImage")->transform->Position();
    EXPECT_LT(std::abs(light.x - card.Position().x) + std::abs(light.y - card.Position().y), 1) << "it falls beside it";
    ASSERT_TRUE(WaitUntil([] { return QuestId() == "10001"; }));
    for (const char* step : {"BTN_quillonTutoDimmed", "BTN_quillonTutoConfirm"}) {
        Wait(3);
        Picture(step);
        Press(step);
    }
    EXPECT_TRUE(WaitUntil([] { return !GameObject::Find("RT_quillonTuto2"); }, 0.5)) << "it asks for what is done";
    ASSERT_TRUE(WaitUntil([] { return QuestId() == "10002"; })) << "the second step brings the real first quest";
    Wait(4);
    Picture("quest");
    CloseStart();

    int quests = 0;
    for (; Gauge() < Quillon::MaxBattery() && quests < 6; ++quests) {
        const std::string quest = QuestId();
        FinishQuest();
        OpenStart();
        const int before = Gauge();
        EXPECT_EQ(TakeRewards(), 1);
        EXPECT_GT(Gauge(), before);
        Picture("battery_" + std::to_string(Gauge()));
        if (Gauge() < Quillon::MaxBattery()) EXPECT_NE(QuestId(), quest) << "the next errand is there";
        CloseStart();
    }
    ASSERT_EQ(Gauge(), Quillon::MaxBattery());

    EnterStage();
    Picture("stage");
    for (int picture = 0; Bombs() < 3; ++picture) {
        ASSERT_LT(picture, 100);
        Wait(0.1);
        if (WantsPictures()) Picture(Text::Format("opening_{0:D2}", picture));
    }
    const int cash = Cash();
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupAngelReward>()); }, 60));
    Wait(1.5);
    Picture("prize");
    ASSERT_TRUE(ComesBack());
    EXPECT_EQ(Gauge(), 0);
    EXPECT_GT(Cash(), cash);
    EXPECT_TRUE(ArrivesInPeace()) << "he introduces himself once a round";
}

TEST_F(QuillonErrands, NoWordChangesItsLineWhileAnErrandIsWritten) {
    ASSERT_NO_FATAL_FAILURE(ArriveAndMeetHim());
    ASSERT_NO_FATAL_FAILURE(OpenStart());
    Wait(3);
    UseTexts("en");
    Model().quest_info->id = "1";  // Pie for the gulls
    Model().quest_info->goal = 220;
    Bookmark()->StartRoutine(Bookmark()->Co_RefreshInfo(true));

    const Label& title = *GameObject::Find("TXT_questTitle")->GetComponent<Label>();
    const auto lineOf = [&](int letter) {
        const Rect first = title.CaretAt(0), caret = title.CaretAt(letter);
        return int(std::lround((first.y - caret.y) / caret.height));
    };
    std::vector<int> lines;  // of each letter, since it was written
    ASSERT_TRUE(WaitUntil([&] {
        const int written = Text::Length(title.GetText());
        if (!title.GetText().starts_with("P")) return false;
        for (int letter = 0; letter < written; ++letter) {
            if (letter == int(lines.size())) lines.push_back(lineOf(letter));
            EXPECT_EQ(lineOf(letter), lines[size_t(letter)]) << title.GetText();
        }
        return title.GetText().ends_with("stars") || HasFailure();
    }));
    EXPECT_EQ(lines.back(), 1);
}

// Also when the server is slow.
// The map stayed open while the rounds changed.
TEST_F(QuillonErrands, OfTheLastRoundAreNotClaimedInTheNext) {
    ArriveAndMeetHim();
    Model().quillon_info->race_id = std::to_string(ERRAND_ROUND - 1);
    Model().quest_info->id = "10002";
    Model().quest_info->point = Model().quest_info->goal = 1;
    const size_t before = Paths().size();
    OpenStart();
    ASSERT_TRUE(WaitUntil([] { return Quillon::It().CurrentQuest(); }));
    std::vector<std::string> calls;
    const auto visits = gameServer->Journal();
    for (size_t i = before; i < visits.size(); ++i)
        std::ranges::copy_if(visits[i].Calls(), std::back_inserter(calls),
                             [](const std::string& call) { return call.starts_with("quillon"); });
    EXPECT_EQ(Text::Join(calls, ", "), "quillon, quillon/getquest");
}

TEST_F(QuillonErrands, KeepNobodyFromPlaying) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    ArriveAndMeetHim();
    OpenStart();
    CloseStart();
    answers.Take(2);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    ASSERT_TRUE(answers.Until([] { return Cast<PopupInGameStart>(Top()) && !SimpleLoading::IsShowing(); }, 5));
    answers.Run(1);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    Press("BTN_start");
    EXPECT_TRUE(answers.Until([] { return Scene::Active().Name() == "GameMain"; }, 10));
}

TEST_F(QuillonErrands, WaitForAServerThatRefuses) {
    ArriveAndMeetHim();
    Order("quillon/getquest", {Fault::ERROR, 9004});
    OpenStart();
    EXPECT_EQ(TakeRewards(), 0);
    EXPECT_NE(QuestId(), "0") << "it was asked once more";
    CloseStart();

    FinishQuest();
    const std::string quest = QuestId();
    Order("quillon/questclear", {Fault::ERROR, 9004});
    OpenStart();
    EXPECT_EQ(TakeRewards(), 1) << "the second look pays what the first didn't";
    EXPECT_NE(QuestId(), quest);
    CloseStart();

    // Nothing works, for as long as the popup is open. The player can leave, and finds everything the next time.
    const int gauge = Gauge();
    FinishQuest();
    for (int time = 0; time < 2; ++time) Order("quillon/questclear", {Fault::ERROR, 9004});
    OpenStart();
    EXPECT_EQ(TakeRewards(), 0);
    EXPECT_EQ(Gauge(), gauge);
    Press("BTN_refresh");
    EXPECT_EQ(TakeRewards(), 1) << "a tap tries again, and offers no other quest";
    EXPECT_GT(Gauge(), gauge);
    CloseStart();

    Order("batch", {Fault::STATUS, 503});
    OpenStart();
    TakeRewards();
    EXPECT_TRUE(Bookmark());
    CloseStart();
}

TEST_F(QuillonErrands, LeaveAGlowUntilTheNextOneComesAndPointsAreNotedOnce) {
    ArriveAndMeetHim();
    OpenStart();
    TakeRewards();
    const auto glows = [] {
        const Ref<Image> glow = Bookmark()->transform->Find("IMG_glow")->GetComponent<Image>();
        return glow->gameObject->IsActive() && glow->color.a > 0.9f;
    };
    EXPECT_FALSE(glows());
    FinishQuest();
    Order("quillon/getquest", {Fault::ERROR, 9004});
    Press("BTN_refresh");
    EXPECT_EQ(TakeRewards(), 1);
    ASSERT_FALSE(Quillon::It().CurrentQuest());
    EXPECT_TRUE(glows());
    Picture("no_errand");

    Press("BTN_refresh");
    TakeRewards();
    EXPECT_TRUE(Quillon::It().CurrentQuest());
    EXPECT_FALSE(glows());

    FinishQuest();
    SetOnline(false);
    Quillon::It().SetProgressData(ERRAND_ROUND, 2, false);
    for (const char* call : {"batch", "quillon/questclear"}) Order(call, {Fault::ERROR, 9004});
    Press("BTN_refresh");
    EXPECT_EQ(TakeRewards(), 0);
    EXPECT_EQ(Quillon::It().GetProgressData(ERRAND_ROUND), 2);
    SetOnline(true);
    CloseStart();
}

TEST_F(QuillonErrands, RestWithoutANetwork) {
    ArriveAndMeetHim();
    FillBattery();
    EnterStage();
    SetOnline(false);
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(ComesBack());
    EXPECT_TRUE(Quillon::It().IsBatteryUsed());
    EXPECT_EQ(Gauge(), Quillon::MaxBattery());

    ASSERT_TRUE(ArrivesInPeace());
    OpenStart();
    Wait(2);
    EXPECT_FALSE(Bookmark());
    EXPECT_TRUE(Quillon::It().IsOfflineMode());
    CloseStart();

    SetOnline(true);
    ServerReach::isSilent = true;  // which ends with the next answer, while the stage goes on
    OpenStart();
    EXPECT_FALSE(Quillon::It().IsOfflineMode()) << "the stage counts for him";
    CloseStart();

    ServerReach::isSilent = false;
    const int cash = Cash();
    OpenStart();
    EXPECT_EQ(TakeRewards(), 1) << "the prize of that stage";
    EXPECT_EQ(Gauge(), 0);
    EXPECT_GT(Cash(), cash);
    EXPECT_TRUE(Bookmark());
    CloseStart();
}

TEST_F(QuillonErrands, KeepThePrizeThatTheServerDidNotPay) {
    ArriveAndMeetHim();
    FillBattery();
    EnterStage();
    Order("quillon/reward", {Fault::ERROR, 9004});
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(WaitUntil([] { return Quillon::It().IsBatteryUsed(); }, 60));
    EXPECT_FALSE(Quillon::It().IsBatteryUsable()) << "he has been along";
    ASSERT_TRUE(WaitUntil([] { return Bookmark() && Gauge() == 0; }, 60)) << "before the next stage it is asked for";
    EXPECT_EQ(TakeRewards(), 1);
    EXPECT_FALSE(Quillon::It().IsBatteryUsed());
    ASSERT_TRUE(ComesBack());
}

TEST_F(QuillonErrands, CanBeChangedForCash) {
    ArriveAndMeetHim();
    Server::Instance().stage_attr_set({}, 11, Json::Object().Set("cash", "120").Set("star_cnt", "0"), false);
    OpenStart();
    TakeRewards();
    const std::string quest = QuestId();
    const int cash = Cash();
    Press("BTN_refresh");
    ASSERT_TRUE(Meets<PopupQuillonQuestRefresh>());
    Press("BTN_buy");
    ASSERT_TRUE(WaitUntil([&] { return QuestId() != quest; }));
    EXPECT_EQ(Cash(), cash - Quillon::Price());
    Wait(4);
    Press("Info");
    ASSERT_TRUE(Meets<PopupQuillon>());
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(Meets<PopupInGameStart>());

    Frames(100, 3600);
    Wait(2);
    EXPECT_FALSE(Bookmark()) << "the round ends while the popup is open";
    CloseStart();
}

TEST_F(QuillonErrands, CostTheirPriceAtTheNextLookWhenTheAnswersWereLost) {
    ArriveAndMeetHim();
    Server::Instance().stage_attr_set({}, 11, Json::Object().Set("cash", "170").Set("star_cnt", "0"), false);
    for (const std::string look : {"before a stage", "on the way from a stage", "after the round"}) {
        SCOPED_TRACE(look);
        OpenStart();
        TakeRewards();
        const std::string quest = QuestId();
        const int cash = Cash();
        for (const char* call : {"quillon/getquest", "batch"}) Order(call, {Fault::LOSE_REPLY});
        Press("BTN_refresh");
        ASSERT_TRUE(Meets<PopupQuillonQuestRefresh>());
        Tap(*Sight::Find(Sight::Buttons(), "BTN_buy"));
        ASSERT_TRUE(Meets<PopupNetworkUnavailable>());
        CloseStart();
        ASSERT_TRUE(WaitUntil(NetworkHelper::IsOnline));
        EXPECT_EQ(QuestId(), quest);
        if (look == "after the round") Later(Quillon::It().Running().front()->GetLeftTime());
        if (look == "before a stage") OpenStart();
        else Visit(false);
        ASSERT_TRUE(WaitUntil([&] { return QuestId() != quest; }));
        EXPECT_EQ(Cash(), cash - Quillon::Price());
        CloseStart();
    }
}

// The question was still open as they ended.
TEST_F(QuillonErrands, TakeNoAdvertOnceTheyAreOver) {
    ArriveAndMeetHim();
    SwitchAgeGateOff();
    PretendAdverts::Install();
    ADsWrapper::Instance().CheckAds();
    for (const bool isOver : {false, true}) {
        OpenStart();
        TakeRewards();
        Model().quest_info->goal = 5;
        Model().quest_info->point = 1;
        Press("BTN_refresh");
        ASSERT_TRUE(Meets<PopupSimple>());
        if (isOver) Later(TimeSpan::FromDays(4));
        Press("BTN_yes");
        Wait(2);
        EXPECT_EQ(bool(PopupManager::Instance().GetPopup<PopupPretendAdvert>()), !isOver);
        CloseStart();
    }
}
