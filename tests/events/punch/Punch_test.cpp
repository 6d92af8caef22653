#include "events/punch/Punch.h"

#include "data/model/records/UserFlag.h"
#include "data/model/records/races/PunchInfo.h"
#include "events/RaceDays.h"
#include "events/punch/PopupPunch.h"
#include "server/ServerReach.h"
#include "stage/records/Attempt.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "world/hud/banners/UIBannerBase.h"

namespace {

using EventHelper::Punch;
using ServerDatas::GroupPunchInfo;

class PunchRace : public RaceDays {
protected:
    PunchRace() {
        Begin(race, 12);
        UseSetting("punch_start_power_level", "3");
    }

    static void Join(const std::string& userId, int score, const std::string& updated,
                     const std::string& created = {}) {
        const auto member = std::make_shared<GroupPunchInfo>();
        member->user_id = userId;
        member->score = std::to_string(score);
        member->updated = updated;
        member->created = created;
        Model().group_punch_info_set.Set(userId, member);
    }

    Punch& race = Punch::It();
};

TEST_F(PunchRace, AStreakHitsHarderAndALossSofter) {
    EXPECT_EQ(race.GetPower(RACE), 3);
    EXPECT_TRUE(Clears());
    EXPECT_EQ(PointsOnServer(), 100);
    for (const int power : {2, 1, 0, 0}) {
        EXPECT_TRUE(Loses());
        EXPECT_EQ(race.GetPower(RACE), power);
    }
    for (const int points : {110, 140, 190, 290, 390}) {
        EXPECT_TRUE(Clears());
        EXPECT_EQ(PointsOnServer(), points);
    }
    EXPECT_EQ(race.GetPower(RACE), 3);

    UseSetting("punch_score", "5,15");
    EXPECT_EQ(race.GetScoreTable(2), 5);
    EXPECT_EQ(race.GetScoreTable(3), 15);
    UseSetting("punch_start_power_level", "9");
    EXPECT_EQ(race.GetPower(RACE + 1), 3);
}

TEST_F(PunchRace, WhileTheServerIsSlowItsBannerShowsWhatIsKnown) {
    InstallBundle(std::string(race.ASSETBUNDLE_KEY()));
    EXPECT_TRUE(Clears());
    EXPECT_EQ(PointsOnServer(), 100);
    const size_t players = race.GetSortedUsers().size();
    ServerReach::isSlow = true;
    Order("batch", {Fault::HOLD});
    PopupManager::Instance().StartRoutine(race.Co_ClickBanner(RACE));
    EXPECT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupPunch>()); }, 1));
    EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }, 1));
    EXPECT_EQ(race.GetSortedUsers().size(), players);
    ReleaseHeld();
    Wait(1);
    EXPECT_EQ(race.GetSortedUsers().size(), players);
    EXPECT_EQ(race.Points(), 100);
}

// "Selma 0" in all three places, the last race's ranking, or a place from before the end.
TEST_F(PunchRace, ASlowServerShowsNobodyARankingThatIsUnknown) {
    InstallBundle(std::string(race.ASSETBUNDLE_KEY()));
    EXPECT_TRUE(Clears());
    const struct {
        const char* name;
        std::function<void()> begin;
    } cases[] = {
        {"nothing was read", [&] { Model().group_punch_info_set = {}; }},
        {"the last race", [&] { Model().group_punch_info_set.First().value->race_id = "6"; }},
        {"it has ended since", [&] { Frames(60, HOUR); }},
    };
    for (const auto& [name, begin] : cases) {
        PointsOnServer();
        begin();
        ServerReach::isSlow = true;
        Order("batch", {Fault::HOLD});
        PopupManager::Instance().StartRoutine(race.Co_ClickBanner(RACE));
        Wait(2);
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupPunch>()) << name;
        EXPECT_TRUE(SimpleLoading::IsShowing()) << name;
        ReleaseHeld();
        ASSERT_TRUE(Opens<PopupPunch>()) << name;
        EXPECT_TRUE(race.IsStandingKnown(RACE)) << name;
        const auto popup = PopupManager::Instance().GetPopup<PopupPunch>();
        popup->Close();
        EXPECT_TRUE(WaitUntil([&] { return !popup; }));
    }
}

TEST_F(PunchRace, ATapJoinsTheAnswerThatIsOnItsWay) {
    InstallBundle(std::string(race.ASSETBUNDLE_KEY()));
    EXPECT_TRUE(Clears());
    Order("batch", {Fault::HOLD});
    const size_t before = Paths().size();
    PopupManager::Instance().StartRoutine(race.Co_CheckEvent(Punch::FlowStatus::EssentialCheck, [] { return false; }));
    Wait(0.5);
    PopupManager::Instance().StartRoutine(race.Co_ClickBanner(RACE));
    Wait(0.5);
    EXPECT_TRUE(SimpleLoading::IsShowing());
    ReleaseHeld();
    EXPECT_TRUE(Opens<PopupPunch>());
    EXPECT_EQ(Paths().size() - before, 1u);
}

TEST_F(PunchRace, PointsWaitUntilTheServerHasThem) {
    for (int loss = 0; loss < 2; ++loss) Loses();
    SetOnline(false);
    for (int clear = 0; clear < 3; ++clear) Clears();
    EXPECT_EQ(race.GetBackupData(RACE), 180);
    SetOnline(true);

    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(race.GetBackupData(RACE), 180);
    Arrives();
    EXPECT_EQ(race.GetBackupData(RACE), 0);
    EXPECT_EQ(PointsOnServer(), 180);
    Arrives();
    EXPECT_EQ(PointsOnServer(), 180);
}

// The next stage has nothing for the server, so nobody refuses it.
TEST_F(PunchRace, RefusedPointsOutliveTheNextStage) {
    Order("batch", {Fault::ERROR, 9004});
    EXPECT_FALSE(Clears());
    EXPECT_TRUE(Loses());
    EXPECT_EQ(race.GetBackupData(RACE), 100);
    Arrives();
    EXPECT_EQ(PointsOnServer(), 100);
}

TEST_F(PunchRace, ATapOnTheBannerIsAnsweredWithoutBannerAndWithoutFlags) {
    InstallBundle("punch");
    Arrives();
    race.SetProgressData(RACE, 1, false);
    const auto banner = UIBannerBase::GetUIBanner(ServerStatics::EWorldBannerId::BANNER_ID_PUNCH);
    banner->StartBanner();
    Order("batch", {Fault::ERROR, 9004});
    banner->OnClickButton();
    EXPECT_TRUE(SimpleLoading::IsShowing());
    GameObject::Destroy(Ref<GameObject>(banner->gameObject));
    EXPECT_TRUE(Opens<PopupPunch>());
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_TRUE(Model().user_flag_set.Get(race.PermanentKey())) << "the player keeps what they had";
}

TEST_F(PunchRace, AStageThatWasNeverEndedIsLost) {
    for (const bool isOnline : {true, false}) {
        SetOnline(isOnline);
        const int power = race.GetPower(RACE);
        race.SetPowerDirty(RACE);
        Arrives();
        EXPECT_EQ(race.GetPower(RACE), power - 1);
        EXPECT_FALSE(race.IsPowerDirty(RACE));
        Arrives();
        EXPECT_EQ(race.GetPower(RACE), power - 1);
    }
}

TEST_F(PunchRace, MorePointsLeadAndThenWhoHadThemEarlier) {
    Join("1", 90, "", "2026-01-05 03:00:00");
    Join("2", 90, "", "2026-01-05 01:00:00");
    Join("3", 90, "2026-01-05 09:00:00");
    Join("4", 90, "2026-01-05 08:00:00");
    Join(Model().user_id(), 95, "2026-01-05 09:30:00");
    Join("6", 120, "");
    std::string order;
    const auto group = race.GetSortedUsers();
    for (const auto& member : group) order += (member->user_id == Model().user_id() ? "me" : member->user_id) + " ";
    EXPECT_EQ(order, "6 me 4 3 2 1 ");
    EXPECT_EQ(race.FindRank(), 2);
}

TEST_F(PunchRace, OnlyAGainAmongTheFirstIsNews) {
    for (int place = 1; place <= 5; ++place) Join(std::to_string(place), 1000 - place, "");
    const auto isNews = [&](int before, int score) {
        PopupPunch::SEEN.Replace(RACE, {before, 0});
        Join(Model().user_id(), score, "");
        return race.WorldMapKickCondition_RankUpOrEtc();
    };
    EXPECT_FALSE(isNews(9, 1)) << "sixth";
    EXPECT_TRUE(isNews(9, 996)) << "fifth or better";
    EXPECT_FALSE(isNews(0, 996)) << "never looked before";
    EXPECT_FALSE(isNews(1, 996)) << "overtaken";
    EXPECT_TRUE(isNews(9, 996));
    PopupPunch::SEEN.Replace(RACE - 1, {9, 0});
    EXPECT_FALSE(race.WorldMapKickCondition_RankUpOrEtc()) << "that place was one of the last race";
    SetOnline(false);
    EXPECT_FALSE(isNews(9, 996));
}

TEST_F(PunchRace, AResultWaitsForItsHours) {
    EXPECT_TRUE(Clears());
    PointsOnServer();
    ExpectAResultToWaitForItsHours();
}

TEST_F(PunchRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears());
    Arrives();
    SetOnline(false);
    Clears();
    SetOnline(true);
    Frames(60, HOUR);
    const auto popup = Open<PopupPunch>();
    ExpectARewardAfterFailures(popup, "BTN_go", "punch/reward");
    EXPECT_EQ(race.Points(), 200) << "the last evening's points go before the claim";
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(PunchRace, TobbleCelebratesWithTheGlovesWhenTheStageBeganInTheRace) {
    for (const bool isRunningAtStart : {true, false}) {
        Attempt::Begin("");
        Attempt::End();
        Frames(60, HOUR);
        EXPECT_EQ(race.TobbleAtClear() != nullptr, isRunningAtStart);
    }
}

TEST_F(PunchRace, ItsPopupClosesWithoutARace) { ExpectPopupToCloseWithoutARace<PopupPunch>({"BTN_close", "BTN_go"}); }

}  // namespace
