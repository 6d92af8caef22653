#include "data/model/records/UserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SpecialOfferHvn.h"
#include "shop/offers/OnSale.h"
#include "shop/offers/PopupSpecialOffer.h"
#include "shop/offers/SpecialOfferManager.h"

namespace {

// A player on the map during a round of the special offer, with the game's own rows.
class SpecialOffer : public OnSale {
protected:
    void Begin(EOutcome outcome) {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 2, "event_id": 2, "subevent_id": 7}])");
        ServeRows("special_offer_hvn", R"([
            {"id": 1, "permanent_sub_id": 7, "payment_id": 501, "end_at": 7, "level_1": "1", "level_1_sub": "7:0", "order": 1, "title": "SPECIAL_OFFER_BASKET"},
            {"id": 2, "permanent_sub_id": 7, "payment_id": 502, "end_at": 7, "level_1": "3", "level_1_sub": "0:2", "order": 2, "title": "SPECIAL_OFFER_FIRST"},
            {"id": 4, "permanent_sub_id": 7, "payment_id": 504, "end_at": 7, "order": 4, "title": "SPECIAL_OFFER_HOUSE"}])");
        Approach();
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupSpecialOffer"; })) << "it opens by itself";
        PretendStore::Install(outcome);
    }
    static int Offered() {
        return SpecialOfferManager::it().Init() ? SpecialOfferManager::it().RunningOfferData()->id : 0;
    }
};

TEST_F(SpecialOffer, ANewcomerTakesTheBasketAndIsThenOfferedAFirstPurchase) {
    Begin(EOutcome::BUY);
    EXPECT_EQ(Offered(), 1);
    const int coins = Coins();
    TapOn("BTN_close", "PopupSpecialOffer");
    TapOn("SpecialOfferBanner", "");
    TapOn("BTN_confirm", "PopupSpecialOffer");
    Agree();
    const auto offer = PopupManager::Instance().GetPopup<PopupSpecialOffer>();
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupPaymentSuccess"; }, 5));
    EXPECT_TRUE(WaitUntil([&] { return !offer->Bg()->IsActive(); }, 1)) << "it would be seen once more";
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_EQ(Coins(), coins + 200);
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
    EXPECT_FALSE(GameObject::Find("SpecialOfferBanner"));
    EXPECT_EQ(SpecialOfferManager::GetPurchasedOfferEndAtIds(), std::vector{7});
    EXPECT_EQ(Offered(), 2);
}

TEST_F(SpecialOffer, WhatWasCancelledIsStillOfferedAndWhatWasBoughtIsNot) {
    Begin(EOutcome::CANCEL);
    ServerModel::Instance().user_info->created = "2025-01-01 00:00:00";
    EXPECT_EQ(Offered(), 2);
    const int coins = Coins();
    TapOn("BTN_close", "PopupSpecialOffer");
    TapOn("SpecialOfferBanner", "");
    TapOn("BTN_confirm", "PopupSpecialOffer");
    Agree();
    Wait(1);
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Offered(), 2);

    PretendStore::Install(EOutcome::BUY);
    TapOn("BTN_confirm", "PopupSpecialOffer");
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_EQ(Coins(), coins + 1500);
    EXPECT_EQ(Offered(), 4);
}

TEST_F(SpecialOffer, AnOrderThatArrivesAsItOpensClosesIt) {
    Begin(EOutcome::BUY);
    ServerModel::Instance().user_info->created = "2025-01-01 00:00:00";
    EXPECT_EQ(Offered(), 2);
    const int coins = Coins();
    TapOn("BTN_close", "PopupSpecialOffer");
    TapOn("SpecialOfferBanner", "");
    Order("payment/cash/accept", {Fault::ERROR, 9101});
    TapOn("BTN_confirm", "PopupSpecialOffer");
    Agree();
    TapOn("BTN_confirm", "PopupSimple");
    TapOn("BTN_close", "PopupSpecialOffer");
    EXPECT_EQ(Coins(), coins);

    TapOn("SpecialOfferBanner", "");
    TapOn("BTN_confirm", "PopupSimple");
    EXPECT_EQ(Coins(), coins + 1500);
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3)) << Sight::Describe();
    EXPECT_FALSE(GameObject::Find("SpecialOfferBanner"));
    EXPECT_EQ(SpecialOfferManager::GetPurchasedOfferEndAtIds(), std::vector{7});
    EXPECT_EQ(Offered(), 4);
}

TEST_F(SpecialOffer, ConditionsOnThePlayer) {
    Begin(EOutcome::BUY);
    ServerModel& player = ServerModel::Instance();
    SpecialOfferManager::it().RunningOfferData()->level_1 = "null";
    player.user_info->created = "2025-01-01 00:00:00";
    EXPECT_EQ(Offered(), 1) << "that is no condition";
    player.user_info->created = player.serverTime().AddDays(-7).ToText();
    const std::tuple<int, const char*, bool> cases[] = {
        {1, "7:0", false}, {1, "8:0", true},   {1, "7", true},      {1, "6", false},      {1, "7:2", true},
        {1, "7:5", false}, {2, "30:0", true},  {2, "30:0:2", true}, {2, "30:0:4", false}, {2, "30", false},
        {3, "0:2", true},  {3, "500:1", true}, {3, "10", false},    {4, "1:1", false},    {1, "", false},
    };
    for (const auto& [kind, numbers, isMeant] : cases)
        EXPECT_EQ(SpecialOfferManager::IsPossibleOffer(kind, numbers), isMeant) << kind << " " << numbers;
}

}  // namespace
