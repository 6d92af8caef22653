/*
 * Follows a reward from the request that earns it to the popup that shows it, and breaks the way
 * in between by faults or by killing the game. A claim is kept together with a note of what it is
 * for; its answer turns into an unseen reward, and an arrival on the map shows what is unseen and
 * takes it off the list. The first half does this for the final rewards of races, the second for
 * the other ways to win or buy something. In both, the cash on the server has to rise once and the
 * player has to see it once.
 */
#include "server/UnseenRewards.h"

#include "core/platform/QorPaymentSettings.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/WendelReward.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/RowFilter.h"
#include "data/statics/events/Events.h"
#include "data/statics/offers/SeasonOffer.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "data/statics/rewards/RouletteReward.h"
#include "data/statics/shop/Payment.h"
#include "data/statics/world/Mission.h"
#include "engine/values/TypeName.h"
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
#include "events/tube/EveryoneTube.h"
#include "payment/BoughtGoods.h"
#include "payment/Checkout.h"
#include "payment/PaymentManager.h"
#include "server/KeptCalls.h"
#include "share/GIFRecordUI.h"
#include "shop/DailyCoins.h"
#include "shop/OpeningCoins.h"
#include "shop/offers/SeasonOffer.h"
#include "social/inbox/MessageInfo.h"
#include "tools/PretendStore.h"
#include "ui/rewards/RewardShow.h"
#include "world/entry/ArrivalRewards.h"

namespace {

using namespace EventHelper;

// A race whose end is near, and the popup that hands over its reward.
struct FinalReward {
    // Only tells the cases apart in messages.
    const char* name;
    GroupRace& (*it)();
    // Objects that typeid yields live as long as the program, so the reference stays valid after
    // the table is copied.
    const std::type_info& popup;
    const char *button, *claim;
    void (*earn)() = [] {};  // where a clear without a board brings no points
};

std::ostream& operator<<(std::ostream& out, const FinalReward& reward) { return out << reward.name; }

// Counts the coin entries alone: "1:0:30,3:20001:1" gives 30, and a list without coins gives 0.
int CoinsOf(const std::string& items) {
    int coins = 0;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(items))
        if (item.item_type == ItemIdsData::CASH) coins += item.item_count;
    return coins;
}

// The answer comes behind the popup, where the player taps again; with the next call, at the next start, or when even
// the hours for claiming it are over.
enum class EComesBack { NOT_GONE, AT_ONCE, SOON, LATE };

class LateReward : public RaceDays,
                   public testing::WithParamInterface<std::tuple<FinalReward, Local::Fault::EKind, EComesBack>> {
protected:
    // Pulls first, so that the comparison rests on the server's cash and not on what the device
    // has added up.
    static int CashOnServer() {
        Pull();
        return Model().user_attr->cash;
    }
    // The popup's type comes from the test's parameter at run time, so the template version of
    // Open can't be used. The popup is looked up again after the rest, and the result is null if
    // it has closed by then.
    static Ref<QorPopup> Open(const std::type_info& type) {
        PopupManager::Instance().Show(type, nullptr, {});
        EXPECT_TRUE(
            WaitUntil([&] { return PopupManager::Instance().GetOpenedPopup(type) && !SimpleLoading::IsShowing(); }));
        Wait(4);
        return PopupManager::Instance().GetOpenedPopup(type);
    }
};

TEST_P(LateReward, IsPaidOnceAndShownOnce) {
    const auto& [reward, fault, comesBack] = GetParam();
    Begin(reward.it(), 12);
    reward.earn();
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, HOUR);
    InstallBundle(std::string(reward.it().ASSETBUNDLE_KEY()));
    const auto popup = Open(reward.popup);
    // Taken before the claim, so that the rise in cash can later be compared with the coins that
    // were shown.
    const int cash = CashOnServer();
    ASSERT_TRUE(reward.it().HasUnclaimedResult());
    // For STATUS the loop runs twice, so a second tap meets the same 503 and must not lead to a
    // second payment later. The other faults are ordered for one tap.
    for (int tap = 0; tap < (fault == Fault::STATUS ? 2 : 1); ++tap) {  // the server fails each time
        Order(reward.claim, {fault, 503});
        GivingUp([&] {
            EXPECT_TRUE(Press(*popup, reward.button));
            Wait(2);
        });
    }
    // As long as no answer has come, the player must not be shown any goods.
    EXPECT_FALSE(Cast<PopupSubtitleMissionAllClear>(PopupManager::Instance().topPopup()));
    if (comesBack == EComesBack::NOT_GONE) {
        Wait(2);  // the popup counts its seconds
        // A lost call has been answered by now and its reward waits unseen, while a 503 has left
        // nothing to show yet.
        EXPECT_EQ(bool(UnseenRewards::All(1)), fault != Fault::STATUS);
        EXPECT_TRUE(Press(*popup, reward.button));
        // The second tap has to do both: enter the place as claimed, and take the reward off the
        // unseen ones. Were it left there, the next arrival would show it a second time.
        EXPECT_TRUE(WaitUntil([&] { return reward.it().ClaimedRank() != 0 && !UnseenRewards::All(1); }));
        ComeBackTo(popup);
        EXPECT_TRUE(RewardsAtArrival::Show().empty());
        EXPECT_GT(CashOnServer(), cash);
        return;
    }
    popup->Close();
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));

    // AT_ONCE goes on in the same run. The other two start anew at stage 13, as the clear has led
    // on from 12, and LATE lets four days pass in between.
    if (comesBack != EComesBack::AT_ONCE) {
        Kill();
        if (comesBack == EComesBack::LATE) Later(TimeSpan::FromDays(4));
        ComeBack(reward.it(), 13);
    }
    Arrives();
    // An arrival alone is not relied on after a 503: the kept claim is sent again by hand and gets
    // a second to be answered.
    if (fault == Fault::STATUS) KeptCalls::SendAgain({}), Wait(1);
    const auto shown = RewardsAtArrival::Show();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    EXPECT_GT(CashOnServer(), cash);
    // What was shown must be what was paid, so a reward that is merely guessed on the device would
    // be noticed here.
    EXPECT_EQ(CoinsOf(shown[0]), CashOnServer() - cash);
    EXPECT_FALSE(reward.it().HasUnclaimedResult());
}

// Its answer need not name the place.
TEST_F(RaceDays, TheCoffeeRaceShowsWhatItsAnswerLists) {
    Begin(CoffeeCave::It(), 12);
    const Json claim = Json::Object().Set("event", CoffeeCave::EVENT_ID).Set("round", RACE).Set("prize", "1:0:1");
    // The empty list comes first, while no prize lies under this key yet. The 1:0:1 of the note
    // must not appear in either round, since for this race the list decides.
    for (const char* paid : {"", R"({"item_ids": "1:0:300", "reason": "coffeecave_rank"})"}) {
        // The id is fetched beforehand because the answer below has to name the same call that was
        // kept.
        const auto id = Offline().NextKeptId();
        Offline().KeepCall({.id = id, .api = EServerMethod::COFFEE_REWARD, .kind = "events/reward", .note = claim});
        KeptCalls::OnAnswer(id, {true, Json::Parse(std::string(R"({"reward_list": [)") + paid + "]}")});
        EXPECT_EQ(UnseenRewards::Of(Text::Format("event{0}/{1}", CoffeeCave::EVENT_ID, RACE)).items,
                  *paid ? "1:0:300" : "");
    }
}

// The prizes of these places stand in a table of the game. A server that lists what it has paid may know better.
TEST_F(RaceDays, ARaceShowsWhatIsListedOrElseWhatWasDue) {
    Begin(Punch::It(), 12);
    const std::string due = Punch::It().PrizeDue(1);
    // An empty prize would make the last answer look just like the first, and the test would prove
    // nothing.
    EXPECT_NE(due, "");
    const Json claim = Json::Object().Set("event", Punch::EVENT_ID).Set("round", RACE).Set("prize", due);
    // A list that is empty says that nothing was paid, and that is believed. Only an answer
    // without any list falls back on the prize in the note.
    const std::pair<const char*, std::string> answers[] = {
        {R"({"reward_list": []})", ""},
        {R"({"reward_list": [{"item_ids": "1:0:300", "reason": "punch/reward"}]})", "1:0:300"},
        {"{}", due},
    };
    for (const auto& [answer, shown] : answers) {
        const auto id = Offline().NextKeptId();
        Offline().KeepCall({.id = id, .api = EServerMethod::PUNCH_REWARD, .kind = "events/reward", .note = claim});
        KeptCalls::OnAnswer(id, {true, Json::Parse(answer)});
        const auto prize = UnseenRewards::Of(Text::Format("event{0}/{1}", Punch::EVENT_ID, RACE));
        EXPECT_EQ(prize.items, shown) << answer;
        // The three rounds share one key, so each prize has to be marked as seen before the next
        // answer comes.
        prize.receipt();
    }
}

// The hearts explain themselves, and lead to the letters.
TEST_F(RaceDays, AllThatIsOwedComesTogether) {
    SignIn(12);
    UnseenRewards::Add("first", "3:20001:1");
    UnseenRewards::Add("second", "1:0:50");
    UnseenRewards::Add("third", "1:0:20,3:3001:1");
    // The 2 limits the kinds of goods, not the number of debts: the coins of the second and third
    // are added up, 50 + 20 = 70, while the third kind, 3:3001, is left out of this view.
    EXPECT_EQ(UnseenRewards::All(2).items, "3:20001:1,1:0:70");
    const RoutineHandle showing =
        PopupManager::Instance().StartRoutine(ArrivalRewards::Co_ShowUnseen([] { return false; }));
    std::vector<std::string> order;
    EXPECT_TRUE(WaitUntil([&] {
        // The popups have to follow one another and must not pile up.
        EXPECT_LE(PopupManager::Instance().displayedPopupCount(), 1);
        const auto top = PopupManager::Instance().topPopup();
        // Nothing is noted while a popup is still moving. With no popup ready, the wait ends once
        // the routine is over.
        if (!top || !top->IsOpened() || top->IsAnimating()) return !showing;
        const QorPopup& popup = *top;
        // Through the reference typeid gives the class the popup really has, and not QorPopup.
        order.push_back(ShortTypeName(typeid(popup)));
        top->OnAndroidBackbutton();
        return !showing;
    }));
    EXPECT_EQ(Text::Join(order, " "), "PopupSubtitleMissionAllClear PopupSimple PopupHeartBox");
    EXPECT_FALSE(UnseenRewards::All(1));
}

// The ways to win or buy something. Each gives the coins that it brings.
struct Payment {
    const char* name;
    // Earns the reward and returns the coins the player should gain by it. It must not return 0,
    // as the test could not tell paid from unpaid then.
    int (*pay)();
    // Set where the goods also hold endless hearts, whose time may only start once they have been
    // seen.
    bool isTimed = false;
};
std::ostream& operator<<(std::ostream& out, const Payment& payment) { return out << payment.name; }

// Each of these methods takes a signed-in player through one way of getting coins, up to the point
// where the goods are owed but not yet shown. The fixed amounts, such as 70, 30 and 25, match rows
// that EachPayment serves, so the two have to be changed together.
struct Player : Headless {
    static int ClaimFromSheet() {
        Server::Instance().wreward_reward({}, "PERMANENT_8_7", 1, "levelup_reward", false);
        return 70;
    }

    static int TurnWheel() {
        Server::Instance().roulette({}, 7, false);
        return 30;
    }

    static int ClearMission() {
        constexpr const char* WITH_COINS = "HILL_INTRO";
        Server::Instance().mission_clear({}, WITH_COINS, false, false);
        // Read from the mission's own row, so the test keeps up when the table changes.
        return CoinsOf(Statics::Instance().mission.Get(WITH_COINS)->item_ids);
    }

    static int TakeDailyCoins() {
        std::optional<bool> isTaken;
        // The shop's data is requested first, and the coins are taken only in its answer. A
        // refusal counts as not taken, so the wait below runs out and the test fails.
        Server::Instance().cashshop([&](bool) { DailyCoins::Take([&](bool taken) { isTaken = taken; }); }, false);
        EXPECT_TRUE(WaitUntil([&] { return isTaken.value_or(false); }));
        return CoinsOf(DailyCoins::Unseen().items);
    }

    static int BuyCoins() {
        const auto payment = ServerStatics::Payment::GetPaymentById(101);
        QorPaymentSettings::SetMarket(QorPaymentSettings::MARKET::GOOGLE);
        // The market is chosen and the pretend store installed before Init, so that the payment
        // manager starts with them in place.
        PretendStore::Install(PretendStore::EOutcome::BUY);
        PaymentManager::Instance().Init();
        std::optional<bool> isBought;
        Checkout::Buy(*payment, [&](bool bought) { isBought = bought; });
        EXPECT_TRUE(WaitUntil([&] { return isBought.value_or(false); }));
        return CoinsOf(BoughtGoods::Of(*payment));
    }

    // The request by which a feature gets a reward. The kind's owner hears of the answer.
    static int Claim(const char* kind, const Json& note, const Json& calls, const std::string& goods) {
        const KeptCalls ofTheKind(kind, {});
        EXPECT_TRUE(Answers([&](auto answered) { ofTheKind.Send(note, calls, answered); })) << kind;
        // These are the coins that the caller's goods promise. Whether the server has paid as much
        // is for the test to compare.
        return CoinsOf(goods);
    }
    // True only for an answer that came and was a success. When the wait runs out, the && stops
    // before the empty answer is read.
    static bool Answers(const std::function<void(ServerCallback)>& call) {
        std::optional<bool> answer;
        call([&](bool isSuccess) { answer = isSuccess; });
        return WaitUntil([&] { return answer.has_value(); }) && *answer;
    }
    static void Reach(int stage) { Server::Instance().stage_info_set({}, stage, 1, false, false); }

    static int WatchAdvert() {
        // The first advert that pays coins, since the test can't measure one that only gives
        // items.
        const auto row = RowFilter::First(Statics::Instance().advertise_reward,
                                          [](const auto& advert) { return CoinsOf(advert.item_ids) > 0; });
        // With true as the last argument the call is handed back as Json, to go out with the claim
        // as one of its calls.
        return Claim("adverts/view", Json::Object().Set("placement", row->type).Set("goods", row->item_ids),
                     Json::Array().Add(Server::Instance().advertise_reward({}, row->id, true)), row->item_ids);
    }

    static int OpenLetter() {
        Server& server = Server::Instance();
        // The letters have to be fetched before message_set can be searched.
        EXPECT_TRUE(Answers([&](auto answered) { server.message_list(answered, false, 0, false); }));
        const auto letter = RowFilter::First(ServerModel::Instance().message_set, [](ServerDatas::Message& one) {
            return CoinsOf(MessageInfo(one).reward_item_ids) > 0;
        });
        // Copies, because the claim lists the messages anew and the letter in the model need not
        // outlast that.
        const std::string id = letter->id, goods = MessageInfo(*letter).reward_item_ids;
        return Claim("message/accept", Json::Object().Set("letters", id).Set("goods", goods),
                     Json::Array()
                         .Add(server.message_list({}, false, 0, true))
                         .Add(server.message_accept({}, std::vector{id}, {}, true)),
                     goods);
    }

    static int SharePicture() {
        GIFRecordUI::CheckReward();
        return 25;
    }

    static int OpenOffer() {
        const auto offer = Statics::Instance().targeted_offer.Get(1);
        Server& server = Server::Instance();
        // The offer is entered for the player first; opening it and getting its coins is a second
        // request.
        EXPECT_TRUE(Answers([&](auto answered) { server.cashshop_addTargetedOfferInfo(answered, offer->id, false); }));
        EXPECT_TRUE(Answers([&](auto answered) { OpeningCoins::Open(offer, answered); }));
        return offer->open_cash;
    }

    static int TakeGiftOfSeason() {
        using EventHelper::SeasonOffer;
        Reach(20);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        SeasonOffer& offer = SeasonOffer::It();
        // This has to come after EventInstances, whose first use would otherwise undo the
        // preparation.
        offer.PreCheck(false);
        const RoutineHandle arrival = PopupManager::Instance().StartRoutine(
            offer.Co_CheckEvent(SeasonOffer::FlowStatus::EssentialCheck, [] { return true; }));
        // The arrival's check has to be finished before the gift is taken, so that the two don't
        // overlap.
        EXPECT_TRUE(WaitUntil([&] { return !arrival; }));
        const auto step = Statics::Instance().season_offer.Get(1);
        EXPECT_TRUE(Answers([&](auto answered) { offer.TakeGift(*step, answered); }));
        return CoinsOf(step->item_ids);
    }

    static int TakePartOfJukebox() {
        // The note is the bare list of goods here, not an object with fields as for the adverts
        // and letters.
        return Claim("jukebox/gift", "1:0:100",
                     Json::Array().Add(Server::Instance().wpayment_installJukebox({}, 7, 1, true)), "1:0:100");
    }

    static int EndRun() {
        Server& server = Server::Instance();
        // The run's key comes with the start of a game, so both requests must be answered before
        // the key is read and used to end the run.
        EXPECT_TRUE(Answers([&](auto answered) { server.tube(answered, 7, false); }));
        EXPECT_TRUE(Answers([&](auto answered) { server.tube_startgame(answered, 7, "free", false); }));
        const std::string key = ServerModel::Instance().tube_user_info->game_key;
        return Claim("tube/result", {}, Json::Array().Add(server.tube_endgame({}, 7, key, 5, "1:0:15", true)),
                     "1:0:15");
    }

    static int JoinTeam() {
        Server& server = Server::Instance();
        // Stage 20 comes before the request to join, as the player of this test signs in at 12.
        Reach(20);
        EXPECT_TRUE(Answers([&](auto answered) { server.team_joinTeam(answered, 1, "Anna", 0, false); }));
        return Claim("team/reward", {}, Json::Array().Add(server.team_reward({}, true)), "1:0:500");
    }

    static int ReachMilestone() {
        const auto campaign = Statics::Instance().events.Get(1);
        // Takes the player to just the stage that the campaign's own condition names.
        Reach(campaign->GetConditionValueAsInt());
        return Claim(
            "campaigns", Json::Object().Set("key", "campaigns/1").Set("goods", campaign->item_ids),
            Json::Array().Add(Server::Instance().event_update({}, campaign->campaign, campaign->item_ids, {}, true)),
            campaign->item_ids);
    }

    static int FindWendel() {
        Server& server = Server::Instance();
        Statics::Instance().wendel_level_hvn.Set(12, nullptr);
        server.wendel_reward({}, false);
        std::vector<std::string> found;
        int coins = 0;
        // The list is read right after the request without a wait, so the request has to have
        // filled it by the time it returns. An empty list would give 0 coins and fail the test.
        for (const auto& reward : ServerModel::Instance().wendel_reward_list) {
            found.push_back(reward->id);
            coins += CoinsOf(reward->item_ids);
        }
        // One request collects all that was found, with the ids joined by commas, and so the coins
        // are summed up as well.
        server.wendel_receive_reward({}, Text::Join(found, ","), false, false);
        return coins;
    }
};

// How far the player gets with the reward before the game is killed. Only in the first case has it
// not been seen at all.
enum class EKilled { BEFORE_IT_SHOWS, BEFORE_THE_TAP, WHILE_IT_FLIES, AFTERWARDS };

class EachPayment : public RaceDays, public testing::WithParamInterface<std::tuple<Payment, EKilled>> {
protected:
    // When the endless hearts run out, or 0 for a player who has none.
    static double EndlessHearts() {
        const auto item = Model().item_set.Get("20001");
        return item ? item->expiredTime : 0;
    }
    // The counter leaves the coins out until they land there.
    static void LookUntil(EKilled moment, int coins) {
        // The coins the player owns but the counter does not show yet.
        const auto isLeftOut = [=] { return Model().user_attr->cash - RewardShow::ShownCash(); };
        const auto popup = [] { return PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>(); };
        // Where nothing is open yet, the counter must still agree with the cash. The gap may only
        // arise with the show that is started here.
        if (!popup()) {  // some bring their own
            EXPECT_EQ(isLeftOut(), 0);
            PopupManager::Instance().StartRoutine(ArrivalRewards::Co_ShowUnseen([] { return false; }));
        }
        ASSERT_TRUE(WaitUntil([&] { return popup() && popup()->IsOpened() && !popup()->IsAnimating(); }));
        Wait(0.7);
        // The popup is up, so the counter now lags behind by exactly the coins of this payment.
        EXPECT_EQ(isLeftOut(), coins);
        if (moment == EKilled::BEFORE_THE_TAP) return;
        popup()->OnClick();
        // Gives the coins a moment to set off but not to land, and leaves the popup in the middle
        // of that.
        if (moment == EKilled::WHILE_IT_FLIES) return Wait(0.2);
        EXPECT_TRUE(WaitUntil([&] { return !popup(); }));
        EXPECT_EQ(isLeftOut(), 0);
    }
};

TEST_P(EachPayment, IsMadeOnceAndShownOnce) {
    const auto& [payment, moment] = GetParam();
    // The tables are served before SignIn, so that the player starts with them. Each pays a small
    // amount that the matching method of Player expects.
    ServeTable("levelup_reward", R"([{"id": 1, "target_stage": 1, "item_ids": "1:0:70"}])");
    Serve("roulette_reward", R"([{"id": 1, "event_id": 9, "rate": 1, "item_ids": "1:0:30,3:20001:1"}])");
    Serve("daily_item_rewards", R"([{"id": 7, "item_ids": "1:0:25"}])");
    Serve("msg_special_offer", R"([{"id": 1, "season": 7, "free_item_ids": "1:0:100", "payment_id": "521,522/9"}])");
    Serve("season_offer", R"([{"id": 1, "offer_id": 1, "condition_val": 7, "item_ids": "1:0:50",
                               "payment_id_aos": -1, "payment_id_ios": -1}])");
    Serve("tube_reward", R"([{"id": 1, "items": "1:0:15"}])");
    using enum PermanentEventExtension::EEventId;
    ServeRounds({HOT_TIME_ROULETTE, SNS_SHARE, MSG_SPECIAL_OFFER, SEASON_OFFER, EventHelper::EveryoneTube::EVENT_ID},
                2);
    SignIn(12);
    // The row was served for event 9, and is moved here to the round that the wheel is turned in.
    for (const auto& [id, slot] : Statics::Instance().roulette_reward) slot->event_id = RACE;
    // The order matters: the cash is read first, and only then does the payment run.
    const int coins = Model().user_attr->cash, paid = payment.pay();
    EXPECT_GT(paid, 0);
    EXPECT_EQ(EndlessHearts(), 0) << "they begin when they are seen";
    if (moment != EKilled::BEFORE_IT_SHOWS) LookUntil(moment, paid);

    Kill();
    SignIn(12);
    // A popup that was open counts as seen, even if the game is killed before the tap. Only a
    // reward that never got that far is shown at the next start, and then just once.
    EXPECT_EQ(RewardsAtArrival::Show().size(), moment == EKilled::BEFORE_IT_SHOWS ? 1u : 0u);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    // By now each reward has been seen in one of the two runs, so the hearts of a timed one must
    // be running.
    EXPECT_EQ(EndlessHearts() > 0, payment.isTimed);
    Pull();
    // Neither the kill nor the second start may pay again or lose the payment.
    EXPECT_EQ(Model().user_attr->cash, coins + paid);
}

// 15 ways to pay with 4 moments to be killed make 60 tests.
INSTANTIATE_TEST_SUITE_P(
    Killed, EachPayment,
    testing::Combine(testing::Values(Payment{"sheet", Player::ClaimFromSheet},
                                     Payment{"wheel", Player::TurnWheel, true},
                                     Payment{"mission", Player::ClearMission}, Payment{"daily", Player::TakeDailyCoins},
                                     Payment{"purchase", Player::BuyCoins}, Payment{"advert", Player::WatchAdvert},
                                     Payment{"letter", Player::OpenLetter}, Payment{"picture", Player::SharePicture},
                                     Payment{"offer", Player::OpenOffer}, Payment{"season", Player::TakeGiftOfSeason},
                                     Payment{"jukebox", Player::TakePartOfJukebox}, Payment{"tube", Player::EndRun},
                                     Payment{"team", Player::JoinTeam}, Payment{"campaign", Player::ReachMilestone},
                                     Payment{"wendel", Player::FindWendel}),
                     testing::Values(EKilled::BEFORE_IT_SHOWS, EKilled::BEFORE_THE_TAP, EKilled::WHILE_IT_FLIES,
                                     EKilled::AFTERWARDS)));

// Earns points for the coffee race, which a plain clear does not bring. The calls go out as one
// batch and keep their order, so that the bean is there before the coffee is made from it.
struct Barista : Headless {
    static void MakeCoffee() {
        std::optional<bool> isMade;
        Server& server = Server::Instance();
        Json calls = Json::Array().Add(server.coffee({}, 7, true)).Add(server.coffee_addBean({}, 7, 1, true));
        calls.Add(server.coffee_makeCoffee({}, 7, "tuto", false, true));
        calls.Add(server.coffee_addScore({}, 7, 0, true));  // the milk is spilled
        server.batch([&](bool isSuccess) { isMade = isSuccess; }, calls);
        // Waits for any answer, also a refusal; that would show later, when there is no result to
        // claim.
        EXPECT_TRUE(WaitUntil([&] { return isMade.has_value(); }));
    }
};

// Gives each race's It() the same plain signature, so that it fits the function pointer in
// FinalReward.
template <class T> GroupRace& RaceOf() { return T::It(); }

// 4 races, 3 faults and 4 ways to come back make 48 tests. Taco and coffee bring their own way to
// earn points, without which there would be no reward to claim at the end.
INSTANTIATE_TEST_SUITE_P(
    Of, LateReward,
    testing::Combine(testing::Values(FinalReward{"punch", RaceOf<Punch>, typeid(PopupPunch), "BTN_go", "punch/reward"},
                                     FinalReward{"hero", RaceOf<Hero>, typeid(PopupHero), "BTN_go", "hero/reward"},
                                     FinalReward{"taco", RaceOf<TacoRacing>, typeid(PopupTacoRacing), "BTN_getReward",
                                                 "taco/reward", [] { TacoRacing::It().SetProgressData(7, 28, false); }},
                                     FinalReward{"coffee", RaceOf<CoffeeCave>, typeid(PopupCoffeeCave), "BTN_reward",
                                                 "coffee/reward", Barista::MakeCoffee}),
                     testing::Values(Local::Fault::DROP, Local::Fault::LOSE_REPLY, Local::Fault::STATUS),
                     testing::Values(EComesBack::NOT_GONE, EComesBack::AT_ONCE, EComesBack::SOON, EComesBack::LATE)));

}  // namespace
