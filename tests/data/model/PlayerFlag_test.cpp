#include "data/model/PlayerFlag.h"

#include "Headless.h"
#include "data/model/ServerModel.h"

namespace {

constexpr PlayerFlag<int> TAKEN{"free_offer_{0}"};
constexpr PlayerFlag<bool> IS_KNOWN{"TUTORIAL"};
constexpr RoundFlag<int> POINTS{"PERMANENT_{0}"};
constexpr RoundFlag<bool> IS_PAID{"PUNCH_PAID", EKeyOf::ONE_EVENT};

using PlayerFlags = Headless;

TEST_F(PlayerFlags, AreReadAnewEachTimeSinceAnotherDeviceMayHaveChangedThem) {
    auto& flags = ServerModel::Instance().user_flag_set;
    POINTS.In({31, 7}).Set(50);
    TAKEN.Of(3).Set(2);
    EXPECT_EQ(UserFlagExtension::GetText("PERMANENT_31"), "7_50");
    EXPECT_EQ(UserFlagExtension::GetText("free_offer_3"), "2");

    UserFlagExtension::Set(flags, "PERMANENT_31", "7_20");  // as an answer brings it
    EXPECT_EQ(POINTS.In({31, 7}).Get(), 20);
    UserFlagExtension::Set(flags, "PERMANENT_31", "17_4");
    EXPECT_EQ(POINTS.In({31, 7}).Get(-1), -1);
    flags.Clear();
    EXPECT_FALSE(TAKEN.Of(3).Has());
}

TEST_F(PlayerFlags, OfAYesAreReadInAllTheWaysInWhichTheyWereWritten) {
    for (const char* yes : {"1", "done", "TRUE", "2026-12-28"}) {
        UserFlagExtension::Write("TUTORIAL", yes);
        EXPECT_TRUE(IS_KNOWN.Get()) << yes;
    }
    for (const char* no : {"", "0", "False"}) {
        UserFlagExtension::Write("TUTORIAL", no);
        EXPECT_FALSE(IS_KNOWN.Get()) << no;
    }
    IS_PAID.In(7).Set(true);
    EXPECT_TRUE(IS_PAID.In(7).Get());
    EXPECT_FALSE(IS_PAID.In(8).Get());
}

}  // namespace
