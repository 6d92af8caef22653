/*
 * Checks for five races that the points of a stage reach the server exactly once, whatever happens
 * to the request that carries them. Each test measures what one clear brings, loses some batches
 * on purpose, and then expects that amount times the number of clears. The points have to outlast
 * a restart, a time without a network and the end of the race.
 */
#include "events/shared/StagePoints.h"

#include "Setting.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "events/RaceDays.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/punch/Punch.h"
#include "events/royale/DiradAdizuz.h"
#include "events/taco_racing/TacoRacing.h"

namespace {

using namespace EventHelper;

struct Race {
    const char* name;
    // A function and not a reference, so that the table of races below can be built without
    // creating the race itself.
    GroupRace& (*it)();
    int (*counted)();  // of what the stages have brought, as the server last told it
    int waiting;       // before a stage, from one without a network: not all bring something without a board
};

// The name becomes part of the test's name through PrintToStringParamName, so it has to be unique
// and made of letters, digits or underscores.
std::ostream& operator<<(std::ostream& out, const Race& race) { return out << race.name; }

class StagePointsOf : public RaceDays, public testing::WithParamInterface<Race> {
protected:
    static constexpr int FIRST_STAGE = 20;

    static GroupRace& It() { return GetParam().it(); }

    void Clear() {
        UseSetting("punch_start_power_level", "3");  // each stage brings as much
        Reach(++stage);
        const int waiting = GetParam().waiting;
        // Added to what is there already, since points of an earlier stage may still wait to be
        // sent.
        if (waiting > 0) It().SetProgressData(RACE, It().GetProgressData(RACE) + waiting, false);
        Clears();
    }
    void StartAnew() {
        Wait(0.5);  // until the last answer is in the cache
        Kill();
        ComeBack(It(), stage);
    }
    // The result of the first call is dropped; it is there to bring the model up to date before
    // counted reads it.
    int Counted() {
        PointsOnServer();
        return GetParam().counted();
    }
    int stage = FIRST_STAGE;
};

TEST_P(StagePointsOf, CountOnceWhateverIsLostAndWhateverComesNext) {
    Begin(It(), stage);
    Arrives();
    Clear();
    const int each = Counted();
    ASSERT_GT(each, 0);
    int clears = 1;

    const std::pair<const char*, std::function<void()>> pastimes[] = {
        {"the map", [&] { Arrives(); }},
        {"the next stage",
         [&] {
             Clear();
             ++clears;
         }},
        {"a new start", [&] { StartAnew(); }},
        {"a new start without a network, and a stage",
         [&] {
             StartAnew();
             SetOnline(false);
             Clear();
             ++clears;
             Kill();
             SetOnline(true);
             ComeBack(It(), stage);
             Arrives();
         }},
    };
    // The rounds build on each other without a reset, so one point too many would show in each
    // later check. Two faults with four pastimes make 8 faulty clears, two pastimes add a clear of
    // their own each time, and with the first that makes 13 in the end.
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY})
        for (const auto& [name, pass] : pastimes) {
            SCOPED_TRACE(Text::Format("fault {0}, then {1}", int(fault), name));
            Order("batch", {fault});
            GivingUp([&] { Clear(); });
            ++clears;
            pass();
            EXPECT_EQ(Counted(), each * clears);
        }
}

TEST_P(StagePointsOf, OfTheLastEveningCountAfterTheEnd) {
    Begin(It(), stage);
    Clear();
    const int each = Counted();
    Order("batch", {Fault::DROP});
    GivingUp([&] { Clear(); });
    SetOnline(false);
    Clear();
    Frames(40, HOUR);
    // Otherwise the rest would only repeat what holds during the race.
    ASSERT_FALSE(It().IsActive());
    Kill();
    SetOnline(true);
    ComeBack(It(), stage);
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        Order("batch", {fault});
        GivingUp([&] { Arrives(); });
    }
    // Three clears are due: one that went through, one dropped and one without a network. The
    // second arrival proves that nothing is sent twice.
    for (int arrival = 0; arrival < 2; ++arrival) {
        Arrives();
        EXPECT_EQ(Counted(), each * 3);
    }
}

int BeansInTheCellar() { return CoffeeCave::Beans(7); }
int OwnGoal() {
    const auto own = ServerModel::Instance().royale_private_info;
    return own ? ExtensionMethod::IntValue(own->cnt) : 0;
}
template <class T> GroupRace& The() { return T::It(); }
template <class T> int PointsOf() { return T::It().Points(); }

// Royale is counted by the own goal, because no test here joins a team.
INSTANTIATE_TEST_SUITE_P(Each, StagePointsOf,
                         testing::Values(Race{"punch", The<Punch>, PointsOf<Punch>, 0},
                                         Race{"hero", The<Hero>, PointsOf<Hero>, 0},
                                         Race{"taco", The<TacoRacing>, PointsOf<TacoRacing>, 28},
                                         Race{"royale", The<DiradAdizuz>, OwnGoal, 690},
                                         Race{"coffee", The<CoffeeCave>, BeansInTheCellar, 0}),
                         testing::PrintToStringParamName());

}  // namespace
