/*
 * Puts the coffee event through the shared EventRound suite, then checks in played stages what the
 * player is told about beans. The suite gets a row with the event's id, popup type and claim
 * button, one callback that reads the points and one that earns them. The fixture's test serves
 * its own race, backs out of the arrival popups, and plays the same stage twice, first lost and
 * then cleared, returning to the map in between.
 */
#include "engine/interface/Label.h"
#include "events/EventRound.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "stage/display/clear/InGameClearTobble.h"
#include "ui/IndicatorUI.h"

using EventHelper::CoffeeCave;

// Stages bring beans, and only coffee brings points.
static int Collected() { return CoffeeCave::Beans(CoffeeCave::It().GetRaceID()) + CoffeeCave::It().Points(); }

// The callback writes into a local by reference, so Brew has to wait for the answer before it
// returns. A refusal also ends the wait, because only the presence of an answer is tested; the
// points then decide.
struct Barista : Headless {
    static void Brew() {
        std::optional<bool> answer;
        Server::Instance().coffee_makeCoffeeAll([&](bool isSuccess) { answer = isSuccess; }, 7, "tuto", false);
        EXPECT_TRUE(WaitUntil([&] { return answer.has_value(); }));
        EXPECT_GT(CoffeeCave::It().Points(), 0);
    }
};

INSTANTIATE_TEST_SUITE_P(CoffeeCave, EventRound,
                         testing::Values(LiveEvent{.id = CoffeeCave::EVENT_ID,
                                                   .popup = typeid(PopupCoffeeCave),
                                                   .claim = "BTN_reward",
                                                   .points = Collected,
                                                   .play = Barista::Brew}));

// What a player sees of the race without going to the cellar.
class BeansInAStage : public OnEventDays {
protected:
    // Compares the whole text of each label, so a search for "5" is not met by "15".
    template <class Display> static bool Says(const std::string& text) {
        for (const auto& display : GameObject::FindComponents<Display>(true))
            for (const auto& label : display->gameObject->template GetComponentsInChildren<Label>(true))
                if (label->GetText() == text) return true;
        return false;
    }
    // A failed ASSERT leaves only this function; the calling test goes on to its next line.
    static void Play() {
        InGameStarter::Start("STAGE_12", 1);
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
    }
};

TEST_F(BeansInAStage, ItsEndTellsHowManyItHasBrought) {
    if (WantsPictures()) OpenWindow();
    const DateTime today = DateTime::UtcNow().Date();
    // The race starts at the beginning of the current UTC day and ends two days later, so it is
    // running at whatever hour the test starts.
    Json race = Json::Object().Set("id", 40).Set("event_id", CoffeeCave::EVENT_ID).Set("subevent_id", 7);
    race.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
    ServeEvents(Json::Array().Add(race).Write());
    Approach(12);
    // Each poll sends one back press to the top popup, so a whole queue of popups is closed before
    // the stage starts.
    ASSERT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return IsLive() && PopupManager::Instance().hasNoPopup();
    }));

    Play();
    InGameController::Instance().MissionFinisher()->FailGame(false);
    EXPECT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return Says<IndicatorUI>("Coffee beans for trying: 1");
    }));
    Wait(0.4);
    Picture("beans_lost");
    ASSERT_TRUE(WaitUntil(
        [] {
            if (Top()) Top()->OnAndroidBackbutton();
            return IsLive();
        },
        90));

    Play();
    InGameController::Instance().MissionFinisher()->ClearGame();
    EXPECT_TRUE(WaitUntil([] { return Says<InGameClearTobble>("5"); }, 60));
    Wait(0.5);
    Picture("beans_cleared");
}
