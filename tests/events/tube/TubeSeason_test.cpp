#include <set>

#include "Setting.h"
#include "account/agegate/WithoutAgeGate.h"
#include "core/ExtensionMethod.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/service/OfflineAction.h"
#include "data/statics/tube/Diru1TubeTier.h"
#include "device/adverts/ADsWrapper.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/tube/PopupEveryoneTube.h"
#include "events/tube/PopupEveryoneTubeCash.h"
#include "localserver/Refusal.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/TubeRun.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "tools/PretendAdverts.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupSimple.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::EveryoneTube;

constexpr int SEASON = 7, MINUTE = 60, HOUR = 3600;
constexpr const char* ENDLESS = "goal apple 900";

class TubeSeason : public TubeRun {
protected:
    // The way from the map's button.
    static void OpenPopup() {
        EveryoneTube::Refresh(EveryoneTube::It().GetRaceID(), {});
        Drain();
        ShowPopup();
    }
    static void ShowPopup() {
        PopupManager::Instance().Show<PopupEveryoneTube>(
            {{"event", *EveryoneTube::It().RunningOrInRewardTime().front()}});
        ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetOpenedPopup(typeid(PopupEveryoneTube))); }));
        Wait(0.5);
    }
    static void HearOut() {
        ASSERT_TRUE(WaitUntil([] {
            if (const auto talk = PopupManager::Instance().GetPopup<PopupTalkBox>()) talk->OnNextBtnClicked();
            return IsOpen<PopupEveryoneTube>();
        }));
        Wait(0.5);
    }
    static bool IsAway() {
        return WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3);
    }
    // A run of so many likes, without playing it.
    static void Score(int likes, const char* method = "tuto") {
        const int race = EveryoneTube::It().GetRaceID();
        Send({Calls().tube_startgame({}, race, method, true)});
        Send({Calls().tube_endgame({}, race, Model().tube_user_info->game_key, likes, "", true)});
    }
    static void OfferAdverts() {
        SwitchAgeGateOff();
        PretendAdverts::Install(PretendAdverts::EOutcome::WATCHED);
        ADsWrapper::Instance().CheckAds();
        Frames(2);
    }
    static bool RunBegins() {
        return WaitUntil([] { return Run().IsPlaying() && bool(Sight::Hint()); });
    }
    static void LeaveRun() {
        ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
        TapOn("BTN_close");
        EndCard(true);
        ASSERT_TRUE(WaitUntil(IsOnTheMap));
    }
    static void Confirm() {
        ASSERT_TRUE(Opens<PopupSimple>());
        Press("BTN_confirm");
    }
    static std::string Expected() { return UserFlagExtension::GetText("TUBE_PREV_DATA"); }
    static int Tier() { return ExtensionMethod::IntValue(Model().tube_tier_info->tier); }
    static void GiveUpOnNetwork() {
        ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
        TapOn("BTN_close");
    }
};

// With true the player starts the game anew before they come back.
class LostRun : public TubeSeason, public testing::WithParamInterface<bool> {
protected:
    void GoOnWithoutIt() {
        ASSERT_TRUE(IsAway());
        EXPECT_FALSE(Run().IsPlaying());
        if (!GetParam()) return;
        Kill();
        SignIn();
    }
};
INSTANTIATE_TEST_SUITE_P(After, LostRun, testing::Bool());

}  // namespace

TEST_F(TubeSeason, TheFirstVisitLeadsToTheFirstRun) {
    Enter(ENDLESS);
    OpenPopup();
    ASSERT_TRUE(Opens<PopupTalkBox>());
    Wait(2);
    EXPECT_TRUE(GameObject::Find("Dark")) << "it would get light before the hand comes";
    Picture("talk");
    HearOut();
    Picture("finger");
    TapOn("BTN_info");
    EXPECT_TRUE(IsOpen<PopupEveryoneTube>());

    // Whoever has no time now finds it as it was.
    for (const bool usesKey : {false, true}) {
        if (usesKey) Top()->OnAndroidBackbutton();
        else TapOn("BTN_close");
        ASSERT_TRUE(IsAway());
        EXPECT_FALSE(EveryoneTube::IsTutorialComplete());
        OpenPopup();
        HearOut();
    }

    // Nobody is caught in it when the server fails.
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_play");
    Confirm();
    EXPECT_FALSE(Run().IsPlaying());
    TapOn("BTN_close");
    ASSERT_TRUE(IsAway());

    OpenPopup();
    HearOut();
    TapOn("BTN_play");
    ASSERT_TRUE(RunBegins());
    LeaveRun();
    Refresh();
    EXPECT_TRUE(EveryoneTube::IsTutorialComplete());
}

TEST_F(TubeSeason, WhoCutsTheTalkShortIsShownTheWayOn) {
    Enter(ENDLESS);
    OpenPopup();
    ASSERT_TRUE(Opens<PopupTalkBox>());
    Wait(1);
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(WaitUntil(IsOpen<PopupEveryoneTube>));
    EXPECT_TRUE(GameObject::Find("OBJ_tutorial_mask"));
}

TEST_F(TubeSeason, ASeasonThatEndsMeanwhileLetsTheNewcomerGo) {
    Enter(ENDLESS);
    OpenPopup();
    HearOut();
    Frames(80, HOUR);
    Order("tube/reward", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_close");
    Confirm();
    TapOn("BTN_close");
    EXPECT_TRUE(IsAway());
}

TEST_F(TubeSeason, ARunDuringThePauseCostsCoinsOnceItBegins) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500");
    Upload();
    Score(40);
    OpenPopup();
    TapOn("BTN_play");  // the first one after the tutorial is free
    ASSERT_TRUE(RunBegins());
    LeaveRun();

    const int cash = Cash();
    const auto spent = [] { return ELOCAL_DATA_KEY::TUBE_USED_CASH_AMOUNT.Get(); };
    OpenPopup();
    Wait(1);
    Picture("pause");
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_play");
    ASSERT_TRUE(Opens<PopupEveryoneTubeCash>());
    EXPECT_EQ(TextOf("TXT_price"), "100");
    Picture("price");
    TapOn("BTN_confirm");
    Confirm();
    ASSERT_TRUE(Opens<PopupEveryoneTube>());
    EXPECT_FALSE(Run().IsPlaying());
    EXPECT_EQ(Run().CurrentLevel(), 0);
    EXPECT_EQ(Cash(), cash);
    EXPECT_EQ(spent(), 0);

    Frames(35, MINUTE);
    TapOn("BTN_play");
    ASSERT_TRUE(Opens<PopupEveryoneTubeCash>());
    EXPECT_EQ(TextOf("TXT_price"), "50");
    TapOn("BTN_confirm");
    ASSERT_TRUE(RunBegins());
    EXPECT_EQ(Cash(), cash - 50);
    EXPECT_EQ(spent(), 50);
}

TEST_F(TubeSeason, DuringThePauseAnAdvertBringsARun) {
    Enter(ENDLESS);
    OfferAdverts();
    Score(40);
    Score(50, "none");
    OpenPopup();
    const int cash = Cash();
    TapOn("BTN_play_ads");
    ASSERT_TRUE(RunBegins());
    EXPECT_EQ(Cash(), cash);
    LeaveRun();
    OpenPopup();
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_play_ads")) << "the next one isn't due yet";
}

TEST_F(TubeSeason, ASeasonThatEndsDuringTheAdvertSaysSoAndKeepsItsRun) {
    Enter(ENDLESS);
    OfferAdverts();
    Score(40);
    Score(50, "none");
    OpenPopup();
    TapOn("BTN_play_ads");
    Later(TimeSpan::FromDays(4));
    ASSERT_TRUE(Opens<PopupSimple>());
    Picture("season_over");
    Confirm();
    EXPECT_FALSE(Run().IsPlaying());
    EXPECT_TRUE(ADsWrapper::HasEarned(ADsWrapper::AdsType::EveryoneTube));
}

// The view was counted, and its right to a run waits for the next tap, which needs no other advert.
TEST_P(LostRun, OfAnAdvertComesWithTheNextTap) {
    const auto watch = [] {
        OfferAdverts();
        OpenPopup();
        TapOn("BTN_play_ads");
    };
    Enter(ENDLESS);
    Score(40);
    Score(50, "none");
    Order("advertise/reward", {Fault::LOSE_REPLY});
    watch();
    GiveUpOnNetwork();
    GoOnWithoutIt();

    watch();
    ASSERT_TRUE(RunBegins());
    EXPECT_EQ(std::ranges::count(Paths(), "advertise/reward"), 2) << "the same one twice";
    LeaveRun();
    OpenPopup();
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_play_ads")) << "it was one run";
}

// Its run has begun unseen, and the free run's button plays it.
TEST_P(LostRun, OfAnAdvertIsOneRunWhateverBeginsIt) {
    Enter(ENDLESS);
    SwitchAgeGateOff();
    Score(40);
    Calls().userflag_update({}, "EARNED_BY_ADVERT_4", "1", false);
    OpenPopup();
    Wait(1);
    Order("batch", {Fault::LOSE_REPLY});
    Order("batch", {Fault::STATUS, 503});
    TapOn("BTN_play_ads");
    GiveUpOnNetwork();  // and isn't asked again about what follows from it
    Confirm();
    GoOnWithoutIt();

    OpenPopup();
    Wait(1);
    TapOn("BTN_play");
    ASSERT_TRUE(RunBegins());
    EXPECT_FALSE(ADsWrapper::HasEarned(ADsWrapper::AdsType::EveryoneTube));
    LeaveRun();
    EXPECT_EQ(Model().tube_user_info->cnt, "2");
}

// Nobody knows of it until the server can be asked.
TEST_P(LostRun, IsPlayedAndCostsNothingMore) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500");
    Upload();
    Score(40);
    Score(40, "none");
    const int cash = Cash();
    OpenPopup();
    Frames(35, MINUTE);
    TapOn("BTN_play");
    ASSERT_TRUE(Opens<PopupEveryoneTubeCash>());
    Order("batch", {Fault::LOSE_REPLY});
    Order("batch", {Fault::STATUS, 503});
    TapOn("BTN_confirm");
    GiveUpOnNetwork();  // and isn't asked again about what follows from it
    Confirm();
    ASSERT_TRUE(Opens<PopupEveryoneTube>());
    Wait(1);
    TapOn("BTN_close");
    GoOnWithoutIt();

    OpenPopup();
    Wait(1);
    TapOn("BTN_play");
    ASSERT_TRUE(RunBegins());
    EXPECT_EQ(Cash(), cash - 50);
    LeaveRun();
    OpenPopup();
    Wait(1);
    TapOn("BTN_play");
    EXPECT_TRUE(Opens<PopupEveryoneTubeCash>()) << "it was one run";
}

TEST_F(TubeSeason, AResultThatIsRefusedHoldsUpNothing) {
    Enter(ENDLESS);
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil([] { return Likes() >= 5; }));
    Kill();
    SignIn();
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    for (int time = 0; time < 2; ++time) {
        std::optional<bool> isFresh;
        EveryoneTube::Refresh(EveryoneTube::It().GetRaceID(), [&](bool isSuccess) { isFresh = isSuccess; });
        EXPECT_TRUE(WaitUntil([&] { return isFresh.has_value(); }));
        EXPECT_TRUE(*isFresh);
    }
}

TEST_F(TubeSeason, TheOfferGoesWhenTheNextRunIsFree) {
    Enter(ENDLESS);
    Score(40);
    Score(40, "none");
    OpenPopup();
    TapOn("BTN_play");
    ASSERT_TRUE(Opens<PopupEveryoneTubeCash>());
    Frames(61, MINUTE);
    ASSERT_TRUE(Opens<PopupEveryoneTube>());
    Wait(1);
    TapOn("BTN_play");
    ASSERT_TRUE(RunBegins());
}

TEST_F(TubeSeason, AResultIsPaidOnceAndLeadsToTheNextTier) {
    Enter(ENDLESS);
    Score(5000);
    Frames(80, HOUR);
    OpenPopup();
    Wait(1);
    const int cash = Cash();
    EXPECT_EQ(Tier(), 5);

    // Whoever can't get it can leave, and try again.
    Order("tube/reward", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_reward");
    Confirm();
    EXPECT_EQ(Cash(), cash);
    TapOn("BTN_close");
    ASSERT_TRUE(IsAway());

    OpenPopup();
    Wait(1);
    Picture("season_end");
    TapOn("BTN_reward");
    ASSERT_TRUE(Opens<PopupAngelReward>());
    Wait(2);
    Picture("reward");
    const int rewarded = Cash();
    EXPECT_GT(rewarded, cash);
    EXPECT_EQ(Tier(), 4);
    EXPECT_EQ(Expected(), "8,4");
    ASSERT_TRUE(WaitUntil([] {
        if (Top() && Top()->IsOpened()) Top()->OnAndroidBackbutton();
        return !Top();
    }));

    OpenPopup();
    TapOn("BTN_reward");
    ASSERT_TRUE(IsAway());
    EXPECT_EQ(Cash(), rewarded);
}

class LateResult : public TubeSeason, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Leaves, LateResult, testing::Bool());

// The answer is lost, and comes behind the popup, or when the player has left it.
TEST_P(LateResult, IsShownByTheNextTap) {
    Enter(ENDLESS);
    Score(5000);
    Frames(80, HOUR);
    OpenPopup();
    Wait(1);
    Order("tube/reward", {Fault::LOSE_REPLY});
    TapOn("BTN_reward");
    EXPECT_TRUE(WaitUntil([] {
        if (Top() && Top()->IsOpened() && !IsOpen<PopupEveryoneTube>()) Top()->OnAndroidBackbutton();
        return UnseenRewards::All(1) && IsOpen<PopupEveryoneTube>() && !SimpleLoading::IsShowing();
    }));
    if (GetParam()) {
        TapOn("BTN_close");
        ASSERT_TRUE(IsAway());
        OpenPopup();
    }
    Wait(1);
    Picture("late_result");
    TapOn("BTN_reward");
    ASSERT_TRUE(Opens<PopupAngelReward>());
    Wait(2);
    Picture("late_reward");
    EXPECT_FALSE(UnseenRewards::All(1));
    EXPECT_EQ(Expected(), "8,4");
    EXPECT_TRUE(WaitUntil([] {
        if (Top() && Top()->IsOpened()) Top()->OnAndroidBackbutton();
        return !Top();
    }));
}

TEST_F(TubeSeason, ABetterPlaceIsCountedDown) {
    Enter(ENDLESS);
    Score(9000);
    Refresh();
    ASSERT_EQ(EveryoneTube::GetRaceRank(), 1);
    PopupEveryoneTube::SEEN.Replace(EveryoneTube::It().GetRaceID(), {9, 40});
    ShowPopup();
    std::set<std::string> shown;
    const auto climbing = [] { return GameObject::Find("NewMyCell"); };
    for (int frame = 0; frame < 600 && climbing(); ++frame, Frames(1))
        for (const auto& text : climbing()->GetComponentsInChildren<Label>(false))
            if (text->gameObject->name == "TXT_rank") shown.insert(text->GetText());
    EXPECT_FALSE(climbing());
    EXPECT_GE(shown.size(), 4u) << "from 9 to the medal";
}

TEST_F(TubeSeason, APlaceThatIsNotKnownMovesNobody) {
    Enter(ENDLESS);
    Score(5000);
    const int members = Model().tube_info_set.Count();
    ASSERT_GT(members, 1);
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    bool isFresh = true;
    EveryoneTube::Refresh(SEASON, [&](bool fresh) { isFresh = fresh; });
    Drain();
    EXPECT_FALSE(isFresh);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(Model().tube_info_set.Count(), members);

    Frames(80, HOUR);
    Model().tube_info_set.Clear();
    EXPECT_EQ(EveryoneTube::GetRaceRank(), 0);
    EXPECT_EQ(EveryoneTube::GetNextTier(0), 5);
    ShowPopup();
    Wait(1);
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_reward");
    Confirm();
    EXPECT_EQ(Model().tube_info->rank, 0);
    EXPECT_EQ(Tier(), 5);
    TapOn("BTN_reward");  // finds the place first
    ASSERT_TRUE(Opens<PopupAngelReward>());
    EXPECT_EQ(Model().tube_info->rank, 1);
    ExpectLog(ELog::ERROR, "no Tube data");
}

TEST_F(TubeSeason, ARunThatEndedWithoutANetworkCountsAtTheNextArrival) {
    using enum EveryoneTube::FlowStatus;
    const auto arrive = [](EveryoneTube::FlowStatus reason) {
        const RoutineHandle check = PopupManager::Instance().StartRoutine(EveryoneTube::It().Co_CheckEvent(reason, {}));
        EXPECT_TRUE(WaitUntil([&] { return !check; }));
    };
    Enter(ENDLESS);
    EXPECT_TRUE(EveryoneTube::It().WorldMapKickCondition_Intro());
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    const int likes = Likes();
    ASSERT_GT(likes, 0);
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    TapOn("BTN_close");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    arrive(EssentialCheck);
    EXPECT_TRUE(InGameDataManager::it().HasCachedEveryoneTubeInfo());

    Device::SetNetworkStatus("WIFI");
    InGameStarter::SetTube(true);
    arrive(EssentialCheck);
    EXPECT_FALSE(InGameStarter::IsTube());
    EXPECT_FALSE(InGameDataManager::it().HasCachedEveryoneTubeInfo());
    EXPECT_EQ(Model().tube_info->cnt, std::to_string(likes));
}

TEST_F(TubeSeason, ARunThatEndedWithNothingAndWithoutANetworkIsOver) {
    Enter(ENDLESS);
    StartRun("tuto");
    Device::SetNetworkStatus("NOT_CONNECTED");
    InGameDataManager::it().OnStageFailed(EMissionResult::QUIT, [] { Run().ProcessGameResult(); });
    GiveUpOnNetwork();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    EXPECT_EQ(Likes(), 0);
    Device::SetNetworkStatus("WIFI");
    EXPECT_FALSE(EveryoneTube::HasUnplayedRun());
    Refresh();
    EveryoneTube::Refresh(SEASON, {});
    Drain();
    EXPECT_TRUE(Model().tube_user_info->is_run_over);
    EXPECT_FALSE(EveryoneTube::HasUnplayedRun());
}

TEST_F(TubeSeason, ItsMusicEndsAsSoonAsItCloses) {
    const auto isPlaying = [] { return SoundManager::Instance().IsPlayingByClipAtGroup("BGM_Popup_EveryoneTube@bgm"); };
    Enter(ENDLESS);
    Score(40);
    OpenPopup();
    EXPECT_TRUE(isPlaying());
    TapOn("BTN_close");
    EXPECT_TRUE(Top() && !isPlaying());
}

TEST_F(TubeSeason, WithoutANetworkItClosesAndSaysWhy) {
    Enter(ENDLESS);
    Score(40);
    OpenPopup();
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapOn("BTN_play");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    Device::SetNetworkStatus("WIFI");
    TapOn("BTN_Confirm");
    ASSERT_TRUE(Opens<PopupEveryoneTube>());

    // Whoever has wanted to leave doesn't come back to it.
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    EXPECT_EQ(TextOf("TXT_desc"), "This needs a network connection.") << "there is nothing that OK could try again";
    Device::SetNetworkStatus("WIFI");
    TapOn("BTN_Confirm");
    EXPECT_TRUE(IsAway());
}

TEST_F(TubeSeason, WhoMissedTheirResultHearsOfTheNewTier) {
    Enter(ENDLESS);
    Score(40);
    Calls().userflag_update({}, "TUBE_PREV_DATA", "6,3", false);
    Model().tube_info->cnt = "0";
    ShowPopup();
    ASSERT_TRUE(Opens<PopupAngelReward>());
    Wait(2);
    Picture("tier_down");
    EXPECT_EQ(Expected(), "7,5");
}

TEST_F(TubeSeason, SharesOfAGroupMoveUpAndDown) {
    Enter(ENDLESS);
    struct Case {
        const char *race, *tier;
        int members;
        const char* ratio;
        std::map<int, int> next;  // by place
    };
    for (const Case& one :
         {Case{"7", "3", 20, "25,25", {{1, 2}, {5, 2}, {6, 3}, {15, 3}, {16, 4}, {20, 4}}},
          Case{"7", "3", 1, "0,100", {{1, 3}}}, Case{"7", "3", 50, "10,30", {{5, 2}, {6, 3}, {35, 3}, {36, 4}}},
          Case{"7", "3", 20, "lots", {{1, 3}, {20, 3}}},
          Case{"1", "3", 20, "25,25", {{1, 1}, {2, 2}, {5, 2}, {6, 3}, {15, 3}, {16, 4}, {20, 5}}}}) {
        UseSetting("tube_first_season_ratio", "5,25,50,25,5");
        Statics::Instance().diru1_tube_tier.Get(3)->ratio = one.ratio;
        Model().tube_info->race_id = one.race;
        Model().tube_info->tier = one.tier;
        Model().tube_info_set.Clear();
        for (int member = 1; member <= one.members; ++member)
            Model().tube_info_set.Set(std::to_string(member), std::make_shared<ServerDatas::TubeInfo>());
        for (const auto& [place, tier] : one.next)
            EXPECT_EQ(EveryoneTube::GetNextTier(place), tier) << one.ratio << " of " << one.members << ": " << place;
    }
}
