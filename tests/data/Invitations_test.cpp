/*
 * Checks when an invitation may be shown as the player arrives, over three arrivals on one day
 * from stage 5 and then on the day after.
 */
#include "data/Invitations.h"

#include "events/EventRows.h"

using Inviting = EventRows;

TEST_F(Inviting, OneAtAnArrivalNobodyTwiceADayAndNoneBeforeStageFive) {
    SignIn(4);
    Invitations::BeginArrival();
    EXPECT_FALSE(Invitations::Take("cards"));
    EXPECT_FALSE(Invitations::IsFreeToday("cards"));

    struct Asked {
        const char* who;
        bool isGranted;
    };
    // The order of asking decides within an arrival. The team is refused on the first without
    // losing its day, so it is granted on the second; on the third both are used up and coffee
    // gets the turn.
    const std::vector<Asked> arrivals[] = {{{"cards", true}, {"team", false}},
                                           {{"cards", false}, {"team", true}},
                                           {{"cards", false}, {"team", false}, {"coffee", true}}};
    Reach(5);
    for (const auto& arrival : arrivals) {
        Invitations::BeginArrival();
        for (const auto& [who, isGranted] : arrival) EXPECT_EQ(Invitations::Take(who), isGranted) << who;
    }
    EXPECT_FALSE(Invitations::IsFreeToday("coffee"));
    // 24 times 3600 is 86400, the seconds of a whole day, so the date changes whatever the hour
    // was.
    Frames(24, 3600);
    EXPECT_TRUE(Invitations::IsFreeToday("coffee")) << "a new day";
}
