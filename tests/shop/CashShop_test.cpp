#include <gmock/gmock.h>

#include "data/model/UserFlagExtension.h"
#include "data/model/records/Item.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/TableReader.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Random.h"
#include "payment/Checkout.h"
#include "payment/LateOrders.h"
#include "server/ServerReach.h"
#include "server/UnseenRewards.h"
#include "shop/CashInfo.h"
#include "shop/CashShopScrollView.h"
#include "shop/PopupHeartShop.h"
#include "shop/Shopping.h"
#include "shop/TargetedOfferManager.h"
#include "shop/panels/PrefabCashShopLargePanel.h"
#include "shop/panels/PrefabCashShopSmallPanel.h"
#include "storage/ELOCAL_DATA_KEY.h"

namespace {

using ServerStatics::Payment;
using testing::ElementsAre;

class CashShop : public Shopping {
protected:
    void Begin(int nextStage, PretendStore::EOutcome outcome = PretendStore::EOutcome::BUY) {
        StartShopping(outcome);
        Calls().stage_info_set({}, nextStage, 1, false, false);
    }
    void Visit(Parameters param = nullptr) {
        PopupCashShopV2::OpenPopup(
            true, {}, [this](const Parameters&) { ++closings; }, param);
    }
    void Open() {
        Visit();
        ASSERT_TRUE(Opens("PopupCashShopV2")) << Sight::Describe();
    }
    static void TapOn(const char* buttons) {
        ASSERT_TRUE(WaitUntil([&] { return bool(Sight::Find(Sight::Buttons(), buttons)); }, 3))
            << buttons << " in " << Sight::Describe();
        Tap(*Sight::Find(Sight::Buttons(), buttons));
        Frames(2);
    }
    static void Unfold() {
        TapOn("BTN_more");
        ASSERT_TRUE(WaitUntil(Scrolls, 2));
    }
    // The leftmost and uppermost product with this button.
    static void Buy(const char* button, const char* answer = "PopupPaymentSuccess") {
        Model().ParseServerResponse(R"({"data": {"agree_per_user": {"updated": "2026-01-01 00:00:00"}}})");
        const auto buttons = Sight::Buttons();
        const auto rank = [&](const Sight::Control& one) {
            return std::tuple(one.name != button, one.point.x, -one.point.y);
        };
        Tap(std::ranges::min(buttons, {}, rank).point);
        ASSERT_TRUE(Opens(answer)) << Sight::Describe();
        TapOn("BTN_confirm BTN_ok BTN_close");
        ASSERT_TRUE(Opens("PopupCashShopV2"));
    }
    // The transport has its own say first.
    static void DismissAlerts() {
        for (int alert = 0; alert < 2 && Opens("PopupSimple"); ++alert) {
            Top()->Exit();
            Wait(0.3);
        }
    }

    static CashShopScrollView& View() { return *GameObject::FindComponent<CashShopScrollView>(true); }
    static bool Scrolls() { return View().GetComponent<ScrollView>()->IsActiveAndEnabled(); }
    static std::string SavedChains() { return ELOCAL_DATA_KEY::USER_TARGETED_SEQUENCE_OFFERS.Get(); }
    // The products of each column, from above.
    static std::string Columns() {
        using enum PopupCashShopV2::EPanelType;
        std::vector<std::string> columns;
        for (const auto& column : View().Items()) {
            const auto id = [&](size_t row) {
                return column.Payments[row] ? Text::From(column.Payments[row]->id) : "-";
            };
            const std::string lower = column.SubType == FREE_CASH ? "free" : column.SubType == MORE ? "more" : id(1);
            columns.push_back(column.HasLowerPanel() ? id(0) + "/" + lower : id(0));
        }
        return Text::Join(columns, " ");
    }

    int closings = 0;
};

TEST_F(CashShop, AnOfferIsUnwrappedAndBought) {
    Begin(5);
    Open();
    EXPECT_EQ(Columns(), "301 201 101/free 102/more");
    EXPECT_EQ(TextOf("TXT_remainTimeBonusPanel"), CashShopPanelBase::RemainTimeText(TimeSpan::FromDays(2.9)));
    Wait(0.5);
    Picture("wrapped");

    const int cash = Cash();
    TapOn("BTN_openBonus");
    EXPECT_EQ(Cash(), cash + 50);
    EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash)) << "the coins are on their way";
    Wait(0.5);
    Picture("unwrapping");
    Wait(1.2);
    EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash + 50));
    EXPECT_EQ(TextOf("TXT_discountPercent"), "70%");
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::TARGETED_OFFER_COUNT_LIMIT), "1:1,");
    EXPECT_FALSE(Scrolls());
    Picture("offer");

    Buy("BTN_Buy");
    EXPECT_EQ(Cash(), cash + 50 + 3500);
    EXPECT_EQ(Model().item_set.Get("3011")->count, 3);
    EXPECT_EQ(Columns(), "201 202 101/free 102/more");
    Picture("packs");

    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 1));
    Open();
    EXPECT_EQ(Columns(), "304 201 101/free 102/more") << "the purchase has earned the next offer";
}

TEST_F(CashShop, AnOfferThatBringsMoreForThePriceOfAPackTakesItsPlace) {
    Begin(5);
    Calls().cashshop_addTargetedOfferInfo({}, 2, false);  // it ends before the other
    Open();
    EXPECT_EQ(Columns(), "302 301 101/free 102/more");
    const auto panels = GameObject::FindComponents<PrefabCashShopLargePanel>();
    ASSERT_EQ(panels.size(), 2u);
    const auto wrapping = [](auto& panel) {
        return panel->transform->Find("OBJ_openBonusPanel")->template GetComponent<Image>()->sprite;
    };
    EXPECT_NE(wrapping(panels[0]), wrapping(panels[1]));
    Picture("two_offers");
    Unfold();
    EXPECT_EQ(Columns().substr(0, 15), "302 301 201 202");
}

TEST_F(CashShop, FreeCoinsComeOnceAndTurnIntoAProduct) {
    Begin(2);
    Open();
    const int cash = Cash();
    Order("cashshop/getdailycash", {Fault::ERROR, 9004});
    TapOn("BTN_GetFreeCash");
    DismissAlerts();
    EXPECT_EQ(Cash(), cash);

    const auto button = Control("BTN_GetFreeCash")->GetComponent<Button>();
    for (int tap = 0; tap < 2; ++tap) button->Click();
    Wait(2);
    EXPECT_EQ(Cash(), cash + 40);
    EXPECT_EQ(std::ranges::count(Paths(), "cashshop/getdailycash"), 2);
    EXPECT_FALSE(Control("BTN_GetFreeCash"));
    EXPECT_FALSE(TargetedOfferManager::Instance().NewSignRequired());
    View().UpdateItems(false);
    EXPECT_EQ(Columns(), "201 202 101/103 102/more");
}

TEST_F(CashShop, FreeCoinsOfASlowServerShowThatTheyAreOnTheirWay) {
    Begin(2);
    Open();
    const int cash = Cash();
    Order("cashshop/getdailycash", {Fault::HOLD});
    TapOn("BTN_GetFreeCash");
    Wait(2.5);
    EXPECT_TRUE(GameObject::Find("Spinner")) << "the button isn't dead";
    ReleaseHeld();
    ASSERT_TRUE(WaitUntil([&] { return Cash() == cash + 40; }, 3));
    Frames(2);
    EXPECT_FALSE(SimpleLoading::IsShowing());
}

// A slow server's answer to what the shop has asked on opening comes behind the player's tap.
TEST_F(CashShop, WhatIsTakenBeforeTheShopsOwnQuestionIsAnsweredIsSeen) {
    Begin(5);
    Open();
    TapOn("BTN_GetFreeCash");
    Wait(2);
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 1));
    Later(TimeSpan::FromDays(1));
    for (const auto& [button, coins] : {std::pair("BTN_GetFreeCash", 40), {"BTN_openBonus", 50}}) {
        SCOPED_TRACE(button);
        ServerReach::isSlow = true;
        Order("cashshop", {Fault::HOLD});
        Open();
        Wait(1);
        const int cash = Cash();
        TapOn(button);
        ReleaseHeld();
        ASSERT_TRUE(WaitUntil([&] { return Cash() > cash; }, 3));
        EXPECT_EQ(Cash(), cash + coins);
        EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash)) << "the coins are on their way";
        Picture(button);
        Wait(2);
        EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash + coins));
        TapOn("BTN_close");
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 1));
    }
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::TARGETED_OFFER_COUNT_LIMIT), "1:1,");
    EXPECT_FALSE(UnseenRewards::All(1));
}

// The tap that was meant for free coins must not buy what has come in their place.
TEST_F(CashShop, WhatComesInPlaceOfFreeCoinsTakesNoTapForASecond) {
    Begin(2);
    Open();
    const Vector2 tile = *Sight::Find(Sight::Buttons(), "BTN_GetFreeCash");
    Tap(tile);
    ASSERT_TRUE(WaitUntil([] { return !Control("BTN_GetFreeCash"); }, 3));
    Wait(0.6);
    Tap(tile);
    Wait(0.3);
    EXPECT_EQ(Sight::TopPopup(), "PopupCashShopV2");
    Wait(0.2);
    Tap(tile);
    EXPECT_TRUE(Opens("PopupPolicyAgreeBeforePayment")) << Sight::Describe();
}

TEST_F(CashShop, MoreUnfoldsAllProductsInARowThatScrolls) {
    Begin(5);
    Statics::Instance().payment.Remove(206);
    Open();
    Unfold();
    EXPECT_EQ(Columns(), "301 201 202 203/205 204 101/104 102/105 103/106");
    EXPECT_EQ(View().GetPositionX(2, 0) - View().GetPositionX(1, 0), 274 + 10);
    EXPECT_EQ(View().GetPositionX(1, 0) - View().GetPositionX(0, 0), 274 + 30);
    Picture("extended");

    for (int swipe = 0; swipe < 3; ++swipe) Drag({800, 300}, {100, 300});
    Wait(1.5);
    Picture("coins");
    const auto panels = View().gameObject->GetComponentsInChildren<CashShopPanelBase>();
    EXPECT_TRUE(std::ranges::any_of(panels, [](const auto& panel) { return panel->Payment()->id == 106; }));
    EXPECT_TRUE(std::ranges::none_of(panels, [](const auto& panel) { return panel->Payment()->id == 301; }));
    const int cash = Cash();
    Buy("BTN_buyCashPack");
    EXPECT_EQ(Cash(), cash + 1000);
    EXPECT_TRUE(Scrolls());
}

TEST_F(CashShop, LargePanelsHavePacksThatCostAtLeastTheLastPurchase) {
    for (const auto& [lastPrice, first] : {std::pair(0, 5), {10, 10}, {15, 20}, {100, 20}}) {
        Payment::List packs;
        for (const int price : {5, 10, 20, 50}) packs.emplace_back(std::make_shared<Payment>())->price = price;
        const auto taken = CashShopScrollView::GetCustomOffers(packs, lastPrice);
        ASSERT_EQ(taken.size(), 2u);
        EXPECT_EQ(taken[0]->price, first) << lastPrice;
        EXPECT_EQ(packs.size(), 2u);
    }
}

TEST_F(CashShop, AUsedUpPackMakesWayForAPackAndUsedUpCoinsForCoins) {
    Begin(2);
    Payment::GetPaymentById(201)->max_pay_count = 1;
    // 102 is a sale in the first slot.
    Payment& sale = *Payment::GetPaymentById(102);
    sale.order = sale.bonus_type = sale.max_pay_count = 1;
    sale.bonus_percent = 20;
    sale.event_id = PopupCashShopV2::BONUS_EVENT_ID;
    TableReader::Read(Statics::Instance(), "permanent_event", Json::Parse(R"([{"id": 1, "event_id": 10,
        "subevent_id": 102, "enabled": 1, "max_version": "999.0.0", "market": "google", "inc_country": "all",
        "week_days": "0,1,2,3,4,5,6", "checker": "true", "timer_type": 1, "start": "00:00", "end": "00:00",
        "ui_out": "00:00", "start_date": "2026-01-01 00:00:00", "end_date": "2026-01-05 17:07:30"}])"));
    Open();
    EXPECT_EQ(Columns(), "201 202 102/free 103/more");
    EXPECT_EQ(TextOf("TXT_cashPackEventRemainTime"), CashShopPanelBase::RemainTimeText(TimeSpan(5, 7, 0)));
    Picture("sale");

    Buy("BTN_Buy");
    EXPECT_EQ(Columns(), "202 203 102/free 103/more");
    Buy("BTN_buyCashPack");
    EXPECT_EQ(Columns(), "202 203 101/free 103/more");
    EXPECT_FALSE(Control("IMG_cashPackBonus"));
}

TEST_F(CashShop, WithFewProductsItShowsWhatThereIs) {
    Begin(2);
    Statics::Instance().payment.RemoveIf([](int id, const auto&) { return id != 101 && id != 201; });
    Open();
    EXPECT_EQ(Columns(), "201 101/free -/more");
    TapOn("BTN_GetFreeCash");
    Wait(2);
    Unfold();
    EXPECT_EQ(Columns(), "201 101");
    ExpectLog(ELog::ERROR, "2개가 아닙니다");
}

TEST_F(CashShop, FailuresLeaveAnOfferAsItWasUntilItsTimeIsOver) {
    Begin(5, PretendStore::EOutcome::CANCEL);
    Open();
    Order("batch", {Fault::ERROR, 9004});
    TapOn("BTN_openBonus");
    DismissAlerts();
    EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::TARGETED_OFFER_COUNT_LIMIT), "");
    TapOn("BTN_openBonus");
    Wait(2);

    PretendStore::Install(PretendStore::EOutcome::FAIL);
    const int cash = Cash();
    Buy("BTN_Buy", "PopupSimple");
    EXPECT_EQ(Cash(), cash);
    EXPECT_EQ(Columns(), "301 201 101/free 102/more");

    Later(TimeSpan::FromDays(3));
    Wait(1.1);
    Buy("BTN_Buy", "PopupSimple");
    EXPECT_EQ(Columns(), "201 202 101/free 102/more");
    EXPECT_EQ(std::ranges::count(Paths(), "wpayment/cash/ticket"), 1);
}

TEST_F(CashShop, AnOrderThatCameLateIsToldAndItsOfferLeaves) {
    Begin(5);
    Open();
    TapOn("BTN_openBonus");
    Wait(2);
    const int cash = Cash();
    Order("payment/cash/accept", {Fault::ERROR, 9101});
    Buy("BTN_Buy", "PopupSimple");
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 1));
    EXPECT_EQ(Cash(), cash);

    Visit();
    ASSERT_TRUE(Opens("PopupSimple")) << Sight::Describe();
    EXPECT_THAT(Shown(), testing::HasSubstr("Welcome"));
    Picture("late_order");
    EXPECT_EQ(Cash(), cash + 3500);
    TapOn("BTN_confirm");
    ASSERT_TRUE(Opens("PopupCashShopV2"));
    EXPECT_EQ(Columns(), "201 202 101/free 102/more");
    EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash + 3500));
}

TEST_F(CashShop, AnOfferLeavesAlsoWhenALateOrderHasRearrangedTheShopMeanwhile) {
    Begin(5);
    Open();
    TapOn("BTN_openBonus");
    Wait(2);
    PretendStore::Install();  // it asks
    Model().ParseServerResponse(R"({"data": {"agree_per_user": {"updated": "2026-01-01 00:00:00"}}})");
    Tap(*Sight::Find(Sight::Buttons(), "BTN_Buy"));
    ASSERT_TRUE(Opens("PopupPretendStore")) << Sight::Describe();
    MessageBroker::Publish(MessageLateOrders{});
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens("PopupPaymentSuccess")) << Sight::Describe();
    TapOn("BTN_confirm BTN_ok BTN_close");
    ASSERT_TRUE(Opens("PopupCashShopV2"));
    EXPECT_EQ(Columns(), "201 202 101/free 102/more");
}

TEST_F(CashShop, AGiftWhoseAnswerWasLostIsFoundAtOnceOrAtTheNextTap) {
    Begin(5);
    Open();
    int cash = Cash();
    const auto declineRetry = [] {
        ASSERT_TRUE(Opens("PopupNetworkUnavailable")) << Sight::Describe();
        Top()->Exit();
        Frames(2);
    };
    const auto expectCoins = [&](int coins) {
        ASSERT_TRUE(WaitUntil([&] { return Cash() == cash + coins; }, 3)) << Sight::Describe();
        EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash)) << "the coins are on their way";
        Wait(2.5);
        EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", cash += coins));
    };
    Order("batch", {Fault::LOSE_REPLY});
    TapOn("BTN_openBonus");
    declineRetry();
    expectCoins(50);

    Order("cashshop/getdailycash", {Fault::LOSE_REPLY});
    Order("batch", {Fault::STATUS, 503});
    TapOn("BTN_GetFreeCash");
    declineRetry();  // what it asks the server for after that fails without a word
    DismissAlerts();
    TapOn("BTN_GetFreeCash");
    expectCoins(40);
}

TEST_F(CashShop, CoinsForAnOpeningWithoutAnyAnswerAreShownLater) {
    Begin(5);
    Open();
    Order("batch", {Fault::LOSE_REPLY});
    Order("batch", {Fault::STATUS, 503});
    TapOn("BTN_openBonus");
    ASSERT_TRUE(Opens("PopupNetworkUnavailable")) << Sight::Describe();
    Top()->Exit();
    Frames(2);
    DismissAlerts();
    EXPECT_FALSE(UnseenRewards::All(1));
    for (int visit = 0; visit < 2; ++visit) {
        TargetedOfferManager::Instance().CheckNewOffer();
        EXPECT_TRUE(WaitUntil([] { return UnseenRewards::All(1).items == "1:0:50"; }, 3));
    }
}

TEST_F(CashShop, EveryRefusalAnswersTheCallerAndKeepsTheOffers) {
    Begin(5);
    TargetedOfferManager::Instance().CheckNewOffer();
    ASSERT_TRUE(WaitUntil([] { return TargetedOfferManager::Instance().HasOffer(); }, 1));

    Order("cashshop", {Fault::ERROR, 9004});
    Visit();
    DismissAlerts();
    ExpectLog(ELog::ERROR, "cashshop 서버 콜 오류");
    EXPECT_EQ(closings, 1);

    Device::SetNetworkStatus("NOT_CONNECTED");
    TargetedOfferManager::Instance().CheckNewOffer();
    Visit();
    Press("BTN_close");
    EXPECT_EQ(closings, 2);

    Statics::Instance().assetbundle_url.Clear();
    ListBundle(PopupCashShopV2::ASSETBUNDLE_NAME, 9, 77);
    Visit();
    DismissAlerts();
    EXPECT_EQ(closings, 3);
    EXPECT_TRUE(TargetedOfferManager::Instance().HasOffer());
}

TEST_F(CashShop, AChainMovesOnOnlyWithAnOfferThatWasGiven) {
    Begin(25);
    Statics::Instance().targeted_offer.RemoveIf([](int, const auto& row) { return !row->IsSequenceOffer(); });
    const auto check = [](int times) {
        for (int time = 0; time < times; ++time) TargetedOfferManager::Instance().CheckNewOffer();
        Wait(0.5);
        std::vector<std::string> held;
        for (const auto& [id, offer] : Model().cashshop_targeted_offer_set) held.push_back(id);
        return held;
    };
    EXPECT_THAT(check(1), ElementsAre()) << "they are past the first of the chain";
    Calls().stage_info_set({}, 51, 1, false, false);
    Order("cashshop/addtargetedofferinfo", {Fault::ERROR, 9004});
    EXPECT_THAT(check(1), ElementsAre());
    DismissAlerts();
    EXPECT_EQ(SavedChains(), "1:11");

    EXPECT_THAT(check(2), ElementsAre("12"));
    EXPECT_EQ(std::ranges::count(Paths(), "cashshop/addtargetedofferinfo"), 2) << "two checks at once register one";
    EXPECT_EQ(SavedChains(), "1:12");
    Later(TimeSpan::FromDays(4));
    Order("cashshop/addtargetedofferinfo", {Fault::LOSE_REPLY});
    check(1);
    ASSERT_TRUE(Opens("PopupNetworkUnavailable"));
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([] { return !Top(); }));
    Later(TimeSpan::FromDays(4));
    Wait(1);
    check(1);
    EXPECT_THAT(check(1), ElementsAre()) << "the chain's last one was given, though the answer was lost";
    EXPECT_EQ(SavedChains(), "1:13");
}

TEST_F(CashShop, ItTellsBoughtCoinsApartAndLeavesThingsAsTheyWere) {
    Begin(2);
    QorVXP::SetVX_COUNTRY_ISO("JP");
    int nextCalls = 0;
    Visit({{PopupCashShopV2::POPUP_PARAM_NEXT_POPUP_CALLBACK, std::function<void()>([&] { ++nextCalls; })}});
    ASSERT_TRUE(Opens("PopupCashShopV2"));
    EXPECT_FALSE(Input::multiTouch);

    TapOn("BTN_cashInfo");
    Wait(2);
    EXPECT_EQ(TextOf("TXT_freeCashAmount"), TextOf("TXT_userCash"));
    // The view that advertisements take, and their reward.
    const auto free = Control("OBJ_freeCash")->gameObject->GetComponentInParent<PrefabCashShopSmallPanel>();
    Picture("balloon");
    free->ChangePanelTo(PopupCashShopV2::EPanelType::ADS);
    Wait(2);
    Picture("advert");
    EXPECT_FALSE(Control("BTN_cashInfoBalloon"));
    Offline().GrantAll(1012, "1:0:20");
    PopupCashShopV2::Shown()->OnAdsFreeCashReceived("1:0:20");
    Wait(2);
    EXPECT_FALSE(Control("BTN_watchAds"));

    PopupManager::Instance().OnAndroidBackButton();
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 1));
    EXPECT_EQ(std::pair(nextCalls, closings), std::pair(1, 1));
    EXPECT_TRUE(Input::multiTouch);

    Open();
    PopupManager::Instance().Clear();
    Frames(2);
    EXPECT_TRUE(Input::multiTouch);
}

// Whatever is interrupted, the counter ends up right and the columns scroll.
TEST_F(CashShop, ItsBalloonCountsAPurchaseAsBoughtUntilItIsSpent) {
    Begin(2);
    QorVXP::SetVX_COUNTRY_ISO("JP");
    Offline().GrantAll(1012, "1:0:20");
    bool isBought = false;
    Checkout::Buy(*Payment::GetPaymentById(101), [&](bool isSuccess) { isBought = isSuccess; });
    ASSERT_TRUE(WaitUntil([&] { return isBought; }, 2));
    Open();
    const auto balloon = [] {
        TapOn("BTN_cashInfo");
        Wait(1);
        const std::string amounts = TextOf("TXT_paidCashAmount") + " + " + TextOf("TXT_freeCashAmount");
        Picture("balloon_bought");
        Wait(3);
        return amounts;
    };
    EXPECT_EQ(balloon(), "1,000 + 20");

    const auto hearts = PopupHeartShop::GetHeartItemPacakge();
    Calls().payment_package({}, hearts->id, "1", 1, false);
    EXPECT_EQ(CashInfo::BoughtCoins(), 1020 - hearts->cash);  // before the server has heard of it
    EXPECT_EQ(balloon(), Text::From(1020 - hearts->cash) + " + 0");
}

TEST_F(CashShop, ItOutlastsAnImpatientHand) {
    Begin(16);
    Model().ParseServerResponse(R"({"data": {"agree_per_user": {"updated": "2026-01-01 00:00:00"}}})");
    RandomSource hand(3);
    for (int step = 0; step < 150; ++step) {
        if (step % 25 == 0) Later(TimeSpan::FromDays(1));
        if (!Top()) Open();
        const auto buttons = Sight::Buttons();
        if (buttons.empty() || hand.Int(0, 5) == 0) Drag({500, 300}, {hand.Float(0, 1100), 300});
        else if (const auto& one = buttons[size_t(hand.Int(0, int(buttons.size())))];
                 one.name != "BTN_withdrawal_right")
            Tap(one.point);
        Frames(hand.Int(0, 20));
    }
    Wait(2);
    while (Top() && Sight::TopPopup() != "PopupCashShopV2") Press("BTN_confirm");
    if (!Top()) Open();
    if (Control("BTN_more")) Unfold();
    EXPECT_TRUE(Scrolls());
    EXPECT_EQ(TextOf("TXT_userCash"), Text::Format("{0:N0}", Cash()));
    EXPECT_GT(Payment::GetTotalPaymentCount(), 5);
}

TEST_F(CashShop, TimesAreWrittenInTheirTwoLargestUnits) {
    Begin(2);
    UseTexts("en");
    const std::pair<TimeSpan, const char*> cases[] = {
        {TimeSpan(27, 0, 0), "1d left"}, {TimeSpan(5, 7, 9), "5h 7m"}, {TimeSpan(0, 59, 59), "59m 59s"}, {{}, "Ended"}};
    for (const auto& [left, text] : cases) EXPECT_EQ(CashShopPanelBase::RemainTimeText(left), text);
    constexpr int HALF_AN_HOUR_OF_HEARTS = 20003;
    EXPECT_EQ(PrefabCashShopBonusItem::GetItemHavingTimeLimitString(HALF_AN_HOUR_OF_HEARTS, 3), "90m");
    EXPECT_EQ(PrefabCashShopBonusItem::GetItemHavingTimeLimitString(HALF_AN_HOUR_OF_HEARTS, 4), "2h");
}

}  // namespace
