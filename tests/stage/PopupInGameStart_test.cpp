#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/StartPopup.h"
#include "stage/records/InGameDataManager.h"
#include "world/talk/PopupTalkBox.h"

TEST_F(StartPopup, OneHeartAndTheChosenBoostersArePaidHoweverOftenThePlayerTaps) {
    Reach(12);
    Open();
    EXPECT_EQ(TextOf("TXT_title"), "Stage <color=#ffffff>12</color>");
    for (const int item : {ZUDAVU, SKUNK, CLEANER, FERROW, SKUNK}) TapSlot(item);
    EXPECT_FALSE(Items().IsEquipped(SKUNK)) << "put back";
    EXPECT_FALSE(Items().IsEquipped(CLEANER)) << "locked";
    Wait(0.5);
    Picture("chosen");

    const int uploads = UploadCount();
    const auto popup = Cast<PopupInGameStart>(Top());
    popup->BTN_start->Click();  // all in one frame
    popup->BTN_start->Click();
    popup->OnAndroidBackbutton();
    popup->OnCloseGotoItemShop();
    TapOn("BTN_start");
    ASSERT_TRUE(WaitUntil(IsPlayable));
    EXPECT_EQ(UploadCount(), uploads + 1);
    const auto pending = Offline().GetOfflineVaildateData();
    EXPECT_TRUE(!pending || pending->data.offlineLog.empty()) << "the server has all that was paid";
    EXPECT_EQ(Items().GetItemUsedCount(ZUDAVU), 1);
    EXPECT_FALSE(Items().HasEquippedPassiveItem());

    Pull();
    EXPECT_EQ(Hearts(), 4);
    EXPECT_EQ(std::vector({Owned(ZUDAVU), Owned(SKUNK), Owned(CLEANER), Owned(FERROW)}), std::vector({2, 3, 1, 2}));
}

TEST_F(StartPopup, ARestartCostsAnotherHeartAndClosingItLeadsToTheMap) {
    Reach(15);
    Open();
    PressPlay();
    const std::string heartTimer = Model().user_attr->heart_last_changed;
    EXPECT_EQ(Owned(ZUDAVU), 3);

    GiveUp();
    EXPECT_EQ(TextOf("TXT_start"), "Try again");
    TapSlot(ZUDAVU);
    TapSlot(CLEANER);
    Wait(0.5);
    Picture("restart");
    const auto scene = GameObject::FindComponent<InGame>();
    PressPlay();
    EXPECT_TRUE(scene) << "in the same scene";
    EXPECT_TRUE(Items().RedCleanerActive());
    EXPECT_EQ(Items().GetItemUsedCount(ZUDAVU), 1);
    Pull();
    EXPECT_EQ(Hearts(), 3);
    EXPECT_EQ(Owned(ZUDAVU), 2);
    EXPECT_EQ(Model().user_attr->heart_last_changed, heartTimer) << "the growing heart goes on growing";

    GiveUp();
    TapOn("BTN_close");
    EXPECT_TRUE(ComesToTheMap());
    EXPECT_EQ(Hearts(), 3);
}

TEST_F(StartPopup, WithoutAHeartTheShopOpensAndNothingIsPaid) {
    Reach(7);
    Calls().userAttr_heart_decr({}, 5, true, false);
    Open();
    TapSlot(ZUDAVU);
    TapOn("BTN_start");
    ASSERT_TRUE(Opens<PopupHeartShop>());
    Picture("no_hearts");

    // As after a purchase.
    Top()->GetParam<std::function<void()>>(PopupHeartShop::EParam::C_FROM_POPUP)();
    Top()->Exit();
    ASSERT_TRUE(Opens());
    EXPECT_TRUE(Control("BTN_selected"));

    TapOn("BTN_start");
    ASSERT_TRUE(Opens<PopupHeartShop>());
    TapOn("BTN_close");
    EXPECT_TRUE(ComesToTheMap());
    EXPECT_EQ(Hearts(), 0);
    EXPECT_EQ(Owned(ZUDAVU), 3);
}

TEST_F(StartPopup, WhatIsEndlessOrAGiftCostsNothingAndNoServerIsNeeded) {
    Reach(12);
    Give("3:20001:1,3:30011:1");
    Device::SetNetworkStatus("NOT_CONNECTED");
    Statics::Instance().stage.Get(12)->ui_mode = 1;
    UseTexts("ko");
    Open();
    TapSlot(ZUDAVU);
    EXPECT_TRUE(Items().IsEquipped(ZUDAVU)) << "it chose itself, and stays";
    EXPECT_TRUE(Control("TXT_title_hard"));
    Wait(0.5);
    Picture("hard_korean");
    Cast<PopupInGameStart>(Top())->SetFerrowAdReward();
    PressPlay();
    EXPECT_EQ(Items().GetItemUsedCount(ZUDAVU) + Items().GetItemUsedCount(FERROW), 2);
    EXPECT_EQ(std::vector({Hearts(), Owned(ZUDAVU), Owned(FERROW)}), std::vector({5, 3, 3}));
}

TEST_F(StartPopup, AnEndlessBoosterThatRunsOutIsPutBack) {
    Reach(12);
    struct Case {
        bool isOpenMeanwhile;
        int owned;
        bool isTapped = false;  // the player puts it back and chooses it again
    };
    for (const auto& [isOpenMeanwhile, owned, isTapped] :
         {Case{true, 3}, Case{false, 3}, Case{false, 3, true}, Case{true, 0}, Case{false, 0}}) {
        if (owned == 0 && Owned(ZUDAVU) > 0) Calls().item_use({}, 11, Json::Object().Set("3001", "3"), false);
        Give("3:30011:1");
        Open();
        if (isTapped) {
            Cast<PopupInGameStart>(Top())->UnselectAllItems();
            EXPECT_FALSE(Items().IsEquipped(ZUDAVU));
            TapSlot(ZUDAVU);
        }
        ASSERT_TRUE(Items().IsEquipped(ZUDAVU));
        if (!isOpenMeanwhile) PopupManager::Instance().Clear();
        Later(TimeSpan::FromHours(1));
        Wait(2.5);
        if (!isOpenMeanwhile) Open();
        EXPECT_FALSE(Items().IsEquipped(ZUDAVU));
        EXPECT_TRUE(Control(owned > 0 ? "BTN_count_base" : "BTN_buy"));
        EXPECT_FALSE(Control("OBJ_infinityItem"));
        PopupManager::Instance().Clear();
    }
}

TEST_F(StartPopup, ABoosterThatCannotBePaidStaysAtHome) {
    Reach(12);
    Open();
    TapSlot(ZUDAVU);
    TapSlot(SKUNK);
    Calls().item_use({}, 11, Json::Object().Set("3001", "3"), false);
    Statics::Instance().offline_action.Get(OfflineAction::ID_USE_ITEM_GAME)->action_type = "GET";
    PressPlay();
    ExpectLog(ELog::ERROR, "2002");
    EXPECT_FALSE(Items().HasUsedItemBefore());
    EXPECT_EQ(Owned(SKUNK), 3);
}

TEST_F(StartPopup, AnEmptySlotLeadsToTheShopAndBack) {
    Open();
    TapSlot(SKUNK);
    ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    EXPECT_EQ(Top()->GetParam<int>(PopupPassiveItemShop::EParam::ITEM_ID), SKUNK);
    TapOn("BTN_close");
    ASSERT_TRUE(Opens());

    // Whoever lacks the coins is on their way to another shop.
    TapSlot(SKUNK);
    ASSERT_TRUE(Opens<PopupPassiveItemShop>());
    Top()->SetParam(PopupPassiveItemShop::CLOSED_BY, std::string(PopupPassiveItemShop::CLOSED_BY_NOT_ENOUGH_CASH));
    Top()->Exit();
    EXPECT_FALSE(Opens());
}

TEST_F(StartPopup, ANewBoosterIsIntroducedUntilThePlayerHasStartedWithIt) {
    Reach(6);
    Calls().userAttr_heart_decr({}, 5, true, false);
    Open();
    Wait(3);
    Picture("tutorial");
    EXPECT_TRUE(Control("Background")->Contains(Control("bubble")->WorldRect().Center()));
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(ComesToTheMap());

    UseTexts("ko");
    Open();
    for (const char* control : {"slot1", "BTN_start"}) TapOn(control);
    Wait(3);
    for (const char* control : {"slot2", "BTN_start", "BTN_close"}) TapOn(control);
    ASSERT_FALSE(Top()->IsClosed());
    EXPECT_FALSE(Items().HasEquippedPassiveItem());
    Cast<PopupInGameStart>(Top())->RefreshItemCounts();  // as a reward does
    TapSlot(ZUDAVU);
    TapSlot(ZUDAVU);
    EXPECT_TRUE(Items().IsEquipped(ZUDAVU));
    Wait(0.5);
    EXPECT_FALSE(Control("bubble")) << "it asks for what is done";
    Picture("tutorial_korean");
    PressPlay();
    EXPECT_EQ(Owned(ZUDAVU), 2);
    EXPECT_EQ(Hearts(), 0);

    Open();
    Wait(3);
    EXPECT_FALSE(Control("dimmedImage"));
    EXPECT_FALSE(Items().IsLockedItem(ZUDAVU));
}

TEST_F(StartPopup, TheFreeBoosterOfAnOfferIsOnlyGivenUpAfterAQuestion) {
    Reach(12);
    for (const char* control : {"slot1", "BTN_close"}) {
        Items().EquipPassiveItem(ZUDAVU, EEquippedBy::POPUP_INDUCE);
        Items().EquipPassiveItem(FERROW, EEquippedBy::FREE_ITEM_BY_POPUP_INDUCE);
        Open();
        TapSlot(FERROW);
        for (const char* answer : {"", "BTN_cancel", "BTN_ok"}) {  // the first is the back key
            EXPECT_EQ(Items().EquippedPassiveItems().size(), 2u);
            TapOn(control);
            ASSERT_TRUE(Opens<PopupInGameLoseFerrow>());
            Picture("lose_ferrow");
            if (*answer) {
                Press(answer);
                continue;
            }
            Top()->OnAndroidBackbutton();
            ASSERT_TRUE(Opens());
        }
        EXPECT_FALSE(Items().HasEquippedPassiveItem());
        EXPECT_EQ(Top()->IsClosed(), control == std::string("BTN_close"));
        PopupManager::Instance().Clear();
    }
}

TEST_F(StartPopup, TheAdvertisementIsExplainedUntilThePlayerHasReadIt) {
    Reach(12);
    Open();
    Top()->transform->Find("Background/OBJ_startNormal")->gameObject->SetActive(false);
    Top()->transform->Find("Background/OBJ_ferrowAd")->gameObject->SetActive(true);
    const Ref<PopupInGameStart> popup = Cast<PopupInGameStart>(Top());
    popup->DisplayFerrowTutoPanel();
    popup->Introduce(
        {}, [](PopupTalkBox& talkBox) { talkBox.Say("NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_1", ""); }, [] {});
    ASSERT_TRUE(Opens<PopupTalkBox>());
    EXPECT_FALSE(GameObject::Find("OBJ_adFerrowTutoCard")) << "an event speaks first";
    Top()->Exit();
    ASSERT_TRUE(Opens());
    EXPECT_TRUE(GameObject::Find("OBJ_adFerrowTutoCard"));
    Picture("advert_explained");
    TapOn("BTN_adFerrowTuto");
    Wait(2);
    Picture("advert");
    TapSlot(FERROW);
    EXPECT_FALSE(Control("BTN_ferrowByAd"));
    TapSlot(FERROW);
    EXPECT_TRUE(Control("BTN_ferrowByAd"));
    TapOn("BTN_startObjFerrow");
    EXPECT_TRUE(WaitUntil(IsPlayable));
}

TEST_F(StartPopup, BeyondTheLastStageThePlayerIsAskedToWait) {
    Model().stage_info->current_stage = 5000;
    bool hasGone = false;
    PopupInGameStart::GoStage([](bool) {}, [&] { hasGone = true; }, {}, true);
    EXPECT_THAT(Shown(), testing::HasSubstr("next update"));
    Press("BTN_confirm");
    EXPECT_TRUE(Opens<PopupAllClear>());
    EXPECT_TRUE(hasGone);
}

// The last goal is met while the player is asked whether to go on.
TEST_F(StartPopup, AStageThatIsWonMeanwhileIsNotLost) {
    Reach(12);
    Open();
    PressPlay();
    const int losses = InGameDataManager::it().GetStageFailCount();
    InGameController::Instance().MissionFinisher()->FailGame(true);
    ASSERT_TRUE(Opens<PopupInGameFail>());
    InGameController::Instance().MissionChecker()->ProcessClear();
    EXPECT_TRUE(WaitUntil([] { return Model().currentStage() == 13 && !Cast<PopupInGameFail>(Top()); }, 10));
    Wait(2);
    EXPECT_EQ(InGameDataManager::it().GetStageFailCount(), losses);
}
