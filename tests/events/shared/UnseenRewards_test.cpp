#include "server/UnseenRewards.h"
#include "data/statics/rewards/RouletteReward.h"

#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "events/RaceDays.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/hero/PopupHero.h"
#include "events/punch/PopupPunch.h"
#include "events/punch/Punch.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/TacoRacing.h"
#include "server/KeptCalls.h"
#include "world/entry/ArrivalRewards.h"

namespace {

using namespace EventHelper;

// A race whose end is near, and the popup that hands over its reward.
struct FinalReward {
    const char* name;
    GroupRace& (*it)();
    const std::type_info& popup;
    const char *button, *claim;
    void (*earn)() = [] {};  // where a clear without a board brings no points
};

std::ostream& operator<<(std::ostream& out, const FinalReward& reward) { return out << reward.name; }

class LateReward : public RaceDays,
                   public testing::WithParamInterface<std::tuple<FinalReward, Local::Fault::EKind, bool>> {
protected:
    static int CashOnServer() {
        Pull();
        return Model().user_attr->cash;
    }
    static Ref<QorPopup> Open(const std::type_info& type) {
        PopupManager::Instance().Show(type, nullptr, {});
        EXPECT_TRUE(
            WaitUntil([&] { return PopupManager::Instance().GetOpenedPopup(type) && !SimpleLoading::IsShowing(); }));
        Wait(4);
        return PopupManager::Instance().GetOpenedPopup(type);
    }
};

TEST_P(LateReward, IsPaidOnceAndShownOnce) {
    const auto& [reward, fault, startsAnew] = GetParam();
    Begin(reward.it(), 12);
    reward.earn();
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, HOUR);
    InstallBundle(std::string(reward.it().ASSETBUNDLE_KEY()));
    const auto popup = Open(reward.popup);
    const int cash = CashOnServer();
    ASSERT_TRUE(reward.it().HasUnclaimedResult());
    Order(reward.claim, {fault});
    GivingUp([&] {
        EXPECT_TRUE(Press(*popup, reward.button));
        Wait(2);
    });
    EXPECT_FALSE(Cast<PopupSubtitleMissionAllClear>(PopupManager::Instance().topPopup()));
    popup->Close();
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));

    if (startsAnew) {
        Kill();
        ComeBack(reward.it(), 13);
    }
    Arrives();
    EXPECT_EQ(RewardsAtArrival::Show().size(), 1u);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    EXPECT_GT(CashOnServer(), cash);
    EXPECT_FALSE(reward.it().HasUnclaimedResult());
}

// Its answer need not name the place.
TEST_F(RaceDays, TheCoffeeRaceShowsWhatItsAnswerLists) {
    Begin(CoffeeCave::It(), 12);
    const Json claim = Json::Object().Set("event", CoffeeCave::EVENT_ID).Set("round", RACE).Set("prize", "1:0:1");
    for (const char* paid : {"", R"({"item_ids": "1:0:300", "reason": "coffeecave_rank"})"}) {
        const auto id = Offline().NextKeptId();
        Offline().KeepCall({.id = id, .api = EServerMethod::COFFEE_REWARD, .kind = "events/reward", .note = claim});
        Model().ParseServerResponse(std::string(R"({"data": {"reward_list": [)") + paid + "]}}");
        KeptCalls::OnAnswer(id, true);
        EXPECT_EQ(UnseenRewards::Of(Text::Format("event{0}/{1}", CoffeeCave::EVENT_ID, RACE)).items,
                  *paid ? "1:0:300" : "");
    }
}

// What the device pays by itself.
struct Payment {
    const char* name;
    void (*pay)();
    int coins;
    bool isTimed = false;
};
std::ostream& operator<<(std::ostream& out, const Payment& payment) { return out << payment.name; }

enum class EKilled { BEFORE_IT_SHOWS, BEFORE_THE_TAP, WHILE_IT_FLIES, AFTERWARDS };

class PaidByTheDevice : public RaceDays, public testing::WithParamInterface<std::tuple<Payment, EKilled>> {
protected:
    static double EndlessHearts() {
        const auto item = Model().item_set.Get("20001");
        return item ? item->expiredTime : 0;
    }
    static void LookUntil(EKilled moment) {
        PopupManager::Instance().StartRoutine(ArrivalRewards::Co_ShowUnseen([] { return false; }));
        const auto popup = [] { return PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>(); };
        ASSERT_TRUE(WaitUntil([&] { return popup() && popup()->IsOpened() && !popup()->IsAnimating(); }));
        Wait(0.7);
        if (moment == EKilled::BEFORE_THE_TAP) return;
        popup()->OnClick();
        if (moment == EKilled::WHILE_IT_FLIES) return Wait(0.2);
        EXPECT_TRUE(WaitUntil([&] { return !popup(); }));
    }
};

TEST_P(PaidByTheDevice, IsPaidOnceAndShownOnce) {
    const auto& [payment, moment] = GetParam();
    ServeTable("levelup_reward", R"([{"id": 1, "target_stage": 1, "item_ids": "1:0:70"}])");
    Serve("roulette_reward", R"([{"id": 1, "event_id": 9, "rate": 1, "item_ids": "1:0:30,3:20001:1"}])");
    ServeRounds({PermanentEventExtension::HOT_TIME_ROULETTE}, 2);
    SignIn(12);
    for (const auto& [id, slot] : Statics::Instance().roulette_reward) slot->event_id = RACE;
    const int coins = Model().user_attr->cash;
    payment.pay();
    EXPECT_EQ(EndlessHearts(), 0) << "they begin when they are seen";
    if (moment != EKilled::BEFORE_IT_SHOWS) LookUntil(moment);

    Kill();
    SignIn(12);
    EXPECT_EQ(RewardsAtArrival::Show().size(), moment == EKilled::BEFORE_IT_SHOWS ? 1u : 0u);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    EXPECT_EQ(EndlessHearts() > 0, payment.isTimed);
    Pull();
    EXPECT_EQ(Model().user_attr->cash, coins + payment.coins);
}

INSTANTIATE_TEST_SUITE_P(
    Killed, PaidByTheDevice,
    testing::Combine(testing::Values(Payment{"sheet",
                                             [] {
                                                 Server::Instance().wreward_reward({}, "PERMANENT_8_7", 1,
                                                                                   "levelup_reward", false);
                                             },
                                             70},
                                     Payment{"wheel", [] { Server::Instance().roulette({}, 7, false); }, 30, true}),
                     testing::Values(EKilled::BEFORE_IT_SHOWS, EKilled::BEFORE_THE_TAP, EKilled::WHILE_IT_FLIES,
                                     EKilled::AFTERWARDS)));

struct Barista : Headless {
    static void MakeCoffee() {
        std::optional<bool> isMade;
        Server& server = Server::Instance();
        Json calls = Json::Array().Add(server.coffee({}, 7, true)).Add(server.coffee_addBean({}, 7, 1, true));
        calls.Add(server.coffee_makeCoffee({}, 7, "tuto", false, true));
        calls.Add(server.coffee_addScore({}, 7, 0, true));  // the milk is spilled
        server.batch([&](bool isSuccess) { isMade = isSuccess; }, calls);
        EXPECT_TRUE(WaitUntil([&] { return isMade.has_value(); }));
    }
};

template <class T> GroupRace& RaceOf() { return T::It(); }

INSTANTIATE_TEST_SUITE_P(
    Of, LateReward,
    testing::Combine(testing::Values(FinalReward{"punch", RaceOf<Punch>, typeid(PopupPunch), "BTN_go", "punch/reward"},
                                     FinalReward{"hero", RaceOf<Hero>, typeid(PopupHero), "BTN_go", "hero/reward"},
                                     FinalReward{"taco", RaceOf<TacoRacing>, typeid(PopupTacoRacing), "BTN_getReward",
                                                 "taco/reward", [] { TacoRacing::It().SetProgressData(7, 28, false); }},
                                     FinalReward{"coffee", RaceOf<CoffeeCave>, typeid(PopupCoffeeCave), "BTN_reward",
                                                 "coffee/reward", Barista::MakeCoffee}),
                     testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY), testing::Bool()));

}  // namespace
