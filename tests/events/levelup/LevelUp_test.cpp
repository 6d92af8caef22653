#include "events/levelup/LevelUp.h"
#include "data/statics/events/PermanentEvent.h"

#include "account/agegate/WithoutAgeGate.h"
#include "assets/Installed.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/RectTransform.h"
#include "events/EventRound.h"
#include "events/levelup/PanelLevelUp.h"
#include "events/levelup/PopupLevelUpIntro.h"
#include "events/shared/RewardsAtArrival.h"
#include "stage/popups/PopupInGameStart.h"
#include "tools/PretendAdverts.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::LevelUp;

// Rewards for 3, 6 and 10 stages.
class LevelUpEvent : public OnEventDays {
protected:
    static constexpr int ROUND = 7;

    LevelUpEvent() {
        if (WantsPictures()) OpenWindow();
        serverOptions.tables.Set("levelup_reward",
                                 R"([{"id": 1, "target_stage": 3, "item_ids": "1:0:50"},
                                     {"id": 2, "target_stage": 6, "item_ids": "1:0:50,3:3011:1"},
                                     {"id": 3, "target_stage": 10, "item_ids": "1:0:150,3:3001:1"}])");
        serverOptions.tables.Set("systems", SettingsWith({{"tamsin_level_up_event_start_offset", "6"},
                                                          {"tamsin_level_up_event_last_offset", "5"}}));
        ServeEvents(R"([{"id": 8, "event_id": 8, "subevent_id": 7}])");
    }

    static int Count() { return LevelUp::It().GetProgressData(ROUND); }
    static void Clear(int stages) {
        Json calls = Json::Array();
        for (int i = 0; i < stages; ++i) LevelUp::It().UpdateClear(calls, false);
    }

    static bool IsBusy() {
        const auto gauge = GameObject::FindComponent<PanelLevelUp>();
        return gauge && gauge->IsBusy();
    }
    static void OpenStart() {
        PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    }
    static void TakeReward() {
        ASSERT_TRUE(Meets<PopupSubtitleMissionAllClear>());
        Wait(2);
        Picture("reward");
        const auto reward = Cast<PopupSubtitleMissionAllClear>(PopupManager::Instance().topPopup());
        reward->OnClick();
        ASSERT_TRUE(WaitUntil([&] { return !reward; }, 10));
    }
    static void EndTalk() {
        const auto talk = PopupManager::Instance().GetPopup<PopupTalkBox>();
        for (int taps = 0; taps < 20 && talk; ++taps) {
            talk->OnNextBtnClicked();
            WaitUntil([&] { return !talk; }, 0.5);
        }
        EXPECT_FALSE(talk) << "she goes on talking";
        const auto start = GameObject::Find("BTN_start");
        ASSERT_TRUE(start);
        EXPECT_FALSE(start->GetComponentInParent<CanvasGroup>()->interactable) << "one tap too many";
        Wait(0.6);
        EXPECT_TRUE(start->GetComponentInParent<CanvasGroup>()->interactable);
    }
    static void CloseStart() {
        ASSERT_TRUE(Meets<PopupInGameStart>());
        Press("BTN_close");
        ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup() && IsLive(); }, 20));
    }
};

}  // namespace

TEST_F(LevelUpEvent, TamsinInvitesAndHerBoxesOpenAsStagesAreCleared) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Wait(0.5);
    Picture("intro");
    Press("BTN_confirm");
    ASSERT_TRUE(Meets<PopupTalkBox>()) << "before the stage she explains it";
    for (const char* goals : {"GoalsCaption", "OBJ_missionContainer"})
        EXPECT_FALSE(GameObject::Find(goals)) << "four sweets lie in their place";
    Wait(2);
    Picture("explained");
    EndTalk();
    EXPECT_TRUE(GameObject::Find("OBJ_missionContainer"));
    EXPECT_FALSE(IsBusy());
    CloseStart();
    EXPECT_FALSE(LevelUp::It().WorldMapKickCondition_Intro()) << "once a round";

    Clear(7);
    const int before = Cash();
    OpenStart();
    TakeReward();
    TakeReward();
    ASSERT_TRUE(WaitUntil([] { return !IsBusy(); }, 10));
    EXPECT_EQ(Cash(), before + 100);
    Picture("gauge");
    CloseStart();

    Clear(5);
    EXPECT_EQ(Count(), 10) << "the last reward's";
    OpenStart();
    TakeReward();
    ASSERT_TRUE(Meets<PopupTalkBox>());
    EndTalk();
    ASSERT_TRUE(WaitUntil([] { return !IsBusy(); }, 10));
    EXPECT_EQ(Cash(), before + 250);
    CloseStart();

    OpenStart();
    ASSERT_TRUE(Meets<PopupInGameStart>());
    Wait(2);
    EXPECT_FALSE(IsBusy());
    EXPECT_EQ(Cash(), before + 250) << "nothing is paid twice";
}

TEST_F(LevelUpEvent, HerPresentsLieInTheGoalsPlaceInATallWindowToo) {
    OpenWindow(256, 192);
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_confirm");
    ASSERT_TRUE(Meets<PopupTalkBox>());
    Ref<GameObject> present;
    ASSERT_TRUE(WaitUntil([&] {
        PopupManager::Instance().GetPopup<PopupTalkBox>()->OnNextBtnClicked();
        return bool(present = GameObject::Find("PrefabIngameObject"));
    }));
    EXPECT_TRUE(GameObject::Find("Goals")->GetComponent<RectTransform>()->Contains(present->transform->Position()));
}

TEST_F(LevelUpEvent, FerrowsCardComesOnlyWhenTamsinHasSpoken) {
    ServeEvents(R"([{"id": 8, "event_id": 8, "subevent_id": 7}, {"id": 33, "event_id": 33, "subevent_id": 1}])");
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    InstallAllDownloads();
    SwitchAgeGateOff();
    PretendAdverts::Install(PretendAdverts::EOutcome::WATCHED);
    ADsWrapper::Instance().CheckAds();
    const auto hasCard = [] { return bool(GameObject::Find("OBJ_adFerrowTutoCard")); };
    bool hasFlashed = false;
    Press("BTN_confirm");
    ASSERT_TRUE(WaitUntil([&] {
        hasFlashed |= hasCard();
        return bool(PopupManager::Instance().GetPopup<PopupTalkBox>());
    }));
    EXPECT_FALSE(hasFlashed);
    ASSERT_TRUE(Meets<PopupTalkBox>());
    EXPECT_TRUE(GameObject::Find("IMG_adFerrowTutoDimmed")) << "it would get light before the card comes";
    PopupManager::Instance().topPopup()->Exit();
    EXPECT_TRUE(WaitUntil(hasCard));
}

// An arrival that waited for an invitation which never opens would keep the map from the player.
TEST_F(LevelUpEvent, TheInvitationComesAfterAnAlertThatIsStillOpen) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil(IsLive));

    SimplePopup::Alert("BT_OK");
    ASSERT_TRUE(Meets<PopupSimple>());
    const RoutineHandle check = PopupManager::Instance().StartRoutine(
        LevelUp::It().Co_CheckEvent(LevelUp::FlowStatus::Intro, [] { return false; }));
    Wait(1);
    PressBack();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    EXPECT_TRUE(WaitUntil([&] { return !check; }));
}

// The arrival keeps its one invitation for somebody else.
TEST_F(LevelUpEvent, WhoeverHasClearedAStageOfTheRoundIsNotInvitedAnyMore) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil(IsLive));
    Later(TimeSpan::FromDays(1));
    const auto saves = ServerModel::Instance().offlineSaveNumber;
    PopupManager::Instance().StartRoutine(LevelUp::It().Co_CheckEvent(LevelUp::FlowStatus::EssentialCheck, {}));
    EXPECT_EQ(ServerModel::Instance().offlineSaveNumber, saves) << "no round has ended";
    EXPECT_EQ(LevelUp::It().WorldMapFlowReason(), LevelUp::FlowStatus::Intro);
    Clear(1);
    EXPECT_EQ(LevelUp::It().WorldMapFlowReason(), LevelUp::FlowStatus::Off);
}

TEST_F(LevelUpEvent, OnlyTheMiddleOfTheStagesHasItUnlessThePlayerHasBegun) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    const struct {
        int stage, count;
        bool onTheMap, atAClear;
    } cases[] = {{5, 0, false, false}, {6, 0, true, false},   {7, 0, true, true}, {55, 0, true, true},
                 {56, 0, false, true}, {57, 0, false, false}, {57, 1, true, true}};
    for (const auto& [stage, count, onTheMap, atAClear] : cases) {
        Server::Instance().stage_info_set({}, stage, 1, false, false);
        LevelUp::It().SetProgressData(ROUND, count, false);
        EXPECT_EQ(!LevelUp::It().Get(false).empty(), onTheMap) << stage;
        EXPECT_EQ(!LevelUp::It().Get(true).empty(), atAClear) << stage;
    }
}

TEST_F(LevelUpEvent, ARewardThatIsNotGrantedIsNotShownAndWaits) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil(IsLive));
    Server::Instance().userflag_update({}, UserFlagExtension::LEVELUP_EVENT_INTRO, "7", false);
    Clear(3);

    OpenStart();
    ASSERT_TRUE(WaitUntil(IsBusy));
    const auto rewards = Statics::Instance().levelup_reward;
    Statics::Instance().levelup_reward.Clear();
    ASSERT_TRUE(WaitUntil([] { return !IsBusy(); }, 10));
    ASSERT_TRUE(Meets<PopupInGameStart>());
    Statics::Instance().levelup_reward = rewards;
    CloseStart();

    const int before = Cash();
    OpenStart();
    TakeReward();
    ASSERT_TRUE(WaitUntil([] { return !IsBusy(); }, 10));
    EXPECT_EQ(Cash(), before + 50);
}

TEST_F(LevelUpEvent, TheGaugeLeavesWithItsRoundAndThePopupWithItsLoadingLayer) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil(IsLive));
    Server::Instance().userflag_update({}, UserFlagExtension::LEVELUP_EVENT_INTRO, "7", false);
    Clear(1);
    OpenStart();
    ASSERT_TRUE(WaitUntil(IsBusy));
    EXPECT_TRUE(SimpleLoading::IsShowing());
    PopupManager::Instance().topPopup()->Exit();
    Wait(1);
    EXPECT_FALSE(SimpleLoading::IsShowing());

    OpenStart();
    ASSERT_TRUE(WaitUntil([] { return GameObject::FindComponent<PanelLevelUp>() && !IsBusy(); }, 10));
    Later(TimeSpan::FromHours(24 * 40));
    EXPECT_TRUE(WaitUntil([] { return !GameObject::FindComponent<PanelLevelUp>(); }, 5));
}

TEST_F(LevelUpEvent, WhatWasEarnedInTimeIsPaidAfterTheRound) {
    Approach();
    ASSERT_TRUE(Meets<PopupLevelUpIntro>());
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil(IsLive));
    Clear(6);
    const int before = Cash();
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == LevelUp::EVENT_ID) round->end_date = RoundTime(DateTime::UtcNow().AddDays(-1));
    EventHelper::PreCheck(false);
    for (const size_t rewards : {1, 0}) {
        const RoutineHandle arrival = PopupManager::Instance().StartRoutine(
            LevelUp::It().Co_CheckEvent(EventHelper::EventBase::FlowStatus::EssentialCheck, [] { return false; }));
        EXPECT_TRUE(WaitUntil([&] { return !arrival; }));
        EXPECT_EQ(RewardsAtArrival::Show().size(), rewards);
        EXPECT_EQ(Cash(), before + 100);
    }
}
