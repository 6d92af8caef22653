#include "Setting.h"
#include "app/LoadingManager.h"
#include "data/PTEnums.h"
#include "data/statics/offers/FailItemOffer.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/Input.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Refusal.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/UnseenRewards.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "stage/InGame.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/PlayingBySight.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/InGameClearStar.h"
#include "stage/display/clear/InGameClearTobble.h"
#include "stage/display/grid/UIGridButtonParent.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/LostHeart.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameInduce.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

// In stage 2.
class EndScreens : public PlayingBySight {
protected:
    using OfflineAction = ServerStatics::OfflineAction;
    static constexpr const char* EASY = "goal apple 3\nturns 6";
    static constexpr const char* HOPELESS = "goal apple 900\ngoal pear 1\nturns 1";
    static constexpr int AX = PTEnums::INGAME_AX;

    void Begin(const char* rules) {
        if (!WantsPictures()) Screen::Close();
        Json rows = Json::Array();
        for (const int number : {1, 2, 3}) {
            const std::string id = Text::Format("STAGE_{0}", number);
            std::string text = Text::Format("name {0}\ncolours 1 2 3 4 5\n{1}\nboard\n", id, rules);
            for (int row = 0; row < 7; ++row) text += "    o o o o o o o\n";
            const std::string data = StageFileExporter::ToText(StageText::Read(text).value(), true);
            rows.Add(Json::Object().Set("number", number).Set("id", id).Set("data", data));
        }
        ServeTable("stage", rows.WriteCompact());
        SignIn();
        IndicatorUI::CreateInstance();
        Calls().userAttr_heart_decr({}, 1, true, false);  // a clear gives it back
        ClearStage();
        InGameStarter::Start("STAGE_2", 1);
        ASSERT_TRUE(WaitUntil([] { return bool(Sight::Hint()); }));
        ASSERT_TRUE(WaitUntil([] { return !LayerManager::it().EffectLayer()->IsInitialMotionDisplaying(); }));
    }

    static void SetCash(int cash) {
        const int action = cash > Cash() ? OfflineAction::ID_GET_ITME_GAME : OfflineAction::ID_USE_CASH_SHOP;
        if (cash != Cash()) Offline().UpdateOfflineLog(action, OfflineAction::TYPE_CASH, 0, cash - Cash(), true);
    }
    static void Give(const char* goods) { Offline().GrantAll(OfflineAction::ID_GET_ITEM_SHOP, goods); }
    static InGameDataManager& Record() { return InGameDataManager::it(); }
    static InGameSettingPanel& Gear() { return *LayerManager::it().InGameUI()->SettingPanel(); }
    static std::string BarText(const char* bar) {
        return GameObject::Find(bar)->GetComponentInChildren<Label>()->GetText();
    }

    static bool Closes() {
        return WaitUntil([] { return !Top(); }, 2);
    }

    static void Fail(bool keepPlayable = true) {
        InGameController::Instance().MissionFinisher()->FailGame(keepPlayable);
        ASSERT_TRUE(Opens<PopupInGameFail>());
    }
    static void AskToLeave() {
        TapOn("btnSetting");
        Wait(0.4);
        TapOn("btnEnd");
        ASSERT_TRUE(Opens<PopupInGameExit>());
    }
    // They leave it again without buying.
    static bool IsSentToTheShop() {
        if (!Opens<PopupCashShopV2>()) return false;
        Picture("shop");
        TapOn("BTN_close");
        return WaitUntil([] { return !PopupCashShopV2::Shown(); }, 1);
    }
    static float Darkness() {
        float light = 1;
        for (const char* name : {"canvasDimmedImage", "lossVeil"})
            if (const auto veil = GameObject::Find(name))
                light *= 1 - veil->GetComponent<Image>()->color.a * veil->GetComponent<CanvasGroup>()->alpha;
        return 1 - light;
    }
    static bool IsCelebrating() { return bool(GameObject::Find("starObject")); }
    static int Coins() { return LayerManager::it().EffectLayer()->GetLastPangCollectedCashCount(); }
};

// Cleared

TEST_F(EndScreens, WhatTheSignCountsFliesToTheBarsAndReachesTheServer) {
    constexpr int STAGE_REWARD = 70;
    ServeTable("stage_reward", R"([{"stage_index": 2, "item_ids": "1:0:70"}])");
    Begin(EASY);
    const int cash = Cash(), stars = Model().user_attr->GetStarCount();
    ASSERT_TRUE(PlaysUntil(IsCelebrating));
    Wait(0.9);
    Picture("clear1");
    Wait(1.6);
    TapOn("BTN_next");  // too early to close anything
    Picture("clear2");
    const auto hammer = GameObject::Find("itemRemoveAtInfo")->GetComponent<CanvasGroup>();
    EXPECT_EQ(hammer->alpha, 0) << "Tamsin stands there";
    ASSERT_TRUE(WaitUntil([] { return !InGame::IsGamePlaying; }, 60));
    const int coins = Coins();
    EXPECT_GT(coins, 50);
    EXPECT_EQ(BarText("quenbyObject"), std::to_string(coins + STAGE_REWARD));
    Wait(3);
    Picture("clear3");
    EXPECT_FALSE(Reaches("BTN_skip"));
    EXPECT_FALSE(GameObject::Find("cashUI"));

    TapOn("BTN_next");
    TapOn("BTN_next");
    EXPECT_EQ(BarText("cashUI"), Text::Format("{0:N0}", cash));
    EXPECT_EQ(BarText("starUI"), std::to_string(stars));
    Wait(1.4);
    Picture("clear4");
    Wait(1.1);
    Picture("clear5");
    EXPECT_EQ(BarText("cashUI"), Text::Format("{0:N0}", cash + STAGE_REWARD + coins));
    EXPECT_EQ(BarText("starUI"), std::to_string(stars + 1));

    ASSERT_TRUE(Opens<PopupInGameStart>());
    Picture("clear6");
    EXPECT_TRUE(GameObject::Find("OBJ_purse")) << "the map's bars aren't there";
    EXPECT_FALSE(GameObject::FindComponent<InGameClearStar>());
    EXPECT_FALSE(SoundManager::Instance().IsPlaying("Result_Bill", SoundManager::SFX_UI));
    Pull();
    EXPECT_EQ(Cash(), cash + STAGE_REWARD + coins);
}

TEST_F(EndScreens, BoostersForAClearWaitUntilTheyAreSeen) {
    ServeTable("stage_reward", R"([{"stage_index": 2, "item_ids": "1:0:50,3:3001:2,3:3011:1"}])");
    Begin(EASY);
    ASSERT_TRUE(PlaysUntil(IsCelebrating));
    EXPECT_EQ(UnseenRewards::All(5).items, "3:3001:2,3:3011:1");
    TapOn("BTN_skip");
    ASSERT_TRUE(Opens<PopupSubtitleMissionAllClear>(20));
    EXPECT_FALSE(UnseenRewards::All(1));
    Wait(2);
    Picture("clear_boosters");
    Tap({500, 300});
    Wait(0.3);
    Picture("clear_boosters_fly");
    ASSERT_TRUE(Closes());
    EXPECT_GT(GameObject::Find("topUI")->GetComponent<RectTransform>()->AnchoredPosition().y, 70)
        << "the bars would be alone in the dark";
    EXPECT_TRUE(Opens<PopupInGameStart>(1.5)) << "a dark board holds the player up";
}

TEST_F(EndScreens, SkippingIsQuickAndKeepsACoinForEachMoveLeft) {
    Begin("goal apple 3\nturns 40");
    ASSERT_TRUE(PlaysUntil(IsCelebrating));
    const int movesLeft = Turns().RemainTurn();
    TapOn("BTN_skip");
    ASSERT_TRUE(WaitUntil([] { return !InGame::IsGamePlaying; }, 3));
    EXPECT_GE(Coins(), 50 + movesLeft);
    EXPECT_TRUE(Opens<PopupInGameStart>(5));
}

TEST_F(EndScreens, TheNextStagesPopupStandsInTheEmptyRoomAndHasTheBackKey) {
    Begin(EASY);
    ASSERT_TRUE(PlaysUntil(IsCelebrating));
    Input::PressKey(EKey::BACK);
    Wait(0.5);
    EXPECT_FALSE(Top());
    TapOn("BTN_skip");
    ASSERT_TRUE(Opens<PopupInGameStart>(20));
    EXPECT_EQ(Darkness(), 0);
    const auto floor = InGameBGPainter::Instance()->transform->Find("boardTiles")->GetComponent<MeshRenderer>();
    EXPECT_TRUE(floor->corners.empty()) << "the board was left over";
    EXPECT_FALSE(GameObject::Find("btnSetting"));
    SimplePopup::Alert("BT_OK");
    ASSERT_TRUE(Opens<PopupSimple>());
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(Opens<PopupInGameStart>());
    Input::PressKey(EKey::BACK);
    EXPECT_TRUE(WaitUntil([] { return Scene::IsLoaded("WorldMap") && !LoadingManager::Instance().IsShowing(); }, 10));
}

TEST_F(EndScreens, NobodyIsAskedToLeaveWhileTheirHeartBreaks) {
    Begin(HOPELESS);
    Attempt::Begin("5:0:1");
    Fail();
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<LostHeart>()); }));
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(Opens<PopupInGameStart>());
    EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
}

TEST_F(EndScreens, AServerOutOfReachHoldsNobodyInTheCelebration) {
    Begin(EASY);
    ASSERT_TRUE(
        Model().ParseServerResponse(R"({"data": {"my_team_info": {"id": 12}, "my_team_user_info": {"status": "1"}}})"));
    Order("batch", {Fault::DROP});
    ASSERT_TRUE(PlaysUntil(IsCelebrating));
    TapOn("BTN_skip");
    EXPECT_TRUE(Opens<PopupInGameStart>(20)) << Sight::Describe();
    EXPECT_EQ(Model().currentStage(), 3);
    EXPECT_TRUE(WaitUntil([this] { return std::ranges::count(Paths(), "batch") == 3; }, 5))
        << "a pull, and the team's share, which follows when the server is there";
}

TEST_F(EndScreens, BonusesAndEventPointsAreCountedUp) {
    Begin(EASY);
    Record().SetCurrentUiMode(1);
    EffectLayer& effects = *LayerManager::it().EffectLayer();
    effects.DisplayLevelClear({});
    Wait(2);
    const int coins = Coins(), onSign = std::stoi(BarText("quenbyObject"));
    effects.DisplayBonusCash(12, "Bonus");
    effects.DisplayStageSuccess(false, {}, {});
    GameObject::FindComponent<InGameClearTobble>()->ShowSubRewards(
        {{30, 10, "", "", "panel"}, {8, 8, "", "", "panel"}, {0, 0, "", "", ""}});
    Wait(3.5);
    Picture("bonuses");
    EXPECT_EQ(Coins(), coins + 12);
    EXPECT_EQ(BarText("quenbyObject"), std::to_string(onSign + 12));
    std::vector<std::string> shown;
    for (const auto& label : GameObject::Find("tobbleObject")->GetComponentsInChildren<Label>())
        shown.push_back(label->GetText());
    EXPECT_EQ(shown, (std::vector<std::string>{"30", "x1.5", "8", "", "0"}));
}

TEST_F(EndScreens, AHighLevelStageGivesPointsInPlaceOfTheStar) {
    Begin(EASY);
    InGameStarter::SetHighLevel(true);
    UseSetting("ingame_ranking_score_new", "5,12");
    Record().SetRankingEventLocalData(true);
    Record().SetRankingEventLocalData(true);
    bool hasEnded = false;
    LayerManager::it().EffectLayer()->DisplayLevelClear({});
    Wait(2);
    EXPECT_EQ(BarText("quenbyObject"), std::to_string(Coins())) << "the stage's own gift comes only once";
    LayerManager::it().EffectLayer()->DisplayStageSuccess(false, {}, [&] { hasEnded = true; });
    Wait(2.5);
    Picture("ranking");
    EXPECT_FALSE(GameObject::Find("txtPointTensPlace"));
    EXPECT_EQ(TextOf("txtPointUnitPlace"), "5");
    EXPECT_TRUE(WaitUntil([&] { return hasEnded; }));
    EXPECT_EQ(TextOf("txtPointTensPlace") + TextOf("txtPointUnitPlace"), "12");
    EXPECT_FALSE(GameObject::Find("starUI"));
    InGameStarter::SetHighLevel(false);
}

// Lost

TEST_F(EndScreens, ALostStageStaysDarkFromOnePopupToTheNext) {
    Begin(HOPELESS);
    SetCash(1000);
    Fail();
    TapOn("BTN_buy");
    ASSERT_TRUE(Closes());
    Wait(0.5);
    EXPECT_EQ(Darkness(), 0) << "the player goes on";

    Fail();
    Wait(0.5);
    float least = 1;
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([&] { return least = std::min(least, Darkness()), IsOpen<PopupInGameStart>(); }, 10));
    EXPECT_NEAR(least, 0.6, 0.01);
    EXPECT_FALSE(Top()->transform->Find("Dimmed")->GetComponent<Image>()->IsEnabled())
        << "it would be darker than before";
}

TEST_F(EndScreens, AStageThatIsLeftStaysDarkUntilTheNextAttempt) {
    Begin(HOPELESS);
    OpenWindow(284, 160);
    Template::FromText("Champion", "Champion:  pos=-30,30  size=60\n  Image")
        ->Instantiate(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get());
    const auto lightInTheCorner = [] {
        const auto picture = TakePicture();
        return int(picture->Pixels()[size_t(picture->Width() * 5 - 5)] >> 8 & 255);
    };
    const int light = lightInTheCorner();
    AskToLeave();
    TapOn("BTN_quit");
    Wait(0.2);  // for the veil
    float least = 1;
    ASSERT_TRUE(WaitUntil([&] { return least = std::min(least, Darkness()), IsOpen<PopupInGameStart>(); }, 10));
    EXPECT_NEAR(least, 0.6, 0.01);

    ASSERT_TRUE(Opens<PopupInGameStart>());
    EXPECT_LT(lightInTheCorner(), light / 2) << "whoever stands there would light up";
    TapOn("BTN_start");
    ASSERT_TRUE(WaitUntil([] { return !Top() && !LoadingManager::Instance().IsShowing() && Sight::Hint(); }, 20));
    EXPECT_EQ(Darkness(), 0);
}

TEST_F(EndScreens, EachContinueCostsMoreUpToTheFifth) {
    Begin(HOPELESS);
    SetCash(9500);
    Give("3:3011:2");
    const int axes = InGameItemManager::OwnedCount(AX);
    Record().AddUsedAxItemCount();
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameFail>));
    Wait(1.2);
    Picture("fail");
    for (const int price : {1000, 1200, 1500, 1700, 2000, 2000}) {
        if (!Top()) Fail();
        const int cash = Cash();
        EXPECT_EQ(TextOf("TXT_price"), Text::Format("{0:N0}", price));
        TapOn("BTN_buy");
        ASSERT_TRUE(Closes());
        EXPECT_EQ(Cash(), cash - price);
        EXPECT_EQ(Turns().RemainTurn(), 5);
    }
    EXPECT_TRUE(PlaysUntil([] { return Turns().RemainTurn() == 4; }));
    Pull();
    EXPECT_EQ(Cash(), 100);
    EXPECT_EQ(InGameItemManager::OwnedCount(AX), axes - 1);
    EXPECT_EQ(InGameItemManager::OwnedCount(10005), 0);
}

TEST_F(EndScreens, WithoutTheCoinsOnlyAnOwnedContinueHelps) {
    Begin(HOPELESS);
    SetCash(999);
    Give("3:10001:1");
    Fail();
    TapOn("BTN_buy");
    ASSERT_TRUE(Closes());
    EXPECT_EQ(InGameItemManager::OwnedCount(10001), 0);

    Fail();
    TapOn("BTN_buy");
    EXPECT_TRUE(IsSentToTheShop());
    ASSERT_TRUE(Opens<PopupInGameFail>());
    Input::PressKey(EKey::BACK);  // says nothing
    Wait(1);
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    EXPECT_EQ(Cash(), 999);
    EXPECT_EQ(Record().GetStageFailCount(), 1);
}

TEST_F(EndScreens, ARefusedPaymentGivesNoMoves) {
    Begin(HOPELESS);
    SetCash(5000);
    Record().AddUsedAxItemCount();
    Statics::Instance().offline_action.Remove(OfflineAction::ID_USE_CASH_SHOP);
    Fail();
    TapOn("BTN_buy");
    ExpectLog(ELog::ERROR, "offline_action");
    TapOn("BTN_confirm");
    ASSERT_TRUE(Opens<PopupInGameFail>());
    EXPECT_EQ(Cash(), 5000);
    EXPECT_EQ(Record().GetUsedAxItemCount(), 1);
    EXPECT_EQ(InGameItemManager::it().GetItemUsedCount(PTEnums::INGAME_PLUS_TURN), 0);
}

TEST_F(EndScreens, ABoardWithoutMovesOffersNoContinue) {
    Begin(HOPELESS);
    Fail(false);
    Wait(0.3);
    Picture("stuck");
    EXPECT_FALSE(Reaches("BTN_buy"));
    TapOn("BTN_confirm");
    EXPECT_TRUE(Opens<PopupInGameStart>());
}

TEST_F(EndScreens, TimeStandsStillDuringTheQuestionAndAContinueGivesFiveSeconds) {
    Begin("goal apple 900\nseconds 4");
    SetCash(1000);
    Move();
    Wait(0.5);
    AskToLeave();
    const float left = Turns().RemainTime();
    Wait(5);
    EXPECT_EQ(Turns().RemainTime(), left);
    TapOn("BTN_continue");
    ASSERT_TRUE(Opens<PopupInGameFail>(20));
    Wait(1);
    Picture("fail_time");
    TapOn("BTN_buy");
    ASSERT_TRUE(Closes());
    EXPECT_NEAR(Turns().RemainTime(), 5, 0.1);
    EXPECT_TRUE(Opens<PopupInGameFail>(20)) << "and the time runs out again";
}

TEST_F(EndScreens, TheOfferEquipsWhatThePlayerOwnsOrBuys) {
    using enum InGameItemManager::EEquippedBy;
    Begin(HOPELESS);
    InGameItemManager& items = InGameItemManager::it();
    const auto offer = [](int package, int ferrow) {
        const auto row = std::make_shared<ServerStatics::FailItemOffer>();
        *row = {.title = "POPUP_FAIL_TITLE", .item_package_id = package, .bonus_ferrow = ferrow};
        PopupManager::Instance().Show<PopupInGameInduce>({{PopupInGameInduce::EParam::TARGET, row}});
        ASSERT_TRUE(Opens<PopupInGameInduce>());
    };
    Calls().item_use({}, 2, Json::Object().Set("3001", InGameItemManager::OwnedCount(3001)), false);
    SetCash(2799);
    offer(30012, 1);
    Picture("offer");
    EXPECT_EQ(TextOf("TXT_oldPrice") + " " + TextOf("TXT_discountedPrice"), "3,500 2,800");
    Drain();
    EXPECT_EQ(LastArguments("logs/stats").Get("msg"), "ingame_fail_item_offer");
    TapOn("BTN_buy");
    EXPECT_TRUE(IsSentToTheShop());
    SetCash(2800);
    TapOn("BTN_buy");
    ASSERT_TRUE(Closes());
    EXPECT_EQ(Cash(), 0);
    EXPECT_EQ(InGameItemManager::OwnedCount(3001), 5);
    EXPECT_EQ(items.GetEquippedItemSource(3001), POPUP_INDUCE);
    EXPECT_EQ(items.GetEquippedItemSource(3004), FREE_ITEM_BY_POPUP_INDUCE);

    items.ClearEquippedPassiiveItem();
    offer(30011, 0);
    EXPECT_FALSE(Reaches("BTN_buy"));
    TapOn("BTN_use");
    ASSERT_TRUE(Closes());
    EXPECT_EQ(items.EquippedPassiveItems().size(), 1u);

    offer(7, 0);
    ExpectLog(ELog::ERROR, "valid item_package is NOT exist");
    EXPECT_FALSE(Reaches("BTN_buy") || Reaches("BTN_use"));
}

// Given up

TEST_F(EndScreens, WhatThePlayerGetsDuringAnOfferIsNotSoldToThem) {
    Begin(HOPELESS);
    if (const int owned = InGameItemManager::OwnedCount(3001))
        Calls().item_use({}, 2, Json::Object().Set("3001", Text::From(owned)), false);
    const auto row = std::make_shared<ServerStatics::FailItemOffer>();
    *row = {.title = "POPUP_FAIL_TITLE", .item_package_id = 30012};
    PopupManager::Instance().Show<PopupInGameInduce>({{PopupInGameInduce::EParam::TARGET, row}});
    ASSERT_TRUE(Opens<PopupInGameInduce>());
    EXPECT_TRUE(Reaches("BTN_buy"));
    Give("3:3001:1");
    EXPECT_TRUE(Reaches("BTN_use") && !Reaches("BTN_buy"));
    Top()->Exit();
    ASSERT_TRUE(Closes());

    Fail();
    const int coins = Cash();
    Give("3:20001:1,1:0:5");
    EXPECT_EQ(TextOf("TXT_hearts"), "∞");
    EXPECT_EQ(TextOf("TXT_coins"), Text::Format("{0:N0}", coins + 5));
}

TEST_F(EndScreens, TheGearSwitchesTheSoundsAndFoldsAway) {
    Begin(HOPELESS);
    TapOn("btnSetting");
    Wait(0.1);
    TapOn("btnBgSoundOn");  // it is still sliding
    Wait(0.4);
    EXPECT_FALSE(SoundManager::Instance().IsBGMOn());
    EXPECT_FALSE(GameObject::Find("btnBgSoundOn"));
    Picture("pause");
    TapOn("btnEffectSoundOn");
    EXPECT_FALSE(SoundManager::Instance().IsSFXOn());
    TapOn("btnFold");
    TapOn("btnSetting");  // in mid-fold
    Wait(0.4);
    TapOn("btnBgSoundOff");
    EXPECT_TRUE(SoundManager::Instance().IsBGMOn());
    EXPECT_TRUE(Reaches("btnEffectSoundOff"));

    LayerManager::it().InGameUI()->SetUIButtonTouchable(false);
    TapOn("btnSetting");
    Wait(0.4);
    for (const char* part : {"bgImage", "btnBgSoundOn", "btnEffectSoundOff", "btnEnd"})
        EXPECT_FALSE(GameObject::Find(part)) << part;
}

TEST_F(EndScreens, TheButtonOfAnEventThatIsOverLeavesTheRow) {
    Begin(HOPELESS);
    const auto row = GameObject::FindComponent<UIGridButtonParent>();
    row->AddGridButton(EGridButtonID::QUILLON);
    Wait(1.1);
    EXPECT_FALSE(GameObject::FindComponent<UIGridButtonBase>());
}

TEST_F(EndScreens, LeavingIsAskedAndQuittingInMidMoveLeadsToAnotherTry) {
    Begin("goal apple 900\ngoal pear 30\nturns 9");
    AskToLeave();
    Picture("exit");
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(Closes());
    EXPECT_FALSE(Gear().PanelOpened());
    EXPECT_EQ(Record().GetStageQuitCount(), 0);

    Give("3:3011:2");
    const int axes = InGameItemManager::OwnedCount(AX);
    Record().AddUsedAxItemCount();
    Record().AddUsedAxItemCount();
    Move();
    Input::PressKey(EKey::BACK);
    TapOn("BTN_quit");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    InGameController::Instance().MissionChecker()->ProcessClear();
    EXPECT_FALSE(InGameController::Instance().MissionChecker()->IsClearOrFail()) << "the last goal is met too late";
    EXPECT_EQ(Record().GetStageQuitCount(), 1);
    EXPECT_EQ(InGameItemManager::OwnedCount(AX), axes - 2);
    TapOn("BTN_start");
    ASSERT_TRUE(WaitUntil([] { return !Top() && Sight::Hint(); }));
    EXPECT_TRUE(PlaysUntil([] { return Turns().RemainTurn() == 7; }));
    AskToLeave();
}

TEST_F(EndScreens, AxesThatAreRefusedDoNotHoldAPlayerWithoutHeartsFromTheMap) {
    Begin(HOPELESS);
    Calls().userAttr_heart_decr({}, Model().user_attr->heart, true, false);
    Record().AddUsedAxItemCount();
    Statics::Instance().offline_action.Remove(OfflineAction::ID_USE_ITEM_GAME);
    AskToLeave();
    TapOn("BTN_quit");
    for (int alert = 0; alert < 3; ++alert) TapOn("BTN_confirm");
    ExpectLog(ELog::ERROR, "offline_action");
    EXPECT_TRUE(WaitUntil([] { return Scene::IsLoaded("WorldMap") && !LoadingManager::Instance().IsShowing(); }, 10));
    EXPECT_EQ(Record().GetUsedAxItemCount(), 1);
}

TEST_F(EndScreens, AStageThatIsLostDuringTheQuestionEndsOnce) {
    Begin(HOPELESS);
    Move();
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(
        WaitUntil([] { return InGameController::Instance().Flow()->CurrentStatus() == EInGameFlowState::FAIL; }));
    TapOn("BTN_quit");
    ASSERT_TRUE(Opens<PopupInGameFail>());
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    EXPECT_EQ(Record().GetStageQuitCount() + Record().GetStageFailCount(), 1);
}
