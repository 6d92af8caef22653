#include "account/SNS.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/Notice.h"
#include "data/statics/world/EventMission.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/platform/Device.h"
#include "events/EventController.h"
#include "server/PopupNetworkUnavailable.h"
#include "social/PopupHeartBox.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "storage/Stored.h"
#include "team/PopupTeamIntro.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupAllClear.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/Hud.h"
#include "world/hud/PopupGuide.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapBottomRightUI.h"
#include "world/hud/banners/UIBanner.h"

using namespace MessageWorldMapUI;
using ESkin = WorldMapUI::E_START_BT_SKIN;

static ServerStatics::PermanentEvent RaceFor(double hours) {
    ServerStatics::PermanentEvent race;
    race.timer_type = 1;
    race.end_date = race.serverTimeLocalOrGmt().AddHours(hours);
    return race;
}

TEST_F(Hud, BarsShowOnlyWhenEnabledAndNotLocked) {
    ShowMap();
    const auto shown = [&] {
        return Text::Format("{0} {1} {2}", StateOf("TopBar"), StateOf("BottomBar"), StateOf("Banners"));
    };
    EXPECT_EQ(shown(), "show show show");
    hud->SetWorldMapUI(true, true, false);
    EXPECT_GE(Part<Animator>("TopBar")->NormalizedTime(), 1) << "no second entrance";
    hud->SetWorldMapUI(true, true, true);
    EXPECT_LT(Part<Animator>("TopBar")->NormalizedTime(), 1) << "unless forced";
    hud->SetWorldMapUI(true, false, false);
    EXPECT_EQ(shown(), "show hide hide");

    Tell(MessageUILock{true});
    hud->SetWorldMapUIEnable(false);
    Tell(MessageSetAllUIActive{true});
    EXPECT_EQ(shown(), "show hide hide");
    Tell(MessageUILock{false});
    Tell(MessageSetAllUIActive{true});
    EXPECT_EQ(shown(), "show show show");

    hud->SetWorldMapUIEnable(false);
    hud->SetWorldMapUI(true, true, true);
    EXPECT_EQ(shown(), "idle_hide idle_hide hided");
    hud->StartPuzzle();
    Frames(3);
    EXPECT_FALSE(Top()) << "hidden buttons do nothing";
}

TEST_F(Hud, TheStageButtonLeadsToThePlayersStageAndFollowsHisProgress) {
    ShowMap();
    ClearStage();
    EXPECT_EQ(Part<Label>("StageNumber")->GetText(), "2");
    TapPart("BTN_stage");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_2");
    EXPECT_TRUE(hud->isTopUIShowing());
    EXPECT_FALSE(hud->isBottomUIShowing());
    Picture("start_popup");
}

TEST_F(Hud, WhoHasClearedAllIsToldSoAndHearsOfNewStages) {
    ShowMap();
    const auto stages = std::exchange(Statics::Instance().stage, {});
    Model().Dispatch(ServerModel::EEventListenerKey::stage_info);
    hud->ChangeGameStartSkin(ESkin::HALLOWEEN);
    EXPECT_EQ(hud->GetStartBtSkinName(), ESkin::ALL_CLEAR);
    EXPECT_FALSE(IsOn("StageNumber") || IsOn("NewStage"));

    int ends = 0;
    hud->ShowPopupPuzzle([&] { ++ends; });
    ASSERT_TRUE(Opens<PopupAllClear>());
    Picture("all_clear");
    Top()->Exit();
    Wait(1);
    EXPECT_EQ(ends, 1);

    Statics::Instance().stage = stages;
    Model().Dispatch(ServerModel::EEventListenerKey::stage_info);
    EXPECT_EQ(hud->GetStartBtSkinName(), ESkin::NORMAL);
    EXPECT_TRUE(IsOn("StageNumber") && IsOn("NewStage"));
}

TEST_F(Hud, AMissionOrAGroupOfThemIsAnnouncedOnce) {
    ServeTable("mission", R"([
        {"id": "A", "type": 1, "world_id": "world_1", "area": 1, "prev": "null", "star": 1, "group_id": "G"},
        {"id": "B", "type": 1, "world_id": "world_1", "area": 1, "prev": "null", "star": 1, "group_id": "G"},
        {"id": "C", "type": 1, "world_id": "world_1", "area": 1, "prev": "null", "star": 1, "group_id": "null",
         "item_ids": "null"}])");
    ShowMap();
    const auto sign = Part<Skeleton>("BTN_mission/Picture");
    EXPECT_EQ(sign->AnimationName(), "idle");
    Tell(WorldMapMissionButton::SetMissionNewIcon{});
    EXPECT_EQ(sign->AnimationName(), "hided");
    EXPECT_EQ(PlayerValue<bool>("new_mission_C").Get(), true) << "a mission of its own";
}

TEST_F(Hud, WhatThePlayerCanDoHidesTheAdvert) {
    ServeTable("mission", R"([
        {"id": "A", "type": 1, "world_id": "world_1", "area": 1, "prev": "null", "star": 3},
        {"id": "T", "type": 1, "world_id": "world_1", "area": 1, "prev": "null", "star": 9, "duration": 60}])");
    ShowMap();
    const auto sign = [this] {
        Tell(WorldMapMissionButton::SetMissionNewIcon{});
        hud->SetADsUI(ADsWrapper::AdsType::Mission, 0);
        Wait(2);
        return Part<Skeleton>("BTN_mission/Picture")->AnimationName();
    };
    EXPECT_EQ(sign(), "idle_adx");
    Model().user_attr->star = 3;
    EXPECT_EQ(sign(), "idle");
    Model().user_attr->star = 0;
    EXPECT_EQ(sign(), "idle_adx");
    const auto work = std::make_shared<ServerDatas::MissionStat>();
    work->complete_tm = Model().serverTime().AddMinutes(1);
    Model().mission_stat_set.Set("T", work);
    EXPECT_EQ(sign(), "idle_adx");
    work->complete_tm = Model().serverTime();
    EXPECT_EQ(sign(), "idle") << "it waits to be finished";
}

TEST_F(Hud, SignsOfAdvertisementsWaitAlsoWhileTheMapSleeps) {
    ShowMap();
    using enum ADsWrapper::AdsType;
    for (const auto& [coolTime, isOn] : {std::pair(0.f, true), {-1.f, false}, {5.f, false}}) {
        hud->SetADsUI(Message, coolTime);
        EXPECT_EQ(IsOn("advertiseMessageBubble"), isOn) << coolTime;
    }
    Tell(WorldMapMissionButton::SetMissionNewIcon{});  // the player has seen the missions
    hud->SetADsUI(Mission, 2);
    hud->gameObject->SetActive(false);
    Wait(5.1);
    hud->gameObject->SetActive(true);
    EXPECT_TRUE(IsOn("advertiseMessageBubble"));
    EXPECT_EQ(Part<Skeleton>("BTN_mission/Picture")->AnimationName(), "show_adx");

    for (const int count : {1, 0}) {
        ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", count}});
        EXPECT_EQ(IsOn("newMessageIcon"), count > 0);
    }
}

TEST_F(Hud, WhatHasEndedWhileTheMapSleptIsNotShownAnyMore) {
    ShowMap();
    const auto race = RaceFor(51);
    Part<WorldMapBottomRightUI>("RightBottom")->CheckEveryoneTube(true, &race);
    Tell(TopCoinUI::MessageEventBanner{true, "", "start"});
    EXPECT_TRUE(IsOn("BTN_everyone") && IsOn("Coins/Balloon"));
    hud->gameObject->SetActive(false);
    hud->gameObject->SetActive(true);
    EXPECT_FALSE(IsOn("BTN_everyone") || IsOn("Coins/Balloon"));
}

TEST_F(Hud, ANoticeThatBeginsWhileThePlayerIsInAStageHasItsSign) {
    ShowMap();
    auto& notices = Statics::Instance().notice;
    hud->SetSettingNoticeNewIcon();
    EXPECT_FALSE(IsOn("newNoticeIcon")) << "those of the first visit count as seen";
    auto news = *notices.Get(101);
    news.id = 999;
    news.content = "TODAYS_NEWS";
    notices.Set(999, std::make_shared<ServerStatics::Notice>(news));
    hud->SetSettingNoticeNewIcon();
    EXPECT_TRUE(IsOn("newNoticeIcon"));
    notices.Remove(999);
    hud->SetSettingNoticeNewIcon();
    EXPECT_FALSE(IsOn("newNoticeIcon")) << "it is over";
}

TEST_F(Hud, TheLetterBoxOpensAndClearsItsSign) {
    ShowMap();
    Part("newMessageIcon")->SetActive(true);
    TapPart("BTN_message");
    ASSERT_TRUE(WaitUntil([] { return Top() && Top()->IsOpened(); }, 1));
    for (const char* tab : {"BTN_tab_message", "BTN_tab_heartSend", "BTN_tab_heartRequest"})
        EXPECT_NE(GameObject::Find(tab)->GetComponentInChildren<Label>()->GetText(), "") << "from its first frame on";
    ASSERT_TRUE(Opens<PopupHeartBox>());
    Drain();
    EXPECT_FALSE(IsOn("newMessageIcon"));
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([] { return !Top(); }, 2));
}

TEST_F(Hud, TheBusWaitsForTheBakeryAndTeamsForStage40) {
    ShowMap();
    Statics::Instance().team.Clear();  // the content keeps them closed
    EXPECT_FALSE(IsOn("BTN_teamBadge"));
    Calls().stage_info_set({}, 40, 1, true, false);
    hud->ShowTeamBadge();
    EXPECT_TRUE(IsOn("BTN_teamBadge"));
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapPart("BTN_teamBadge");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Top()->Exit();

    TapPart("BTN_changeWorld");
    EXPECT_THAT(Shown(), testing::HasSubstr("The tram leaves"));
}

// OK looks for the server, and goes for that call too.
TEST_F(Hud, OkLeadsOnThoughAnotherCallHasFailedBehindTheNotice) {
    ShowMap();
    Statics::Instance().team.Clear();
    Calls().stage_info_set({}, 40, 1, true, false);
    Drain();
    hud->ShowTeamBadge();
    for (const char* path : {"item", "message/stat"}) Order(path, {Fault::DROP});
    Calls().item({}, false);
    ASSERT_TRUE(WaitUntil([] { return !NetworkHelper::IsOnline(); }, 3));
    Wait(2);

    TapPart("BTN_teamBadge");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Order("userflag", {Fault::DROP});
    std::optional<bool> answer;
    Calls().userflag([&](bool isSuccess) { answer = isSuccess; }, false);
    Wait(1);
    Press("BTN_Confirm");
    EXPECT_TRUE(Opens<PopupTeamIntro>());
    EXPECT_EQ(answer, true) << "it was tried again too";
}

TEST_F(Hud, TheTeamsSignIsThatOfThisArrival) {
    ShowMap();
    Statics::Instance().team.Clear();
    Calls().stage_info_set({}, 40, 1, true, false);
    ASSERT_TRUE(Model().ParseServerResponse(R"({"data": {"my_team_user_info": {"status": "1"},
        "my_team_user_info_list": [{"status": "1"}], "team_notice": {"team_notice_heart": 1}}})"));
    hud->ShowTeamBadge();
    EXPECT_TRUE(Part<Image>("newTeamIcon")->IsEnabled()) << "somebody asked for hearts yesterday";
    EventController().OnEnterLobby();
    Drain();
    EXPECT_FALSE(Part<Image>("newTeamIcon")->IsEnabled()) << "and has them";
}

TEST_F(Hud, EveryFadeCallsBackAlsoOneThatIsReplaced) {
    ShowMap();
    std::string ends;
    const auto fade = [&](bool isIn, float seconds, const char* name) {
        Tell(MessageFadeInOut{isIn, {0, 0, 0, 1}, seconds, "Next morning", EEase::LINEAR, [&, name] { ends += name; }});
    };
    fade(false, 0, "a");
    EXPECT_EQ(ends, "a");
    EXPECT_TRUE(IsOn("Fade"));
    EXPECT_EQ(Part<CanvasGroup>("Fade")->alpha, 1);
    Picture("fade");

    fade(false, 5, "b");
    fade(true, 1, "c");
    Wait(0.5);
    EXPECT_NEAR(Part<CanvasGroup>("Fade")->alpha, 0.5, 0.05);
    Wait(6);
    EXPECT_EQ(ends, "abc");
    EXPECT_FALSE(IsOn("Fade"));
}

TEST_F(Hud, NoRequestOfTheStoryIsLeftWaiting) {
    ShowMap();
    int answers = 0;
    Tell(MessageSubtitleReward{"A", [&](const Parameters&) { ++answers; }});
    MessageShowPicture picture;
    picture.Type = "Film";
    picture.Callback = [&] { ++answers; };
    Tell(picture);
    EXPECT_EQ(answers, 2);
    ExpectLog(ELog::WARNING, "that isn't there: A");
}

TEST_F(Hud, TheStoryWaitsWhileAMissionsRewardIsShown) {
    ShowMap();
    const auto ofEvent = std::make_shared<ServerStatics::EventMission>();
    ofEvent->item_ids = "1:0:200";
    Statics::Instance().event_mission.Set("SANDBAR_PICTURE", ofEvent);
    for (const char* mission : {"AREA02_FINISHED", "SANDBAR_PICTURE"}) {
        bool goesOn = false;
        Tell(MessageSubtitleReward{mission, [&](const Parameters&) { goesOn = true; }});
        ASSERT_TRUE(Opens<PopupSubtitleMissionAllClear>()) << mission;
        Wait(4);
        EXPECT_FALSE(goesOn);
        Tap({568, 320});
        EXPECT_TRUE(WaitUntil([&] { return goesOn; }, 8));
    }
}

TEST_F(Hud, TheRingOfALongTouchFillsWhereTheFingerIs) {
    ShowMap();
    const Vector3 finger = map->uiCamera()->ScreenToWorld({400, 300});
    for (const auto& [ratio, dots] : {std::pair(0.f, 0), {0.01f, 1}, {1.f, 10}, {0.55f, 6}}) {
        Tell(MessageUpdateTouchProgressBarRatio{ratio, finger});
        int shown = 0;
        for (const auto& dot : Part("TouchProgressBar")->transform->Children()) shown += dot->gameObject->IsActive();
        EXPECT_EQ(shown, dots) << ratio;
    }
    EXPECT_NEAR(map->uiCamera()->WorldToScreen(Part("TouchProgressBar")->transform->Position()).x, 400, 1);
}

TEST_F(Hud, ARankingsButtonCountsDownAndStaysForItsRewards) {
    ShowMap();
    const auto race = RaceFor(51);
    Part<WorldMapBottomRightUI>("RightBottom")->CheckEveryoneTube(true, &race);
    const auto time = Part<Label>("BTN_everyone/Time/Text");
    const auto pass = [](double hours) {
        Later(TimeSpan::FromHours(hours));
        Frames(244, 0.25);
    };
    EXPECT_EQ(time->GetText(), "2d left");
    pass(49);
    EXPECT_THAT(time->GetText(), testing::StartsWith("01:5"));
    pass(25);
    EXPECT_EQ(time->GetText(), "Ended");
    EXPECT_TRUE(IsOn("BTN_everyone"));
    pass(1);
    EXPECT_FALSE(IsOn("BTN_everyone"));
}

TEST_F(Hud, AVisitOfTheRankingCallsBackOnceHoweverItEnds) {
    ShowMap();
    int ends = 0;
    const auto visit = [&] { hud->OnHighLevel([&] { ++ends; }, false); };
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);

    Device::SetNetworkStatus("NOT_CONNECTED");
    visit();
    EXPECT_THAT(Shown(), testing::HasSubstr("to a network"));
    Top()->Exit();
    Wait(1);
    EXPECT_EQ(ends, 1);

    const auto waiting = SimpleLoading::Show(3);
    visit();
    hud->OnHighLevel();
    EXPECT_EQ(ends, 2) << "a later tap doesn't run it again";
}

TEST_F(Hud, AGuideClosesWithATap) {
    ShowMap();
    PopupManager::Instance().Show<PopupGuide>({{PopupGuide::EParam::TYPE, 3}});
    ASSERT_TRUE(Opens<PopupGuide>());
    EXPECT_THAT(Control("TXT_contents")->GetComponent<Label>()->GetText(), testing::HasSubstr("missions"));
    Picture("guide");
    Tap({500, 300});
    EXPECT_TRUE(WaitUntil([] { return !Top(); }, 2));
}

class HudInWindows : public Hud, public testing::WithParamInterface<std::tuple<int, int, const char*>> {};

// With everything switched on that can be there at once.
TEST_P(HudInWindows, AllButtonsAreInViewAndApart) {
    const auto [width, height, language] = GetParam();
    Screen::Close();
    OpenWindow(width, height);
    ShowMap(language);
    Offline().GrantAll(1004, "1:0:1234000");
    Calls().userAttr_heart_decr({}, 1, true, false);
    Calls().stage_info_set({}, 42, 1, true, false);
    hud->ShowTeamBadge();
    ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 1}});
    map->uiBanner()->AddBanner(ServerStatics::EWorldBannerId::BANNER_ID_CASH_SHOP);
    ServerStatics::PermanentEvent race;
    race.end_date = race.serverTimeLocalOrGmt().AddDays(5);
    Part<WorldMapBottomRightUI>("RightBottom")->CheckHighLevel(true, &race);
    Part<WorldMapBottomRightUI>("RightBottom")->CheckEveryoneTube(true, &race);
    Wait(1.5);
    Picture(Text::Format("hud_{0}x{1}_{2}", width, height, language));

    const Rect view = hud->GetComponent<Canvas>()->View();
    const auto buttons = hud->gameObject->GetComponentsInChildren<Button>();
    for (const auto& button : buttons) {
        const Rect area = button->GetComponent<RectTransform>()->WorldRect();
        const std::string& name = button->gameObject->name;
        EXPECT_TRUE(view.Contains({area.x, area.y}) && view.Contains({area.Right(), area.Top()})) << name;
        EXPECT_FALSE(area.Contains(Part("Stars")->transform->Position())) << name;
        for (const auto& other : buttons)
            EXPECT_TRUE(other == button || !area.Contains(other->transform->Position())) << name;
    }
}

INSTANTIATE_TEST_SUITE_P(, HudInWindows,
                         testing::Values(std::tuple(1024, 768, "ko"), std::tuple(1136, 640, "en"),
                                         std::tuple(1400, 630, "ko")));

TEST_F(Hud, SeasonsDressTheButtonsAndTheTop) {
    using enum WorldMapMissionButton::EMISSION_SKIN;
    ShowMap();
    for (const auto& [season, start] :
         {std::pair(halloween, ESkin::HALLOWEEN), {spring, ESkin::TAMSIN}, {christmas, ESkin::CHRISTMAS}}) {
        hud->SetMissionIconSkin(season);
        hud->ChangeGameStartSkin(start);
        Wait(2.5);
        Picture("season_" + std::string(NameOf(season)));
        EXPECT_EQ(Part<Skeleton>("BTN_mission/Picture")->Skin(), NameOf(season));
        EXPECT_EQ(IsOn("Dangling"), season != spring);
        EXPECT_EQ(Part<Image>("Cobweb")->IsEnabled(), season == halloween);
        EXPECT_EQ(Part<Image>("Garland")->IsEnabled(), season == christmas);
    }
}
