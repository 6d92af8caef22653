/*
 * Drives real-money purchases through PaymentManager and Checkout against a pretend store and a
 * local server, then compares the coins on the device, the coins on the server and the orders
 * still open in the store. A purchase goes from ticket to sale to acceptance by the server, after
 * which its order leaves the store. The tests break that chain with faults queued by Order, with
 * store outcomes, or by killing the game. A queued fault is used up by a later request to its
 * path, so it must be queued before the step that is to meet it. Open orders outlive both a newly
 * installed store and a restart, and recovery rests on that.
 */
#include <cmath>

#include "data/ItemExtension.h"
#include "data/ItemIdsData.h"
#include "data/PTEnums.h"
#include "data/model/records/Item.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/interface/Label.h"
#include "engine/objects/MessageBroker.h"
#include "locale/ProjectExtensions.h"
#include "payment/Buying.h"
#include "payment/Checkout.h"
#include "payment/LateOrders.h"
#include "shop/panels/PrefabCashShopBonusItem.h"
#include "stage/items/InGameItemManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"

namespace {

class StorePurchase : public Buying {
protected:
    using Result = std::tuple<bool, int, int>;  // success, payment id, error code
    using Check = std::tuple<bool, int>;        // success, orders found
    static constexpr const char* ACCEPT = "payment/cash/accept";

    // Installs no store itself, so the caller decides which one sells. The id goes to the manager
    // as the product and, through its row, as the item id that the store knows.
    static void Begin(int id, PaymentManager::PaymentCallback callback) {
        PaymentManager::Instance().Purchase(callback, PaymentManager::Campaign::normal, id,
                                            Row(id).deployMarketItemId(), false, 0);
    }
    static Result Buy(int id, EOutcome outcome = EOutcome::BUY) {
        PretendStore::Install(outcome);
        return AnswerTo<bool, int, int>([&](auto done) { Begin(id, done); });
    }
    // Success means that at least one order was accepted, not that all were. With three open
    // orders the answer is (false, 3) if each is refused and (true, 3) if two get through; with
    // none open it is (false, 0).
    static Check CheckUnfinished() {
        return AnswerTo<bool, int>([](auto done) { PaymentManager::Instance().CheckUnfinishedPayment(done); });
    }
    // What is open already is handed in first, and refused too.
    void LeaveUnfinished(int id) {
        // Queues one refusal more than there are open orders. With two open it queues three: two
        // for the old orders and one for the new sale, which then stays in the store as well.
        for (int orders = Orders(); orders >= 0; --orders) Order(ACCEPT, {Fault::ERROR, 9101});
        ASSERT_EQ(Buy(id), Result(false, id, -1));
    }
    // The count lives outside the store, because tests install a new store for each purchase and
    // kill the game in between; a member counter would start from zero each time.
    struct CountingStore : PretendStore {
        explicit CountingStore(int& sales) : PretendStore(EOutcome::BUY), sales(sales) {}
        void Buy(const std::string& product, const std::string& payload, std::function<void(Sale)> done) override {
            ++sales;
            PretendStore::Buy(product, payload, std::move(done));
        }
        int& sales;
    };
};

// Each outcome must leave device and server with the same coins and the store without an open
// order. LOSE_ANSWER still succeeds, because the paid order is found in the store afterwards; its
// payment id is then 0 instead of the product's. FORGE is sold by the store but refused by the
// server, so it names the product and brings no coins.
TEST_F(StorePurchase, EachOutcomeOfEachStoreEndsWithTheRightAnswerAndGoods) {
    const struct {
        EOutcome outcome;
        Result result;
        int coins;
    } CASES[] = {
        {EOutcome::BUY, {true, THOUSAND_COINS, -1}, 1000},
        {EOutcome::CANCEL, {false, 0, PretendStore::CANCELLED}, 0},
        {EOutcome::FAIL, {false, 0, PretendStore::FAILED}, 0},
        {EOutcome::LOSE_ANSWER, {true, 0, -1}, 1000},
        {EOutcome::FORGE, {false, THOUSAND_COINS, -1}, 0},
    };
    for (const MARKET market : {MARKET::GOOGLE, MARKET::ONE_STORE, MARKET::GALAXY}) {
        StartOn(market);
        for (const auto& [outcome, result, coins] : CASES) {
            SCOPED_TRACE(Text::Format("{0}, outcome {1}", market, outcome));
            // Read anew for each outcome, since the coins of earlier rounds stay.
            const int before = Coins();
            EXPECT_EQ(Buy(THOUSAND_COINS, outcome), result);
            EXPECT_EQ(Coins(), before + coins);
            EXPECT_EQ(CoinsOnServer(), before + coins);
            EXPECT_EQ(Orders(), 0);
            EXPECT_FALSE(PaymentManager::Buying());
        }
    }
    // Galaxy's receipts go to a path of their own. Three of the five outcomes get as far as a
    // receipt: BUY, LOSE_ANSWER and FORGE.
    EXPECT_EQ(Requests("wpayment/samsung/accept"), 3);
    // As Galaxy does not use this path, the last request on it is still the one from ONE store.
    EXPECT_TRUE(Json::Parse(LastArguments(ACCEPT).Get("purchase_data"))["signedData"].IsObject()) << "ONE store's form";
    // Three markets times the two outcomes that end in a payment, BUY and LOSE_ANSWER.
    EXPECT_EQ(ServerStatics::Payment::GetPaymentCountSince(THOUSAND_COINS, ""), 6);
}

// For money the server gives the goods, for coins the device.
TEST_F(StorePurchase, EndlessTimeLastsAsLongAsTheProductSays) {
    StartOn(MARKET::GOOGLE);
    // Takes the latest end among the records of the item's group, because time may be held by
    // another record than the item's own. Time that has run out counts as 0, not as a negative
    // rest.
    const auto minutesLeft = [](int item) {
        double end = 0;
        for (const auto& one : ItemExtension::GetArray(Model().item_set, ItemIdsData::GetGroupId(item)))
            end = std::max(end, one->expiredTime);
        return std::max(end - Model().serverTime().UnixMilliseconds(), 0.0) / 60'000;
    };
    // Measures what a purchase adds to each timed item and compares it with the text that the shop
    // shows. A gain of 120 minutes must read as TIME_HOURS with 2, one of 90 as TIME_MINUTES with
    // 90. Gives the number of different timed items, so that the caller can tell whether anything
    // was checked.
    const auto expectToGain = [&](const std::string& items, const std::function<void()>& buy) {
        std::map<int, double> before;
        for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(items))
            if (item.IsItemHavingTimeLimit()) before[item.item_subId] = minutesLeft(item.item_subId);
        buy();
        for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(items)) {
            if (!item.IsItemHavingTimeLimit()) continue;
            // Rounded, because the clock may move a little between the two readings.
            const int gained = int(std::lround(minutesLeft(item.item_subId) - before[item.item_subId]));
            const std::string time = gained % 60 == 0 ? ProjectExtensions::Locale("TIME_HOURS", gained / 60)
                                                      : ProjectExtensions::Locale("TIME_MINUTES", gained);
            EXPECT_EQ(PrefabCashShopBonusItem::GetItemHavingTimeLimitString(item.item_subId, item.item_count), time)
                << items;
        }
        return int(before.size());
    };

    int timed = 0;
    for (const auto& [id, package] : Statics::Instance().item_package) {
        timed += expectToGain(package->item_ids, [&] { Offline().GrantAll(1004, package->item_ids); });
        // The device has granted these goods by itself. After the pull its progress must be
        // unchanged, or the server would have counted the same package differently.
        const auto onDevice = Progress();
        Pull();
        EXPECT_EQ(Progress(), onDevice) << id;
        Later(TimeSpan::FromDays(2));  // more than that is never kept
    }
    // Without this the loop would also pass if no package held a timed item.
    EXPECT_GT(timed, 10);

    timed = 0;
    for (const auto& [id, product] : Statics::Instance().payment) {
        const auto package = ServerStatics::ItemPackage::GetItemPackageById(product->item_package_id);
        // Products without a package have no items whose time could be compared.
        if (!package) continue;
        timed += expectToGain(package->item_ids, [&] { EXPECT_EQ(Buy(id), Result(true, id, -1)); });
        Later(TimeSpan::FromDays(2));
    }
    EXPECT_GT(timed, 10);
}

// The second purchase loses the store's answer, so its goods come through the recovery of open
// orders. Bonus coins and the item must arrive on that road too.
TEST_F(StorePurchase, BonusAndItemsComeAlongAndNoProofGetsIntoTheLog) {
    StartOn(MARKET::GOOGLE);
    const int coins = Coins(), hammers = InGameItemManager::OwnedCount(PTEnums::INGAME_AX);
    const Log::Recorder log;
    Buy(MORE_COINS);
    Buy(SNACK_PACK, EOutcome::LOSE_ANSWER);
    EXPECT_EQ(Coins(), coins + 3200 + 1500);
    EXPECT_EQ(InGameItemManager::OwnedCount(PTEnums::INGAME_AX), hammers + 1);

    // These are the arguments of the last receipt, that of SNACK_PACK. Its signature and
    // transaction id are searched for in everything logged since the recorder was made, which is
    // why the recorder comes before both purchases.
    const auto sent = LastArguments(ACCEPT);
    EXPECT_EQ(Json::Parse(sent.Get("optional_data"))["price"].AsText(), "$1.99");
    EXPECT_FALSE(Text::Contains(log.Text(), Json::Parse(sent.Get("purchase_data"))["signature"].View())) << log.Text();
    EXPECT_FALSE(Text::Contains(log.Text(), Json::Parse(sent.Get("purchase_data"))["tid"].View())) << log.Text();
}

TEST_F(StorePurchase, WithoutATicketTheStoreIsNotAsked) {
    StartOn(MARKET::GOOGLE);
    Order("wpayment/cash/ticket", {Fault::ERROR, 9004});
    EXPECT_EQ(Buy(THOUSAND_COINS), Result(false, THOUSAND_COINS, -1));
    // Neither number can be negative, so a sum of 0 proves both: nothing was sold, and no receipt
    // was sent.
    EXPECT_EQ(Orders() + Requests(ACCEPT), 0);
}

// Three orders are refused, then two of them accepted, then the last. An order may leave the store
// only after its acceptance, otherwise a payment would be lost; and the total at the end shows
// that no repeated check granted one twice.
TEST_F(StorePurchase, AnOrderStaysInTheStoreUntilTheServerHasAcceptedIt) {
    StartOn(MARKET::GOOGLE);
    const int before = Coins();
    for (const int id : {THOUSAND_COINS, MORE_COINS, SNACK_PACK}) LeaveUnfinished(id);
    for (int order = 0; order < 3; ++order) Order(ACCEPT, {Fault::ERROR, 9101});
    EXPECT_EQ(CheckUnfinished(), Check(false, 3));
    EXPECT_EQ(Orders(), 3);

    Order(ACCEPT, {Fault::STATUS, 503});  // meets the youngest
    EXPECT_EQ(CheckUnfinished(), Check(true, 3));
    ASSERT_EQ(Orders(), 1);
    // SNACK_PACK was bought last and met the fault, so the check hands in the youngest order
    // first.
    EXPECT_TRUE(Text::Contains(Store::Current().Unfinished()[0].signedData, "snack"));

    EXPECT_EQ(CheckUnfinished(), Check(true, 1));
    EXPECT_EQ(CheckUnfinished(), Check(false, 0));
    EXPECT_EQ(CoinsOnServer(), before + 1000 + 3200 + 1500);
}

// A 9101 refusal during a check leaves the message on screen as it was. The text is read
// beforehand, so that the test needs no knowledge of what the label says at rest.
TEST_F(StorePurchase, ARefusedOrderComesAgainWithoutNaggingThePlayer) {
    StartOn(MARKET::GOOGLE);
    LeaveUnfinished(THOUSAND_COINS);
    IndicatorUI::CreateInstance();
    const auto toast =
        GameObject::FindComponent<IndicatorUI>(true)->gameObject->GetComponentsInChildren<Label>(true).at(0);
    const std::string unsaid = toast->GetText();

    Order(ACCEPT, {Fault::ERROR, 9101});
    EXPECT_EQ(CheckUnfinished(), Check(false, 1));
    EXPECT_EQ(toast->GetText(), unsaid);

    Order(ACCEPT, {Fault::ERROR, 9004});  // other refusals are said
    CheckUnfinished();
    EXPECT_NE(toast->GetText(), unsaid);
}

// The purchase hands in the old order on its way, which brings 3200 coins although the player
// cancels. The answer must still be about the product asked for, or the shop would report a sale
// that did not happen.
TEST_F(StorePurchase, AnotherProductsOrderDoesNotMakeACancelledPurchaseASuccess) {
    StartOn(MARKET::GOOGLE);
    const int before = Coins();
    LeaveUnfinished(MORE_COINS);
    EXPECT_EQ(Buy(THOUSAND_COINS, EOutcome::CANCEL), Result(false, 0, PretendStore::CANCELLED));
    EXPECT_EQ(Coins(), before + 3200);

    Order(ACCEPT, {Fault::ERROR, 9101});
    // Here the sale did happen, but the store's answer is lost and the order found afterwards is
    // refused, so the purchase cannot count as a success yet.
    EXPECT_EQ(Buy(THOUSAND_COINS, EOutcome::LOSE_ANSWER), Result(false, 0, -1002));
}

// Of three open orders, one has a payload without a ticket and one belongs to a product that the
// device no longer knows. Neither may stop the remaining order from being accepted.
TEST_F(StorePurchase, OrdersThatCannotBeSentAreKeptAndHoldNobodyUp) {
    StartOn(MARKET::GOOGLE);
    const int before = Coins();
    LeaveUnfinished(MORE_COINS);
    LeaveUnfinished(SNACK_PACK);
    // Bought past PaymentManager, so that no ticket exists for this order.
    Store::Current().Buy(Row(THOUSAND_COINS).deployMarketItemId(), "no payload", [](auto) {});
    Statics::Instance().payment.Remove(SNACK_PACK);

    EXPECT_EQ(Buy(THOUSAND_COINS, EOutcome::FAIL), Result(false, 0, PretendStore::FAILED));
    EXPECT_EQ(Coins(), before + 3200);
    // SNACK_PACK and the order without a ticket remain. The check below then gets the pack
    // accepted, and only the one without a ticket is left.
    EXPECT_EQ(Orders(), 2);

    EXPECT_EQ(CheckUnfinished(), Check(true, 2)) << "the server still knows the pack by its ticket";
    EXPECT_EQ(Coins(), before + 3200 + 1500);
    EXPECT_EQ(Orders(), 1);
    ExpectLog(ELog::ERROR, "Invalid payment ticket");
}

// If the check cleared whatever the store holds at its end, a sale made in the meantime would be
// lost before its receipt was accepted. It has to clear just the orders that it handed in itself.
TEST_F(StorePurchase, APurchaseDuringACheckIsNotClearedWithTheOthers) {
    StartOn(MARKET::GOOGLE);
    LeaveUnfinished(MORE_COINS);

    // The store sells while the old order is on its way.
    std::optional<int> ordersAfterCheck;
    // Meant for the old order, which the new purchase hands in before it asks for its ticket. It
    // therefore stays open for the check.
    Order(ACCEPT, {Fault::ERROR, 9101});
    Order("wpayment/cash/ticket", {Fault::HOLD});
    Begin(THOUSAND_COINS, {});
    // The first ticket request came from LeaveUnfinished. At the second one the purchase stands
    // still, just before the sale.
    ASSERT_TRUE(WaitUntil([&] { return Requests("wpayment/cash/ticket") == 2; }));
    PaymentManager::Instance().CheckUnfinishedPayment([&](bool, int) { ordersAfterCheck = Orders(); });
    Frames(3);
    ReleaseHeld();
    ASSERT_TRUE(WaitUntil([&] { return ordersAfterCheck.has_value(); }, 2));
    // The old order is gone and the new sale is still there.
    EXPECT_EQ(ordersAfterCheck, 1);
    Drain();
}

// Each round lets the purchase run one frame longer before the kill, until a round ends with the
// purchase complete. That covers the moments before the sale, between sale and receipt, and after
// the receipt. Coins must follow the number of sales: a round killed before its sale adds nothing,
// and any later one adds 1000.
TEST_F(StorePurchase, AfterAKillInAnyFrameWhatWasPaidIsGrantedOnce) {
    StartOn(MARKET::GOOGLE);
    const int before = Coins();
    int sales = 0, leftInStore = 0;
    bool isOver = false;
    for (int frames = 0; !isOver; ++frames) {
        // Ends the test if the purchase never completes.
        ASSERT_LT(frames, 30);
        Store::Install(std::make_unique<CountingStore>(sales));
        Begin(THOUSAND_COINS, [&](bool, int, int) { isOver = true; });
        Frames(frames);
        Kill();

        StartOn(MARKET::GOOGLE);
        leftInStore += Orders();
        AnswerTo<bool>(
            [](auto done) { PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo(done, false); });
        EXPECT_EQ(Coins(), before + 1000 * sales) << "killed after frame " << frames;
        EXPECT_EQ(Orders(), 0);
    }
    // Shows that the kills did hit the time in which an order was open; otherwise the comparisons
    // above would prove little.
    EXPECT_GE(leftInStore, 2) << "before the receipt was sent, and after";
    EXPECT_EQ(CoinsOnServer(), before + 1000 * sales);
}

// Buying the same product again must fetch the order that was already paid, not sell another. Each
// fault is combined with each thing the player may do in between.
TEST_F(StorePurchase, WhoBuysAgainAfterAFailurePaysOnce) {
    enum class EBetween { NOTHING, ANOTHER_PURCHASE, ANOTHER_START };
    for (const Fault& fault : {Fault{Fault::ERROR, 9101}, {Fault::STATUS, 503}, {Fault::LOSE_REPLY}})
        for (const EBetween between : {EBetween::NOTHING, EBetween::ANOTHER_PURCHASE, EBetween::ANOTHER_START}) {
            SCOPED_TRACE(Text::Format("fault {0}, then {1}", int(fault.kind), int(between)));
            StartOn(MARKET::GOOGLE);
            const int before = Coins();
            int sales = 0;
            const auto buy = [&](int id) {
                Store::Install(std::make_unique<CountingStore>(sales));
                return std::get<bool>(AnswerTo<bool, int, int>([&](auto done) { Begin(id, done); }));
            };
            Order(ACCEPT, fault);
            if (fault.kind != Fault::ERROR) Order(ACCEPT, fault);  // after a lost answer it asks again
            EXPECT_FALSE(buy(THOUSAND_COINS));

            const bool isSecond = between == EBetween::ANOTHER_PURCHASE;  // the first one comes with the other
            if (isSecond) EXPECT_TRUE(buy(MORE_COINS));
            if (between == EBetween::ANOTHER_START) Kill(), StartOn(MARKET::GOOGLE);
            EXPECT_TRUE(buy(THOUSAND_COINS));
            // Normally the one sale serves both attempts. With another purchase in between, the
            // old order is settled along with it, so the last attempt is a true new sale: three in
            // all, for 1000 + 3200 + 1000 coins.
            EXPECT_EQ(sales, isSecond ? 3 : 1);
            EXPECT_EQ(Coins(), before + (isSecond ? 2 * 1000 + 3200 : 1000));
            EXPECT_EQ(CoinsOnServer(), Coins());
            EXPECT_EQ(Orders(), 0);
        }
}

// First the player's own order is open and refused: Checkout warns and sells nothing, so one order
// remains. Later an order for the same product lies there under a foreign ticket; it must neither
// block the sale nor be granted to this player.
TEST_F(StorePurchase, WhatIsPaidAndStillOpenIsNotSoldAgainUnlessItIsAnotherPlayers) {
    StartOn(MARKET::GOOGLE);
    const int before = Coins();
    LeaveUnfinished(THOUSAND_COINS);
    Order(ACCEPT, {Fault::ERROR, 9101});
    std::optional<bool> isBought;
    Checkout::Buy(Row(THOUSAND_COINS), [&](bool answer) { isBought = answer; });
    ASSERT_TRUE(WaitUntil([&] { return isBought.has_value(); }, 2));
    EXPECT_EQ(isBought, false);
    EXPECT_TRUE(Text::Contains(Shown(), "Don't pay again")) << Shown();
    Picture("still_open");
    Press("BTN_confirm");
    EXPECT_EQ(Orders(), 1);

    EXPECT_EQ(CheckUnfinished(), Check(true, 1));
    // The payload holds ticket, campaign and item type. Ticket 123 was not given out for a
    // purchase in this test.
    Store::Current().Buy(Row(THOUSAND_COINS).deployMarketItemId(), "123;normal;inapp", [](auto) {});
    EXPECT_EQ(Buy(THOUSAND_COINS), Result(true, THOUSAND_COINS, -1));
    EXPECT_EQ(Coins(), before + 2000);
    EXPECT_EQ(Orders(), 1) << "it waits for its owner";
}

// Orders that arrive along with another purchase are announced after it, by name and the youngest
// first. Subscribers hear of them once the player has confirmed the alert, not before.
TEST_F(StorePurchase, WhatCameLateIsToldByNameAfterThePurchaseUnderWay) {
    StartOn(MARKET::GOOGLE);
    LeaveUnfinished(SNACK_PACK);
    LeaveUnfinished(MORE_COINS);
    std::vector<int> heard;
    MessageBroker::Subscribe<MessageLateOrders>(PopupManager::Instance(), [&](auto& late) { heard = late.payments; });
    bool isOver = false;
    // Takes over the answer itself, so a purchase that fails lets the wait below run out.
    Checkout::Buy(Row(THOUSAND_COINS), [&](bool isBought) { isOver = isBought; });
    ASSERT_TRUE(WaitUntil([&] { return isOver; }, 2));
    EXPECT_TRUE(Text::Contains(Shown(), "Handful of Coins, Snack Pack")) << Shown();
    Picture("came_late");
    EXPECT_TRUE(heard.empty());
    Press("BTN_confirm");
    EXPECT_EQ(heard, (std::vector{MORE_COINS, SNACK_PACK}));
}

// Without a preset outcome the pretend store asks the player through a popup. Cancelling and
// closing end silently, failure and forgery with an alert, and in none of these four cases may
// coins change.
TEST_F(StorePurchase, ThePlayerMeetsThePretendStoreAndIsToldHowItEnded) {
    StartOn(MARKET::GOOGLE, std::nullopt);
    const int before = Coins();
    std::optional<bool> isBought;
    const auto buyWith = [&](const char* button) {
        // Cleared first, or the wait below would end at once with the answer of the purchase
        // before.
        isBought.reset();
        Checkout::Buy(Row(SNACK_PACK), [&](bool answer) { isBought = answer; });
        ASSERT_TRUE(Text::Contains(Shown(), "no real money moves"));
        Picture("pretend_store");
        Press(button);
        EXPECT_TRUE(SimpleLoading::IsShowing()) << "no second tap before the end";
        ASSERT_TRUE(WaitUntil([&] { return isBought.has_value(); }, 2));
    };
    for (const char* button : {"BTN_cancel", "BTN_close"}) {
        buyWith(button);
        EXPECT_EQ(isBought, false) << button;
        Frames(2);
        EXPECT_FALSE(Top()) << "whoever changes their mind knows it";
        EXPECT_FALSE(SimpleLoading::IsShowing());
    }
    for (const char* button : {"BTN_fail", "BTN_forge"}) {
        buyWith(button);
        EXPECT_EQ(isBought, false) << button;
        EXPECT_TRUE(Text::Contains(Shown(), "not completed"));
        Picture("failed");
        Press("BTN_confirm");
    }
    EXPECT_EQ(Coins(), before);

    // Paid, but neither the store nor the server could say so at first.
    Order(ACCEPT, {Fault::ERROR, 9101});
    buyWith("BTN_lose");
    Press("BTN_confirm");
    EXPECT_TRUE(Text::Contains(Shown(), "Your order is here"));
    Press("BTN_confirm");

    buyWith("BTN_buy");
    EXPECT_EQ(isBought, true);
    // One pack from the order that was lost at first and one from the plain purchase, each with
    // 1500 coins.
    EXPECT_EQ(Coins(), before + 2 * 1500);
    EXPECT_FALSE(SimpleLoading::IsShowing());

    UseTexts("ko");
    Checkout::Buy(Row(SNACK_PACK), {});
    Shown();
    Picture("pretend_store_ko");
    Press("BTN_buy");
    Drain();
}

}  // namespace
