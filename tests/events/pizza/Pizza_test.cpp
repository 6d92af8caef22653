#include "events/pizza/Pizza.h"

#include "Setting.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/Statics.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "events/EventRound.h"
#include "events/pizza/PopupPizzaDron.h"
#include "events/pizza/PrefabPizzaDronCell.h"
#include "events/pizza/UIBookmarkPizza.h"
#include "events/quillon/QuillonTutorial.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::Pizza;

constexpr int ROUND = 7;

class PizzaEvent : public OnEventDays {
protected:
    PizzaEvent() {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 35, "event_id": 35, "subevent_id": 7}])");
    }
    static void Knows() { Server::Instance().userflag_update({}, UserFlagExtension::PIZZA_DRON_TUTORIAL, "1", false); }
    static Ref<UIBookmarkPizza> OpenBookmark() {
        PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
        EXPECT_TRUE(Meets<PopupInGameStart>());
        return GameObject::FindComponent<UIBookmarkPizza>();
    }
    static void CloseStart() {
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup() && IsLive(); }, 20));
    }
};

TEST_F(PizzaEvent, TheDroneGrowsWithEachWinAndIsLostWithAStage) {
    Approach();
    Knows();
    ASSERT_TRUE(WaitUntil(IsLive));
    for (int wins = 1; wins <= 2; ++wins) {
        Visit(true);
        ASSERT_TRUE(WaitUntil(IsLive, 60));
        EXPECT_EQ(Pizza::It().GetGauge(), wins);
    }
    const auto bookmark = OpenBookmark();
    ASSERT_TRUE(bookmark);
    Wait(0.3);
    Picture("pizza_levelup");
    Wait(2);
    Picture("pizza_bookmark");
    CloseStart();

    Visit(false);
    ASSERT_TRUE(WaitUntil(IsLive, 60));
    EXPECT_EQ(Pizza::It().GetGauge(), 0);
    EXPECT_EQ(UserFlagExtension::GetText("pizza_dirty"), "-1");
}

// Whoever leaves the game in the middle of a stage has lost it.
TEST_F(PizzaEvent, AStageThatNeverEndedCostsTheDrone) {
    Approach();
    ASSERT_TRUE(WaitUntil(IsLive));
    Pizza::It().SetBackupData(ROUND, 3);
    Pizza::It().SetPowerDirty(ROUND);
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    Pizza& pizza = Pizza::It();
    EXPECT_EQ(pizza.GetGauge(), 0);

    Json calls = Json::Array();
    pizza.UpdateClear(calls, true);
    EXPECT_EQ(pizza.GetGauge(), 0) << "it began before the round";
    pizza.SetPowerDirty(ROUND);
    pizza.UpdateClear(calls, true);
    EXPECT_EQ(pizza.GetGauge(), 1);
}

TEST_F(PizzaEvent, ThePopupMarksThePlayersLevel) {
    Approach();
    ASSERT_TRUE(WaitUntil(IsLive));
    Pizza::It().SetBackupData(ROUND, 7);
    PopupManager::Instance().Show<PopupPizzaDron>();
    ASSERT_TRUE(Meets<PopupPizzaDron>());
    const auto cells = Top()->gameObject->GetComponentsInChildren<PrefabPizzaDronCell>();
    ASSERT_EQ(cells.size(), 5u);
    EXPECT_EQ(cells.back()->RT_cursorPos->transform->ChildCount(), 1);
    Picture("pizza_popup");
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }));
}

TEST_F(PizzaEvent, QuillonsLessonWaitsUntilThePlayerHasSeenTheDrones) {
    ServeEvents(R"([{"id": 35, "event_id": 35, "subevent_id": 7}, {"id": 38, "event_id": 38, "subevent_id": 7}])");
    ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their tutorial would come first
    Approach(25);
    ASSERT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return IsLive() && PopupManager::Instance().hasNoPopup();
    }));
    const auto isLesson = [] {
        const auto lesson = GameObject::FindComponent<QuillonTutorial>();
        return lesson && lesson->gameObject->IsActive();
    };
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    ASSERT_TRUE(Meets<PopupTalkBox>());
    ASSERT_TRUE(WaitUntil([] {
        Tap({500, 300});
        return IsOnTop(typeid(PopupPizzaDron));
    }));
    Wait(1);
    EXPECT_FALSE(isLesson());
    Press("BTN_close");
    EXPECT_TRUE(WaitUntil(isLesson, 5));
}

struct DroneSetting {
    const char* text;
    int gauge, pizzas, propellers;
};

TEST(PizzaDrone, TakesWhatTheServerSays) {
    const DroneSetting cases[] = {{"{1:0},{1:2},{2:2},{2:4},{3:4}", 0, 1, 0},
                                  {"{1:0},{1:2},{2:2},{2:4},{3:4}", 6, 3, 4},
                                  {"{1:0},{2:3}", 4, 2, 3},
                                  {"{1:0}, {2:3} ,{5:5}", 1, 2, 3},
                                  {"", 2, 0, 0},
                                  {"{pizza}", 0, 0, 0},
                                  {"{-2:4}", 0, 0, 4}};
    for (const auto& [text, gauge, pizzas, propellers] : cases) {
        UseSetting("pizza_dron_set", text);
        const Pizza::Load load = Pizza::Loads()[size_t(Pizza::LevelOf(gauge))];
        EXPECT_EQ(load.pizzas, pizzas) << text << " at " << gauge;
        EXPECT_EQ(load.propellers, propellers) << text << " at " << gauge;
    }
    Statics::Instance().systems.Clear();
}

}  // namespace
