#include "events/shared/LateRewards.h"

#include "data/model/records/UserAttr.h"
#include "events/RaceDays.h"
#include "events/punch/PopupPunch.h"
#include "events/punch/Punch.h"
#include "events/shared/UnseenRewards.h"

namespace {

using EventHelper::Punch;

class LateReward : public RaceDays, public testing::WithParamInterface<std::tuple<Local::Fault::EKind, bool>> {
protected:
    static int CashOnServer() {
        Pull();
        return Model().user_attr->cash;
    }
};

TEST_P(LateReward, IsPaidOnceAndShownOnce) {
    const auto [fault, startsAnew] = GetParam();
    Begin(Punch::It(), 12);
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, HOUR);
    const auto popup = Open<PopupPunch>();
    const int cash = CashOnServer();
    Order("punch/reward", {fault});
    GivingUp([&] {
        EXPECT_TRUE(Press(*popup, "BTN_go"));
        Wait(2);
    });
    EXPECT_FALSE(Cast<PopupSubtitleMissionAllClear>(PopupManager::Instance().topPopup()));
    popup->Close();
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));

    if (startsAnew) {
        Kill();
        ComeBack(Punch::It(), 13);
    }
    Arrives();
    EXPECT_EQ(UnseenRewards::Show().size(), 1u);
    EXPECT_TRUE(UnseenRewards::Show().empty());
    EXPECT_GT(CashOnServer(), cash);
    EXPECT_FALSE(Punch::It().HasUnclaimedResult());
}

INSTANTIATE_TEST_SUITE_P(After, LateReward,
                         testing::Combine(testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY),
                                          testing::Bool()));

}  // namespace
