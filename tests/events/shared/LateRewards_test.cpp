/*
 * Loses the claim for a race's reward, or the answer to it, and checks that the goods are still
 * paid once and shown once, whether the game runs on or starts anew. The outcome reaches the
 * player at the next arrival, where UnseenRewards holds what is yet to be seen. A second test
 * hands such an answer in directly.
 */
#include "events/shared/LateRewards.h"

#include "data/model/records/UserAttr.h"
#include "events/RaceDays.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/punch/PopupPunch.h"
#include "events/punch/Punch.h"
#include "events/shared/UnseenRewards.h"
#include "server/KeptCalls.h"

namespace {

using EventHelper::Punch;

class LateReward : public RaceDays, public testing::WithParamInterface<std::tuple<Local::Fault::EKind, bool>> {
protected:
    // Pulls first, so that the cash that is compared comes from the server.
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
    // Without an answer there is nothing to celebrate yet.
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

// Its answer need not name the place.
TEST_F(RaceDays, TheCoffeeRaceShowsWhatItsAnswerLists) {
    using EventHelper::CoffeeCave;
    Begin(CoffeeCave::It(), 12);
    const Json claim = Json::Object().Set("event", CoffeeCave::EVENT_ID).Set("round", RACE).Set("prize", "1:0:1");
    // The note names 1:0:1 as the prize, but the list in the answer decides: an empty one gives
    // nothing, a listed prize gives its 300 coins. The 1:0:1 must not turn up in either case.
    for (const char* paid : {"", R"({"item_ids": "1:0:300", "reason": "coffeecave_rank"})"}) {
        const auto id =
            Offline().KeepCall({.api = EServerMethod::COFFEE_REWARD, .kind = "events/reward", .note = claim});
        Model().ParseServerResponse(std::string(R"({"data": {"reward_list": [)") + paid + "]}}");
        KeptCalls::OnAnswer(id, true);
        EXPECT_EQ(LateRewards::Take(Text::Format("event{0}/{1}", CoffeeCave::EVENT_ID, RACE)), *paid ? "1:0:300" : "");
    }
}

INSTANTIATE_TEST_SUITE_P(After, LateReward,
                         testing::Combine(testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY),
                                          testing::Bool()));

}  // namespace
