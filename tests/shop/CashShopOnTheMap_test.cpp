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

}  // namespace
