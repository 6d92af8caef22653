#include "events/EventRound.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"

using EventHelper::CoffeeCave;

// Stages bring beans, and only coffee brings points.
static int Collected() { return CoffeeCave::Beans(CoffeeCave::It().GetRaceID()) + CoffeeCave::TotalScore(); }

struct Barista : Headless {
    static void Brew() {
        std::optional<bool> answer;
        Server::Instance().coffee_makeCoffeeAll([&](bool isSuccess) { answer = isSuccess; }, 7, "tuto", false);
        EXPECT_TRUE(WaitUntil([&] { return answer.has_value(); }));
        EXPECT_GT(CoffeeCave::TotalScore(), 0);
    }
};

INSTANTIATE_TEST_SUITE_P(CoffeeCave, EventRound,
                         testing::Values(LiveEvent{.id = CoffeeCave::EVENT_ID,
                                                   .popup = typeid(PopupCoffeeCave),
                                                   .claim = "BTN_reward",
                                                   .points = Collected,
                                                   .claimedRank = CoffeeCave::ClaimedRank,
                                                   .play = Barista::Brew}));
