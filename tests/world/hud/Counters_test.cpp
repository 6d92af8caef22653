#include "data/model/records/UserAttr.h"
#include "shop/PopupCashShopV2.h"
#include "shop/PopupHeartShop.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/Hud.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/TopGameCenterUI.h"
#include "world/hud/TopHeartUI.h"
#include "world/hud/TopNormalJuiceUI.h"

TEST_F(Hud, CountersFollowThePlayersGoodsAndWhatLandsOnThem) {
    ShowMap();
    const auto width = [&] { return Part<RectTransform>("Coins")->Size().x; };
    const char* clink = "UI_Immediately_Complete";
    Tell(TopCoinUI::MessageUpdateCount{7, false});
    EXPECT_EQ(Digits("Coins/Count"), "7");
    EXPECT_EQ(width(), 180);
    EXPECT_FALSE(Sounds(clink));

    TopCoinUI::skipRewardSfx = true;
    Tell(TopCoinUI::MessageUpdateCount{1234567, true});
    TopCoinUI::skipRewardSfx = false;
    EXPECT_EQ(Digits("Coins/Count"), "1c234c567");
    EXPECT_EQ(StateOf("Coins"), "CustomGetHud");
    EXPECT_GT(width(), 250);
    EXPECT_FALSE(Sounds(clink));

    Tell(TopNormalJuiceUI::MessageUpdateCount{9, true});
    EXPECT_EQ(Digits("Stars/Count"), "9");
    EXPECT_TRUE(Sounds("UI_Star_Number"));

    ClearStage();
    EXPECT_EQ(Digits("Stars/Count"), "1");
    EXPECT_EQ(Text::Replace(Digits("Coins/Count"), "c", ""), Text::From(Model().user_attr->cash));
    EXPECT_TRUE(Sounds(clink));

    Vector3 target;
    Tell(CanvasDepthChanger::MessagePosition{CanvasDepthChanger::E_CANVAS_ID::Star, [&](Vector3 at) { target = at; }});
    EXPECT_EQ(target, Part("Stars/Icon")->transform->Position());
}

TEST_F(Hud, TheHeartTimerRunsUntilTheHeartsAreFull) {
    ServeTable("systems", SettingsWith({{"heart_time", "1800"}}));
    ShowMap();
    const auto hearts = [&] { return Digits("HeartCount") + " " + Digits("Lives/Count"); };
    EXPECT_EQ(hearts(), "5 f");
    Calls().userAttr_heart_decr({}, 1, true, false);
    Later(TimeSpan::FromSeconds(100));
    Frames(1);
    EXPECT_THAT(hearts(), testing::MatchesRegex("4 28d(19|2[01])"));

    Tell(TopHeartUI::MessageUpdateCount{5, true, 0});
    EXPECT_EQ(hearts(), "5 f");
    Later(TimeSpan::FromMinutes(30));
    Wait(1.1);
    EXPECT_EQ(hearts(), "5 f");
    EXPECT_TRUE(IsOn("Lives/Full") && !IsOn("Lives/Count"));
    Picture("full");

    Calls().userAttr_heart_decr({}, 1, true, false);
    Model().user_attr->heart_last_changed =
        Text::From(std::int64_t(Model().serverTime().AddHours(5).UnixMilliseconds()));
    Wait(1.1);
    EXPECT_EQ(hearts(), "4 f") << "the heart was spent by a clock that was ahead";
    EXPECT_TRUE(!IsOn("Lives/Full") && IsOn("Lives/Count"));
    Picture("wrong_clock");

    TapPart("Lives");
    EXPECT_TRUE(Opens<PopupHeartShop>());
}

TEST_F(Hud, EndlessHeartsShowTheirOwnTime) {
    ShowMap();
    Offline().GrantAll(1004, "3:20001:1,3:20001:1");
    Frames(1);
    const auto scale = [&] { return Part("Lives/Count")->transform->LocalScale().x; };
    EXPECT_TRUE(IsOn("Endless") && !IsOn("Normal"));
    EXPECT_THAT(Digits("Lives/Count"), testing::MatchesRegex("0(1d59d5.|2d00d00)"));
    EXPECT_EQ(scale(), 0.75f);

    Tell(TopHeartUI::ShowEventBanner{true, "Heart party!", "start"});
    Tell(TopCoinUI::MessageEventBanner{true, "", "start"});
    Tell(TopCoinUI::MessageNewOffer{true});
    Wait(0.5);
    Picture("endless");
    EXPECT_EQ(Part<Label>("Lives/Balloon/Sign/Text")->GetText(), "Heart party!");
    hud->SetWorldMapUI(true, false, false);
    EXPECT_EQ(StateOf("Lives/Balloon") + " " + StateOf("Coins/Balloon"), "hide hide");

    Later(TimeSpan::FromMinutes(121));  // asleep over the last hour
    Wait(1.1);
    EXPECT_TRUE(!IsOn("Endless") && IsOn("Normal"));
    EXPECT_EQ(Digits("Lives/Count"), "f");
    EXPECT_EQ(scale(), 1);
}

TEST_F(Hud, TheShopLeadsBackToThePopupBeforeTheStage) {
    ShowMap();
    TapPart("BTN_stage");
    ASSERT_TRUE(Opens<PopupInGameStart>());
    const auto first = Top();
    Wait(0.6);
    Part<TopCoinUI>("Coins")->OnClick();
    ASSERT_TRUE(Opens<PopupCashShopV2>());
    EXPECT_FALSE(first);
    Top()->Exit();
    EXPECT_TRUE(Opens<PopupInGameStart>());
}

TEST_F(Hud, AFoldOfTheGameServicesTurnsRoundWhereItIs) {
    ShowMap();
    EXPECT_FALSE(IsOn("GameServices")) << "this device has none";
    Part("GameServices")->SetActive(true);
    const auto services = Part<TopGameCenterUI>("GameServices");
    TapPart("BTN_toggle");
    EXPECT_EQ(StateOf("GameServices"), "Close") << "the sign-in has failed";

    services->SetToggle(true);
    Wait(0.05);
    services->SetToggle(false);
    EXPECT_NEAR(Part<Animator>("GameServices")->NormalizedTime(), 0.75, 0.1);
}
