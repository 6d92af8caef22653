#include "data/statics/Statics.h"
#include "data/statics/offers/FailItemOffer.h"
#include "shop/offers/InduceItemPurchaseController.h"
#include "stage/StartPopup.h"
#include "stage/popups/PopupInGameInduce.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

// A player who loses stages, with the game's own offers: the first is of rolling pins, the fourth of Ferrow.
class OfferAfterLosses : public StartPopup {
protected:
    void Play(int stage) {
        Reach(stage);
        Open();
        PressPlay();
    }
    static void Lose() {
        InGameController::Instance().MissionFinisher()->FailGame(false);
        ASSERT_TRUE(Opens<PopupInGameFail>());
        Top()->Exit();
    }
    static void SetLosses(int count) { ELOCAL_DATA_KEY::INGAME_DATA_STAGE_FAIL_COUNT.Set(count); }
    static bool IsOffered() { return InduceItemPurchaseController().SetItem(); }

    // The ids of all rows that are drawn.
    static std::string Offers() {
        std::set<int> ids;
        for (int i = 0; i < 60; ++i)
            if (const auto row = InduceItemPurchaseController::GetOfferTarget()) ids.insert(row->id);
        std::string text;
        for (const int id : ids) text += std::to_string(id);
        return text;
    }
};

TEST_F(OfferAfterLosses, TheThirdLossInARowBringsABoosterIntoTheNextTry) {
    Give("3:3001:1");
    Play(7);
    const int pins = Owned(ZUDAVU);
    for (int loss = 1; loss <= 2; ++loss) {
        GiveUp();
        PressPlay();
    }
    Lose();
    ASSERT_TRUE(Opens<PopupInGameInduce>());
    Wait(0.5);
    Picture("offer");
    UseTexts("en");
    TapOn("BTN_use");
    ASSERT_TRUE(Opens());
    Wait(0.5);
    Picture("restart");
    EXPECT_EQ(Items().GetEquippedItemSource(ZUDAVU), EEquippedBy::POPUP_INDUCE);
    PressPlay();
    EXPECT_TRUE(Items().IsUsedItem(ZUDAVU));
    EXPECT_EQ(Owned(ZUDAVU), pins - 1);
    GiveUp();  // the fourth brings none
}

TEST_F(OfferAfterLosses, TheBackKeyDeclinesItAndTheNextComesThreeLossesLater) {
    Play(7);
    SetLosses(2);
    Lose();
    ASSERT_TRUE(Opens<PopupInGameInduce>());
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(Opens());
    EXPECT_TRUE(Items().EquippedPassiveItems().empty());

    std::string offered;
    for (int losses = 3; losses <= 9; ++losses) {
        SetLosses(losses);
        if (!IsOffered()) continue;
        offered += std::to_string(losses);
        InGameDataManager::it().UpdateInducePopupOfferedTime();
    }
    EXPECT_EQ(offered, "69");
    InGameDataManager::it().OnStageCleared();
    EXPECT_FALSE(IsOffered());
    SetLosses(3);
    EXPECT_TRUE(IsOffered());
}

TEST_F(OfferAfterLosses, WhatIsOwnedGoesBeforeWhatIsAffordableAndThatBeforeTheRest) {
    Play(9);
    const auto setCoins = [](int coins) { Model().user_attr->cash = coins; };
    Calls().item_use({}, 9, Json::Object().Set("3001", Owned(ZUDAVU)).Set("3004", Owned(FERROW)), false);
    ASSERT_EQ(Owned(ZUDAVU) + Owned(FERROW), 0);
    setCoins(299);
    EXPECT_EQ(Offers(), "14");
    setCoins(300);
    EXPECT_EQ(Offers(), "4");
    setCoins(5000);
    EXPECT_EQ(Offers(), "14");
    Items().AddNotAllowedItem(FERROW);
    EXPECT_EQ(Offers(), "1") << "this stage takes no Ferrow";
    Items().SetAllowedPassiveItem();
    Give("3:3004:1");
    EXPECT_EQ(Offers(), "4");
    for (const auto& [id, row] : Statics::Instance().fail_item_offer) row->rate = 0;
    EXPECT_EQ(Offers(), "");
}

TEST_F(OfferAfterLosses, NoneWithoutAHeartOrASetting) {
    Play(7);
    SetLosses(3);
    ASSERT_TRUE(IsOffered());
    const auto setting = Statics::Instance().systems.Get("fail_item_offer_time");
    for (const char* value : {"0", "-3", "4"}) {
        setting->value = value;
        EXPECT_FALSE(IsOffered()) << value;
    }
    setting->value = "3";
    Calls().userAttr_heart_decr({}, Hearts(), true, false);
    EXPECT_FALSE(IsOffered());
}
