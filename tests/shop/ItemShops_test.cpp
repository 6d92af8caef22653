#include "data/PTEnums.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/templates/Template.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/PopupCashShopV2.h"
#include "stage/StartPopup.h"
#include "stage/items/ItemRemoveAtInfo.h"

namespace {

// The heart shop and the booster shop, reached from the start popup.
class ItemShops : public StartPopup {
protected:
    static int Coins() { return Model().user_attr->cash; }
    static void SetCoins(int coins) { Model().user_attr->cash = coins; }
    static Ref<GameObject> MakeCounter() {
        return Template::FromText("Coins", "Coins:\n  CanvasDepthChanger  canvasId=Cash")->Instantiate();
    }
    static void OpenHeartShop() {
        Reach(7);
        Calls().userAttr_heart_decr({}, 5, true, false);
        Open();
        TapOn("BTN_start");
        ASSERT_TRUE(Opens<PopupHeartShop>());
    }
    static void OpenBoosterShop() {
        Open();
        TapSlot(SKUNK);
        ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    }
    static void LeaveCashShop() {
        ASSERT_TRUE(Opens<PopupCashShopV2>());
        Top()->Exit();
    }
};

TEST_F(ItemShops, BoughtHeartsLeadBackToTheStartPopup) {
    const auto counter = MakeCounter();
    Give("1:0:1200");
    OpenHeartShop();
    const int coins = Coins();
    EXPECT_EQ(TextOf("TXT_price"), "1,000");
    EXPECT_EQ(TextOf("TXT_heart_count"), "+5");
    EXPECT_TRUE(Control("m_spine_lack") && !Control("m_spine_shop"));
    Picture("hearts_lack");

    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupPaymentSuccess>());
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupHeartShop>()->Bg()->IsActive()) << "it would be seen once more";
    Wait(0.2);
    Picture("thanks");
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(Opens());
    Wait(1);
    EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
    EXPECT_GT(counter->GetComponent<Canvas>()->sortingOrder, Top()->sortingOrder()) << "the coins lie in the dark";

    Pull();
    EXPECT_EQ(Hearts(), 5);
    EXPECT_EQ(Coins(), coins - 1000);

    UseTexts("ko");
    PopupManager::Instance().Show<PopupHeartShop>();
    ASSERT_TRUE(Opens<PopupHeartShop>());
    EXPECT_TRUE(Control("m_spine_shop") && !Control("m_spine_lack"));
    Picture("hearts_full_ko");
}

TEST_F(ItemShops, WithoutCoinsTheHeartShopLeadsThroughTheCashShopAndStillHasAWayOut) {
    OpenHeartShop();
    SetCoins(999);
    TapOn("BTN_buy");
    LeaveCashShop();
    ASSERT_TRUE(Opens<PopupHeartShop>());
    EXPECT_FALSE(Scene::IsLoaded("WorldMap"));
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(ComesToTheMap());
    EXPECT_EQ(Hearts(), 0);
}

TEST_F(ItemShops, WhoHasFoundHeartsInTheCashShopIsSoldNoMore) {
    OpenHeartShop();
    SetCoins(999);
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupCashShopV2>());
    Give("3:20001:1");
    Top()->Exit();
    EXPECT_TRUE(Opens());
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupHeartShop>());
}

TEST_F(ItemShops, OnTheMapTheHeartShopSellsAlsoWhileHeartsAreEndlessAndComesBackFromTheCashShop) {
    const auto open = [] {
        PopupManager::Instance().Show<PopupHeartShop>();
        ASSERT_TRUE(Opens<PopupHeartShop>());
        Frames(2);
    };
    Reach(7);
    Calls().userAttr_heart_decr({}, 4, true, false);
    Pull();
    SetCoins(999);
    open();
    TapOn("BTN_buy");
    LeaveCashShop();
    EXPECT_TRUE(Opens<PopupHeartShop>()) << "with a heart left";
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 3));

    Give("1:0:1200");
    Give("3:20001:1");
    const auto counter = MakeCounter();
    open();
    const int coins = Coins(), hearts = Model().user_attr->heart;
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupPaymentSuccess>());
    EXPECT_EQ(Coins(), coins - 1000);
    EXPECT_EQ(Model().user_attr->heart, hearts + 5);

    Top()->OnAndroidBackbutton();
    float least = 1;
    ASSERT_TRUE(WaitUntil([&] {
        least = std::min(least, counter->GetComponent<CanvasGroup>()->alpha);
        return !Top();
    }));
    EXPECT_EQ(least, 1) << "the coins would get dark, and light up again";
}

TEST_F(ItemShops, WhatComesFromElsewhereCanBeUsedAtOnce) {
    Reach(13);
    for (const int item : {int(ZUDAVU), int(PTEnums::INGAME_AX)})
        if (const int owned = Owned(item))
            Calls().item_use({}, 13, Json::Object().Set(Text::From(item), Text::From(owned)), false);
    Open();
    Give("3:3001:1");
    TapSlot(ZUDAVU);
    EXPECT_TRUE(Items().IsEquipped(ZUDAVU)) << "no shop opens";
    PressPlay();
    EXPECT_TRUE(GameObject::Find("imgPlus"));
    Give("3:3011:2");
    EXPECT_FALSE(GameObject::Find("imgPlus"));
    Wait(1);
    const auto hammer = GameObject::Find("itemRemoveAtInfo")->GetComponent<ItemRemoveAtInfo>();
    hammer->OnClicked();
    EXPECT_EQ(Items().ActiveItem(), PTEnums::INGAME_AX);
    hammer->OnClicked();
    Calls().item_use({}, 13, Json::Object().Set(Text::From(int(PTEnums::INGAME_AX)), "2"), false);
    EXPECT_TRUE(GameObject::Find("imgPlus"));
    hammer->OnClicked();
    EXPECT_TRUE(Opens<PopupPassiveItemShop>()) << "the last ones have gone elsewhere";
}

TEST_F(ItemShops, WhenTheCashShopCannotOpenThePlayerIsNotLeftWithoutAScreen) {
    OpenHeartShop();
    SetCoins(0);
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapOn("BTN_buy");
    Wait(1);
    Press("BTN_close");
    EXPECT_TRUE(ComesToTheMap());
}

TEST_F(ItemShops, WithoutItsPackageTheHeartShopClosesAtOnce) {
    Statics::Instance().item_package.Clear();
    bool isClosed = false;
    PopupManager::Instance().Show<PopupHeartShop>(nullptr, [&](auto&) { isClosed = true; });
    EXPECT_TRUE(WaitUntil([&] { return isClosed && !Top(); }, 2));
    ExpectLog(ELog::ERROR, "package is not exist");
}

TEST_F(ItemShops, ABoosterIsBoughtAlsoAfterTwoVisitsToTheCashShop) {
    Give("1:0:3200");
    OpenBoosterShop();
    const int coins = Coins();
    EXPECT_EQ(TextOf("TXT_item1_count") + " " + TextOf("TXT_price1"), "x1 800");
    EXPECT_FALSE(Control("OBJ_purse")) << "the map's counter shows as much";
    EXPECT_EQ(TextOf("TXT_item2_count") + " " + TextOf("TXT_price2") + " " + TextOf("TXT_price2_origin"),
              "x5 3,200 4,000");
    Picture("booster");

    SetCoins(3199);
    for (int visit = 0; visit < 2; ++visit) {
        TapOn("BTN_buy2");
        LeaveCashShop();
        ASSERT_TRUE(Opens<PopupPassiveItemShop>());
        EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
    }
    SetCoins(coins);
    TapOn("BTN_buy2");
    ASSERT_TRUE(Opens());
    Pull();
    EXPECT_EQ(Owned(SKUNK), 5);
    EXPECT_EQ(Coins(), coins - 3200);
}

TEST_F(ItemShops, AHammerBoughtByWayOfTheCashShopIsReadyInTheStage) {
    Reach(13);
    Open();
    PressPlay();
    Give("1:0:800");
    const int coins = Coins(), owned = Owned(PTEnums::INGAME_AX);
    SetCoins(0);
    PopupManager::Instance().Show<PopupPassiveItemShop>(
        {{PopupPassiveItemShop::EParam::ITEM_ID, int(PTEnums::INGAME_AX)}});
    ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    EXPECT_EQ(TextOf("TXT_coins"), "0");
    TapOn("BTN_buy1");
    LeaveCashShop();
    SetCoins(coins);
    ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    TapOn("BTN_buy1");
    EXPECT_TRUE(WaitUntil([] { return !Top() && Items().ActiveItem() == PTEnums::INGAME_AX; }, 3));
    EXPECT_EQ(Owned(PTEnums::INGAME_AX), owned + 1);
}

TEST_F(ItemShops, EveryBoosterHasBothOffersAndItsPicture) {
    UseTexts("ko");
    for (const int item : {3001, 3002, 3003, 3004, 3011, 4001, 4002, 4003, 4004, 4005}) {
        PopupManager::Instance().Show<PopupPassiveItemShop>({{PopupPassiveItemShop::EParam::ITEM_ID, item}});
        ASSERT_TRUE(Opens<PopupPassiveItemShop>());
        EXPECT_TRUE(Control("BTN_buy1") && Control("BTN_buy2")) << item;
        if (item == ZUDAVU) Picture("booster_ko");
        Press("BTN_close");
    }
}

}  // namespace
