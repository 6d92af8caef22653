/*
 * Reads outages from short texts and checks which requests they hit. A text names the failure, the
 * request, which of its occurrences is hit, and what follows. Next gives the fate of one call
 * after another, so their order matters.
 */
#include "tools/journey/Outage.h"

#include <gmock/gmock.h>

using enum Outage::EFailure;

TEST(Outages, TakeTheNamedRequestAndThoseAfterIt) {
    struct Case {
        const char* text;
        std::vector<Outage::EFailure> failures;  // of these requests
    };
    const std::vector<std::vector<std::string>> requests = {
        {"init"}, {"punch", "userflag"}, {"userflag"}, {"init"}, {"init"}};
    // In "lost:userflag:2:0:quit" the second call with userflag is the third of all, and no later
    // one suffers. In "refused:punch:1:2:close" the first punch is refused and the two calls after
    // it never arrive.
    for (const Case& one :
         {Case{"none", {NONE, NONE, NONE, NONE, NONE}}, Case{"lost:userflag:2:0:quit", {NONE, NONE, LOST, NONE, NONE}},
          Case{"refused:punch:1:2:close", {NONE, REFUSED, NEVER_ARRIVES, NEVER_ARRIVES, NONE}},
          Case{"failed:userflag:1:0:close", {NONE, SERVER_FAILS, SERVER_FAILS, NONE, NONE}}}) {
        Outage outage(one.text);
        ASSERT_TRUE(outage.IsReadable()) << one.text;
        std::vector<Outage::EFailure> failures;
        for (const auto& calls : requests) failures.push_back(outage.Next(calls));
        EXPECT_EQ(failures, one.failures) << one.text;
    }
    // Occurrences count from one, so 0 is refused, as are a negative number and an unknown ending.
    for (const char* text : {"", "lost", "none:1", "closed:paid:0:0", "closed:seen:1:0", "closed:paid:1",
                             "lost:init:0:0:quit", "lost:init:1:-1:quit", "lost:init:1:0:run"})
        EXPECT_FALSE(Outage(text).IsReadable()) << text;
}

TEST(Outages, CloseTheGameAtAReward) {
    Outage outage("closed:shown:2:1.5");
    ASSERT_TRUE(outage.IsReadable());
    // Only "shown" counts here: the payments between don't bring the second one nearer.
    for (const char* moment : {"shown", "paid", "paid"}) outage.OnReward(moment);
    EXPECT_FALSE(outage.HasBegun());
    outage.OnReward("shown");
    EXPECT_TRUE(outage.HasBegun());
    EXPECT_EQ(outage.SecondsToQuit(), 1.5);
}
