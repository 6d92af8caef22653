#include <gmock/gmock.h>

#include "data/model/records/UserAttr.h"
#include "engine/interface/Toggle.h"
#include "engine/values/Text.h"
#include "server/ServerReach.h"
#include "shop/TargetedOfferManager.h"
#include "shop/UIBannerCashShop.h"
#include "tools/PretendStore.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/OnTheMap.h"
#include "world/hud/WorldMapUI.h"

namespace {

class CashShopOnTheMap : public OnTheMap {
protected:
    static void TapOn(const char* buttons, const char* popup) {
        const auto reaches = [&] { return Sight::TopPopup() == popup && Sight::Find(Sight::Buttons(), buttons); };
        ASSERT_TRUE(WaitUntil(reaches, 5)) << buttons << " in " << Sight::Describe();
        Wait(0.5);
        Picture(Text::Format("map_{0}_{1}", popup, buttons));
        Tap(*Sight::Find(Sight::Buttons(), buttons));
        Frames(2);
    }
};

TEST_F(CashShopOnTheMap, TheBannerAndTheCoinBarLeadToAFirstPurchase) {
    if (WantsPictures()) OpenWindow();
    Arrive();
    PretendStore::Install(PretendStore::EOutcome::BUY);
    ASSERT_TRUE(WaitUntil([] { return TargetedOfferManager::Instance().HasOfferNotSeenBefore(); }, 3));
    EXPECT_TRUE(GameObject::Find("CashShopBanner")->transform->Find("IMG_newIcon")->gameObject->IsActive());
    const int cash = ServerModel::Instance().user_attr->cash;

    TapOn("CashShopBanner", "");
    TapOn("BTN_openBonus", "PopupCashShopV2");
    TapOn("BTN_GetFreeCash", "PopupCashShopV2");
    TapOn("BTN_close", "PopupCashShopV2");
    EXPECT_FALSE(
        GameObject::FindComponent<UIBannerCashShop>(true)->transform->Find("IMG_newIcon")->gameObject->IsActiveSelf());

    TapOn("Coins", "");
    TapOn("BTN_buyCashPack", "PopupCashShopV2");
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupPolicyAgreeBeforePayment"; }, 2));
    Wait(0.5);
    for (const auto& toggle : PopupManager::Instance().topPopup()->gameObject->GetComponentsInChildren<Toggle>())
        toggle->SetOn(true);
    TapOn("BTN_Agree", "PopupPolicyAgreeBeforePayment");
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    TapOn("BTN_close", "PopupCashShopV2");
    EXPECT_THAT(ServerModel::Instance().user_attr->cash - cash - 50 - 40, testing::AnyOf(1000, 3200));

    ServerReach::isSlow = true;
    Order("cashshop", {Fault::HOLD});
    TapOn("Coins", "");
    EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupCashShopV2"; }, 1))
        << "a slow server keeps nobody out";
    ReleaseHeld();
}

// After some hours a tap brings a new offer, too, which the server is told of before the shop opens.
TEST_F(CashShopOnTheMap, NobodyWaitsForTheReportThatTheyOpenIt) {
    ServeRows("targeted_offer", R"([{"id": 7, "group": 1, "category": 1001, "category_weight": 10,
                                     "sequence_offer_group": -1, "payment_id_aos": 301, "discount_percent": 70,
                                     "event_time": "1:00:00", "respawn_time": 3600, "open_cash": 50}])");
    Arrive();
    ASSERT_TRUE(WaitUntil([] { return TargetedOfferManager::Instance().HasOfferNotSeenBefore(); }, 3));
    int offers = 1;
    for (const auto& [button, page] : {std::pair("CashShopBanner", ""), {"Coins", ""}, {"Coins", "PopupInGameStart"}}) {
        SCOPED_TRACE(Text::Format("{0} {1}", button, page));
        Later(TimeSpan::FromHours(3));
        if (*page) WorldMapManager::Instance()->worldMapUI()->ShowPopupPuzzle({});
        Order("logs/stats", {Fault::HOLD});
        TapOn(button, page);
        EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupCashShopV2"; }, 10));
        ReleaseHeld();
        TapOn("BTN_close", "PopupCashShopV2");
        EXPECT_THAT(Paths(), testing::Contains("cashshop/addtargetedofferinfo").Times(++offers));
        EXPECT_EQ(LastArguments("logs/stats").Get("msg"), "cash_shop");
    }
}

}  // namespace
