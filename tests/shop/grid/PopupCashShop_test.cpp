#include "shop/grid/PopupCashShop.h"

#include <gmock/gmock.h>

#include "core/platform/QorPaymentSettings.h"
#include "data/model/records/Item.h"
#include "data/statics/Systems.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Skeleton.h"
#include "shop/Shopping.h"
#include "shop/grid/PrefabCashShopNormalCell.h"

namespace {

using testing::HasSubstr;

class CashShopGrid : public Shopping {
protected:
    void Open(Parameters param = nullptr) {
        StartShopping(PretendStore::EOutcome::BUY);
        Model().ParseServerResponse(R"({"data": {"agree_per_user": {"updated": "2026-01-01 00:00:00"}}})");
        PopupManager::Instance().Show<PopupCashShop>(param);
        ASSERT_TRUE(Opens("PopupCashShop"));
    }
    static void TapOn(const char* name) {
        ASSERT_TRUE(Sight::Find(Sight::Buttons(), name)) << name << " in " << Sight::Describe();
        Tap(Top()->GetComponent<Canvas>()->WorldToScreen(Control(name)->WorldRect().Center()));
        Frames(2);
    }
    static void Buy(const char* button, const char* answer = "PopupPaymentSuccess") {
        TapOn(button);
        ASSERT_TRUE(Opens(answer)) << Sight::Describe();
        TapOn("BTN_confirm");
        ASSERT_TRUE(Opens("PopupCashShop"));
    }
    // Coins by id, order and further columns.
    void ServeCoins(std::vector<std::tuple<int, int, std::string>> packs) {
        std::vector<std::string> rows;
        for (const auto& [id, order, more] : packs)
            rows.push_back(Text::Format(R"({{"id": {0}, "order": {1}, "market_item_id": "coins_{0}", "type": 1,
                "category": 1, "sub_market": "google,mycard", "name": "CASH", "price": 99, "price_US": 0.99,
                "price_symbol": "$", "count": 1000{2}}})",
                                        id, order, more));
        ServeTable("payment", "[" + Text::Join(rows, ",") + "]");
    }
    static size_t Cells() { return Top()->gameObject->GetComponentsInChildren<PrefabCashShopNormalCell>().size(); }
};

TEST_F(CashShopGrid, CoinsAndThePremiumPackAreBoughtAndTheWayOutIsCalledOnce) {
    int leavings = 0;
    Input::multiTouch = true;
    Open({{PopupCashShop::EParam::C_FROM_POPUP, std::function<void()>([&] { ++leavings; })}});
    EXPECT_FALSE(Input::multiTouch);
    Picture("grid");
    const int cash = Cash();
    Buy("BTN_buy");
    Buy("BTN_premiumBuy");
    EXPECT_EQ(Cash(), cash + 1000 + 15000);
    EXPECT_EQ(Model().item_set.Get("3001")->count, 4);
    EXPECT_THAT(Control("Coins")->gameObject->GetComponentsInChildren<Label>()[0]->GetText(),
                Text::Format("{0:N0}", Cash()));

    std::string cycle;
    const auto chest = Control("Chest")->GetComponent<Skeleton>();
    chest->OnStart(*chest, [&](const std::string& animation) { cycle += animation.back(); });
    Wait(14);
    EXPECT_THAT(cycle, HasSubstr("211122"));

    Top()->Exit();
    Top()->Exit();
    Wait(1);
    EXPECT_EQ(leavings, 1);
    EXPECT_TRUE(Input::multiTouch);
}

TEST_F(CashShopGrid, SixPacksFitAndAUsedUpBonusMakesWayForThePlainOne) {
    ServeTable("permanent_event", R"([{"id": 1, "enabled": 1, "event_id": 99, "subevent_id": 102, "checker": "true",
        "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00", "ui_out": "00:00",
        "start_date": "2026-01-01 00:00:00", "end_date": "2026-01-20 00:00:00"}])");
    ServeCoins(
        {{1, 1, ""},
         {2, 2, ""},
         {3, 3, ""},
         {4, 4, ""},
         {5, 5, ""},
         {6, 6, ""},
         {7, 7, ""},
         {11, 1,
          R"(, "count_bonus": 300, "bonus_type": 1, "bonus_percent": 30, "event_id": 102, "max_pay_count": 1)"}});
    Open();
    EXPECT_EQ(Cells(), 6u);
    EXPECT_FALSE(Control("BTN_premiumBuy"));
    EXPECT_THAT(TextOf("TXT_eventTime"), HasSubstr("01/01/2026 ~ 01/20/2026"));
    EXPECT_EQ(TextOf("TXT_cash"), "1,300");
    EXPECT_TRUE(Control("TXT_remainCount"));
    Picture("grid_bonus");

    Buy("BTN_buy");
    EXPECT_EQ(TextOf("TXT_cash"), "1,000");
    EXPECT_FALSE(Control("IMG_bonus"));
}

TEST_F(CashShopGrid, WhatHasNoPriceInTheCardMarketIsNotSold) {
    QorPaymentSettings::SetMarket(QorPaymentSettings::MARKET::MYCARD);
    ServeCoins({{1, 1, ""}});
    Open();
    const int cash = Cash();
    const size_t requests = Paths().size();
    EXPECT_EQ(TextOf("TXT_price"), "");
    Buy("BTN_buy", "PopupSimple");
    EXPECT_EQ(Cash(), cash);
    EXPECT_EQ(Paths().size(), requests);
    ExpectLog(ELog::ERROR, "no price");
}

TEST_F(CashShopGrid, TheBalloonFetchesThePlayersCoinsAndGoesByItself) {
    ServeTable("systems", R"([{"key": "cash_info_enable_country", "value": "JP|KR"}])");
    QorVXP::SetVX_COUNTRY_ISO("KR");
    Open();
    Buy("BTN_buy");
    TapOn("BTN_cashInfo");
    Wait(0.5);
    EXPECT_EQ(Paths().back(), "userattr");
    EXPECT_THAT(TextOf("TXT_cashInfoTotal"), HasSubstr(Text::Format("{0:N0}", Cash())));
    Picture("grid_balloon");
    Wait(3);
    EXPECT_FALSE(Control("BTN_cashInfoBalloon"));
}

}  // namespace
