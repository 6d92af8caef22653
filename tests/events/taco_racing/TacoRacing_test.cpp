#include "events/taco_racing/TacoRacing.h"

#include <gmock/gmock.h>

#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "events/RaceDays.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/PrefabTacoRacingCell.h"
#include "events/taco_racing/TacoRacingTableView.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/records/InGameDataManager.h"
#include "world/hud/banners/UIBannerBase.h"

namespace {

using EventHelper::TacoRacing;

class TacoRace : public RaceDays {
protected:
    TacoRace() { Begin(race, 12); }

    // A stage in which so many tacos were made.
    bool Clears(int tacos) {
        auto& stage = InGameDataManager::it();
        stage.AddCreatedSpecialBlockType(EBlockType::SPECIAL_MATCH_4_H, tacos - stage.GetCreatedTacoCount(true));
        return RaceDays::Clears();
    }

    TacoRacing& race = TacoRacing::It();
};

TEST_F(TacoRace, TacosWaitUntilTheServerHasThem) {
    SetOnline(false);
    Clears(5);
    Clears(7);
    EXPECT_EQ(race.GetProgressData(RACE), 12);
    SetOnline(true);
    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_EQ(race.GetProgressData(RACE), 12);
    EXPECT_TRUE(Clears(3));
    EXPECT_EQ(race.GetProgressData(RACE), 0);
    EXPECT_EQ(PointsOnServer(), 15);
    Arrives();
    EXPECT_EQ(PointsOnServer(), 15);
    EXPECT_TRUE(Clears(130));
    EXPECT_EQ(PointsOnServer(), 115);
}

TEST_F(TacoRace, EachRaceIsIntroducedOnce) {
    using FlowStatus = TacoRacing::FlowStatus;
    InstallBundle("racing");
    Arrives();
    ASSERT_TRUE(race.WorldMapKickCondition_Intro());
    Finish(race.Co_CheckEvent(FlowStatus::Intro, [] { return true; }));
    ASSERT_TRUE(race.WorldMapKickCondition_Intro()) << "the map was busy";
    const RoutineHandle flow =
        PopupManager::Instance().StartRoutine(race.Co_CheckEvent(FlowStatus::Intro, [] { return false; }));
    ASSERT_TRUE(Opens<PopupTacoRacing>());
    EXPECT_FALSE(race.WorldMapKickCondition_Intro());

    Wait(1);
    Picture("taco_last_place");
    EXPECT_EQ(race.FindRank(), int(race.GetSortedUsers().size()));
    const auto mine = GameObject::FindComponent<TacoRacingTableView>()->MyRow();
    ASSERT_TRUE(mine);
    const auto window = mine->transform->Parent()->Parent()->gameObject->GetComponent<RectTransform>();
    EXPECT_GE(mine->rectTransfrom().WorldRect().y, window->WorldRect().y) << "the last row is cut off";
    EXPECT_TRUE(WaitUntil([&] {
        if (const auto popup = PopupManager::Instance().GetPopup<PopupTacoRacing>()) popup->OnAndroidBackbutton();
        return !flow;
    }));
}

TEST_F(TacoRace, WhoeverHasOpenedItNeedsNoIntroduction) {
    InstallBundle("racing");
    Arrives();
    ASSERT_TRUE(race.WorldMapKickCondition_Intro());
    const auto popup = Open<PopupTacoRacing>();
    EXPECT_FALSE(race.WorldMapKickCondition_Intro());
    EXPECT_TRUE(Press(*popup, "BTN_close"));
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));

    const auto next = ELOCAL_DATA_KEY::TACO_RACING_SEASON.In(RACE + 1);
    Frames(48, HOUR);
    next.Set(true);
    Open<PopupTacoRacing>();
    EXPECT_TRUE(next.Get()) << "the last one's result would have it introduced again";
}

TEST_F(TacoRace, EachPlayerOfThisDeviceIsIntroduced) {
    Arrives();
    ELOCAL_DATA_KEY::TACO_RACING_SEASON.In(RACE).Set(true);
    EXPECT_FALSE(race.WorldMapKickCondition_Intro());
    LocalDataManager::Instance().Init("another");
    EXPECT_TRUE(race.WorldMapKickCondition_Intro());
}

TEST_F(TacoRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears(9));
    Arrives();
    Frames(60, HOUR);
    const auto popup = Open<PopupTacoRacing>();
    EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
    ExpectARewardAfterFailures(popup, "BTN_getReward", "taco/reward");
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(TacoRace, ItsBannerRestsBeforeItRocksAgain) {
    const auto banner = UIBannerBase::GetUIBanner(ServerStatics::EWorldBannerId::BANNER_ID_TACO_RACING);
    banner->StartBanner();
    const auto figure = banner->gameObject->GetComponentInChildren<Skeleton>();
    int rocks = 0;
    std::string before;
    for (int idle = 0; idle < 300; ++idle, before = figure->AnimationName()) {
        Frames(1, 3.1);
        if (figure->AnimationName() != "idle2") continue;
        ++rocks;
        EXPECT_EQ(before, "idle1");
    }
    EXPECT_GT(rocks, 0);
}

// Neither those who sat it out, nor those who have had their reward.
TEST_F(TacoRace, WhenItIsOverItInvitesNobody) {
    UseTexts("en");
    const auto says = [this](const char* picture) {
        const auto popup = Open<PopupTacoRacing>();
        Picture(picture);
        const auto text = popup->transform->Find("Background/TXT_detail")->GetComponent<Label>()->GetText();
        EXPECT_TRUE(Press(*popup, "BTN_close"));
        EXPECT_TRUE(WaitUntil([&] { return !popup; }));
        return text;
    };
    Arrives();
    EXPECT_EQ(says("taco_running"), "Collect tacos in every stage!");
    Frames(48, HOUR);
    EXPECT_EQ(says("taco_missed"), "See you next time!");
    Model().user_race_info->waffle_cnt = 9;
    EXPECT_THAT(says("taco_won"), testing::MatchesRegex("Place [0-9]+: .+"));
    Model().user_race_info->rank = 3;
    EXPECT_THAT(says("taco_claimed"), testing::HasSubstr("You came in at number "));
}

TEST_F(TacoRace, ItsPopupClosesWithoutAPlaceAndWithoutARace) {
    Arrives();
    Model().group_race_info_set.Remove(Model().user_id());
    const auto popup = Open<PopupTacoRacing>();
    EXPECT_TRUE(Press(*popup, "BTN_close"));
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
    ExpectPopupToCloseWithoutARace<PopupTacoRacing>({"BTN_close"});
}

}  // namespace
