/*
 * Buys through MycardManager with the pretend store and checks that what was paid is granted once,
 * whatever goes wrong on the way. A purchase gets a ticket and an auth code, the store takes the
 * payment, and the server accepts it or is asked to recover it. Codes of unsettled purchases
 * outlast a restart and can be recovered after 20 minutes. The tests choose the store's outcome,
 * put faults on server calls or kill the game, then compare coins.
 */
#include "payment/Buying.h"
#include "payment/Checkout.h"
#include "payment/mycard/QorMycardManager.h"

namespace {

class CardPurchase : public Buying {
protected:
    using enum MycardManager::EPurchaseResult;
    static constexpr const char *ACCEPT = "wpayment/mycard/accept", *RECOVER = "wpayment/mycard/recover";

    CardPurchase() { StartOn(MARKET::MYCARD); }

    static MycardManager& Cards() { return MycardManager::Instance(); }
    // Installs the outcome anew for each purchase, as StartOn leaves its default there. The server
    // expects the price of 30 for this row.
    static MycardManager::EPurchaseResult Buy(EOutcome outcome, float price = 30) {
        PretendStore::Install(outcome);
        const auto [result, id] = AnswerTo<MycardManager::EPurchaseResult, int>(
            [&](auto done) { Cards().Purchase(done, THOUSAND_COINS, "Coins", price); });
        EXPECT_EQ(id, THOUSAND_COINS);
        return result;
    }
    // As the title does it, once the codes are old enough. Gives their number.
    static int Recover() {
        Later(TimeSpan::FromMinutes(20));
        const int codes = int(Cards().AuthCodeArr().size());
        if (codes > 0) AnswerTo<bool>([](auto done) { Cards().Recover(done); });
        return codes;
    }
};

TEST_F(CardPurchase, WhatWasPaidArrivesAtOnceOrWithTheRecovery) {
    // The result is what the purchase answers; codesLeft is what Recover finds 20 minutes later,
    // and coins is what the server has granted by then. A fault hits one call only: if RECOVER
    // fails after LOSE_ANSWER, the purchase fails, but the later recovery still brings the 1000.
    const struct {
        EOutcome outcome;
        const char* path;
        Fault fault;
        MycardManager::EPurchaseResult result;
        int codesLeft, coins;
    } CASES[] = {
        {EOutcome::BUY, nullptr, {}, SUCCESS, 0, 1000},
        {EOutcome::CANCEL, nullptr, {}, CANCELLED, 1, 0},
        {EOutcome::FAIL, nullptr, {}, MYCARD_SDK_FAIL, 1, 0},
        {EOutcome::LOSE_ANSWER, nullptr, {}, SUCCESS, 1, 1000},
        {EOutcome::LOSE_ANSWER, RECOVER, {Fault::ERROR, 9004}, MYCARD_SDK_FAIL, 1, 1000},
        {EOutcome::FORGE, nullptr, {}, ACCEPT_FAIL, 1, 0},
        {EOutcome::BUY, "wpayment/cash/ticket", {Fault::ERROR, 9004}, NO_TICKET, 0, 0},
        {EOutcome::BUY, "wpayment/mycard/auth", {Fault::ERROR, 9101}, AUTH_FAIL, 0, 0},
        {EOutcome::BUY, ACCEPT, {Fault::STATUS, 503}, SUCCESS, 1, 1000},
        {EOutcome::BUY, ACCEPT, {Fault::ERROR, 9004}, SUCCESS, 1, 1000},
        {EOutcome::BUY, ACCEPT, {Fault::GARBAGE}, SUCCESS, 1, 1000},
        {EOutcome::BUY, ACCEPT, {Fault::LOSE_REPLY}, SUCCESS, 1, 1000},
        {EOutcome::BUY, ACCEPT, {Fault::ERROR, 9101}, SUCCESS, 1, 1000},  // paid is paid, whatever was wrong there
    };
    for (const auto& row : CASES) {
        SCOPED_TRACE(&row - CASES);
        const int before = Coins();
        if (row.path) Order(row.path, row.fault);
        EXPECT_EQ(Buy(row.outcome), row.result);
        // Reads the game's own count before anything is pulled, so a success has to show its coins
        // at once.
        EXPECT_EQ(Coins(), before + (row.result == SUCCESS ? 1000 : 0));
        EXPECT_EQ(Recover(), row.codesLeft);
        EXPECT_EQ(CoinsOnServer(), before + row.coins);
    }
    EXPECT_EQ(Buy(EOutcome::BUY, 4.5f), AUTH_FAIL) << "not its price";
    EXPECT_EQ(Json::Parse(LastArguments("wpayment/mycard/auth").Get("authdata"))["Amount"].AsText(), "4.5");
}

TEST_F(CardPurchase, WhoBuysAgainAfterAFailurePaysOnce) {
    const auto payments = [this] { return Requests("wpayment/mycard/inform"); };
    for (const Fault& fault : {Fault{Fault::STATUS, 503}, {Fault::LOSE_REPLY}})
        for (const bool startsAnew : {false, true}) {
            SCOPED_TRACE(Text::Format("fault {0}, another start {1}", int(fault.kind), startsAnew));
            const int before = Coins(), paid = payments();
            // Both have to fail, because a recovery within the same purchase makes up for a failed
            // accept.
            for (const char* path : {ACCEPT, RECOVER}) Order(path, fault);
            EXPECT_EQ(Buy(EOutcome::BUY), ACCEPT_FAIL);
            if (startsAnew) Kill(), StartOn(MARKET::MYCARD);
            Order(RECOVER, fault);
            // A new purchase first asks about the open trade. While that fails no ticket is taken;
            // once it works, the purchase succeeds with the first payment, without a second one.
            EXPECT_EQ(Buy(EOutcome::BUY), NO_TICKET) << "it may be paid already";
            EXPECT_EQ(Buy(EOutcome::BUY), SUCCESS);
            EXPECT_EQ(payments(), paid + 1);
            EXPECT_EQ(CoinsOnServer(), before + 1000);
            Recover();
        }
}

TEST_F(CardPurchase, ARefusedReceiptIsAskedAboutUntilTheServerHasSettledIt) {
    const int before = Coins();
    Order(ACCEPT, {Fault::ERROR, 9004});
    // With the recovery dropped too, the trade stays open and has to outlast the restart.
    Order(RECOVER, {Fault::DROP});
    EXPECT_EQ(Buy(EOutcome::BUY), ACCEPT_FAIL);
    Kill();
    StartOn(MARKET::MYCARD);
    EXPECT_TRUE(Cards().HasOpenTrades());
    EXPECT_EQ(Recover(), 1);
    EXPECT_EQ(CoinsOnServer(), before + 1000);
    EXPECT_FALSE(Cards().HasOpenTrades());
}

TEST_F(CardPurchase, AfterAKillInAnyFrameWhatWasPaidIsGrantedOnce) {
    const int before = Coins();
    int recoveries = 0;
    bool isOver = false;
    // Each round runs one frame longer before the kill, until the purchase finishes within its
    // frames.
    for (int frames = 0; !isOver; ++frames) {
        ASSERT_LT(frames, 30);
        Cards().Purchase([&](auto, int) { isOver = true; }, THOUSAND_COINS, "Coins", 30);
        Frames(frames);
        Kill();
        StartOn(MARKET::MYCARD);
        recoveries += Recover();
        // Coins and requests both add up over the rounds: three payments so far mean before +
        // 3000.
        EXPECT_EQ(Coins(), before + 1000 * Requests("wpayment/mycard/inform")) << "killed after frame " << frames;
    }
    // Some kills must have left a code behind, or the loop would say nothing about the recovery.
    EXPECT_GE(recoveries, 2);
}

TEST_F(CardPurchase, CodesRipenForTwentyMinutesAndStaySecret) {
    const Log::Recorder log;
    Buy(EOutcome::BUY);
    EXPECT_FALSE(Text::Contains(log.Text(), LastArguments(ACCEPT).Get("code"))) << log.Text();

    Cards().AddAuthCode("young");
    Later(TimeSpan::FromSeconds(20 * 60 - 1));
    EXPECT_TRUE(Cards().AuthCodeArr().empty());
    Later(TimeSpan::FromSeconds(1));
    EXPECT_EQ(Cards().AuthCodeArr().size(), 1u);

    // The user id becomes part of a file name, so with a slash or a dot in it no file is written
    // and an error is logged.
    for (const std::string id : {"1/2", "1.2"}) {
        Cards().Init(true, id);
        Cards().AddAuthCode("lost");
        EXPECT_FALSE(Files::Exists(Files::SaveFolder() + "/TALLY_SEAM_OX" + id));
    }
    EXPECT_TRUE(log.Has(ELog::ERROR, "user id"));
}

TEST_F(CardPurchase, ASecondPaymentWaitsForTheScreen) {
    // Without an outcome the store waits for BTN_buy, which keeps the first purchase open. The
    // second is refused meanwhile, so its result comes first.
    PretendStore::Install();
    std::vector<MycardManager::EPurchaseResult> results;
    for (int i = 0; i < 2; ++i)
        Cards().Purchase([&](auto result, int) { results.push_back(result); }, THOUSAND_COINS, "Coins", 30);
    Press("BTN_buy");
    WaitUntil([&] { return results.size() == 2; }, 2);
    EXPECT_EQ(results, (std::vector{PLUGIN_PROCESSING, SUCCESS}));
}

TEST_F(CardPurchase, ThePriceIsThatOfThePlayersCountryAndWithoutOneNothingIsBought) {
    QorVXP::SetVX_COUNTRY_ISO("hk");
    const Checkout::Price price = Checkout::PriceOf(Row(SNACK_PACK));
    EXPECT_EQ(price.currency + price.number, "HK$16");
    EXPECT_TRUE(std::get<0>(AnswerTo<bool>([](auto done) { Checkout::Buy(Row(SNACK_PACK), done); })));

    Statics::Instance().market_price.Clear();
    EXPECT_EQ(Checkout::PriceOf(Row(SNACK_PACK)).number, "");
    EXPECT_FALSE(std::get<0>(AnswerTo<bool>([](auto done) { Checkout::Buy(Row(SNACK_PACK), done); })));
    // Only the purchase with a price took a ticket; the other stopped before that request.
    EXPECT_EQ(Requests("wpayment/cash/ticket"), 1);
    ExpectLog(ELog::ERROR, "no price");

    // StartOn doesn't initialise PaymentManager on this market, and it must answer all the same.
    // The extra parentheses keep the macro from splitting at the comma between the template
    // arguments.
    EXPECT_EQ((AnswerTo<bool, int>([](auto done) { PaymentManager::Instance().CheckUnfinishedPayment(done); })),
              std::tuple(false, 0))
        << "shops ask also where there is no store";
}

TEST_F(CardPurchase, PricesAreGroupedAndHaveTwoDecimalsOrNone) {
    ServeTable("market_price", R"([{"market_item_id": "gb_coins_1", "price_set": "{\"TWD\": 149.5}"},
                                   {"market_item_id": "gb_coins_2", "price_set": "{\"TWD\": 1500}"}])");
    StartOn(MARKET::MYCARD);
    EXPECT_EQ(Checkout::PriceOf(Row(THOUSAND_COINS)).number, "149.50");
    EXPECT_EQ(Checkout::PriceOf(Row(MORE_COINS)).number, "1,500");
    EXPECT_TRUE(std::get<0>(AnswerTo<bool>([](auto done) { Checkout::Buy(Row(THOUSAND_COINS), done); })));
}

TEST(CardResults, OnlyASuccessThatSaysPaidIsPaid) {
    // Both fields have to fit: returnCode 1 or SUCCESS, and payResult 3 as text or number. MBP001
    // with payResult 3 isn't paid, nor is a success without payResult.
    const std::pair<const char*, bool> CASES[] = {
        {R"({"returnCode": "1", "payResult": "3"})", true},
        {R"({"returnCode": "SUCCESS", "payResult": 3})", true},
        {R"({"returnCode": "MBP001", "payResult": "3"})", false},
        {R"({"returnCode": "2", "payResult": "3"})", false},
        {R"({"returnCode": "1"})", false},
        {"not JSON", false},
    };
    for (const auto& [text, isPaid] : CASES) EXPECT_EQ(SDKCodeResult(text).IsPaid(), isPaid) << text;
    EXPECT_EQ(SDKCodeResult(R"({"returnCode": "MBP002"})").ReturnCode, SDKCodeResult::EReturnCode::MBP002);
}

}  // namespace
