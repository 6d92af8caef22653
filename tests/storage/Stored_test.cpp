#include "storage/Stored.h"

#include "Headless.h"

namespace {

enum class ESide { LEFT, RIGHT };

constexpr DeviceValue<std::string> SIZE{"SIZE"};
constexpr DeviceValue<ESide> SIDE{"SIDE"};
constexpr DeviceValue<std::int64_t> MOMENT{"MOMENT_{0}"};
constexpr PlayerValue<int> TRIES{"TRIES"};
constexpr PlayerValue<int> GAUGE{"GAUGE", EOnce::THE_DEVICES};
constexpr PlayerValue<bool> IS_SEEN{"SEEN_{0}", EOnce::THE_DEVICES};
constexpr RoundValue<std::string> PLACE{"PLACE_{0}"};
constexpr RoundValue<bool> IS_TOLD{"TOLD_{0}"};
constexpr RoundValue<bool> INTRODUCED{"PUNCH_INTRO", EKeyOf::ONE_EVENT};

class StoredValues : public Headless {
protected:
    StoredValues() { SignIn("robin"); }
    static void SignIn(const char* player) { LocalDataManager::Instance().Init(player); }
};

TEST_F(StoredValues, TheDeviceKeepsItsOwnForWhoeverPlaysUntilSomebodySignsOut) {
    SIZE.Set("hd");
    SIDE.Set(ESide::RIGHT);
    MOMENT.Of(3).Set(5'000'000'000);
    SignIn("sam");
    EXPECT_EQ(SIZE.Get(), "hd");
    EXPECT_EQ(SIDE.Get(), ESide::RIGHT);
    EXPECT_EQ(MOMENT.Of(3).Get(), 5'000'000'000);
    EXPECT_EQ(MOMENT.Of(4).Get(7), 7);
    Preferences::DeleteAll();
    EXPECT_EQ(SIZE.Get("sd"), "sd");
    EXPECT_FALSE(SIDE.Has());
}

TEST_F(StoredValues, PlayersOfOneDeviceReadOnlyTheirOwn) {
    TRIES.Set(3);
    IS_SEEN.Of("M_1").Set(true);
    SignIn("sam");
    EXPECT_EQ(TRIES.Get(1), 1);
    EXPECT_FALSE(IS_SEEN.Of("M_1").Get());
    TRIES.Set(8);
    Preferences::DeleteAll();  // signs out
    SignIn("robin");
    EXPECT_EQ(TRIES.Get(), 3);
    EXPECT_TRUE(IS_SEEN.Of("M_1").Get());
    EXPECT_FALSE(IS_SEEN.Of("M_2").Get());
    TRIES.Forget();
    SignIn("robin");
    EXPECT_FALSE(TRIES.Has());
}

TEST_F(StoredValues, WhatWasTheDevicesGoesToThePlayerWhoComesFirst) {
    Preferences::SetInt("GAUGE", 40);
    Preferences::SetInt("SEEN_M_1", 1);
    EXPECT_EQ(GAUGE.Get(), 40);
    EXPECT_TRUE(IS_SEEN.Of("M_1").Get());
    SignIn("sam");
    EXPECT_FALSE(GAUGE.Has());
    EXPECT_FALSE(IS_SEEN.Of("M_1").Get());
    SignIn("robin");
    EXPECT_EQ(GAUGE.Get(), 40);
}

TEST_F(StoredValues, ARoundReadsNothingOfAnotherOrOfAnotherEvent) {
    PLACE.In({18, 7}).Set("third");
    IS_TOLD.In({18, 7}).Set(true);
    INTRODUCED.In(7).Set(true);
    for (const RoundId other : {RoundId{18, 8}, RoundId{19, 7}}) {
        EXPECT_EQ(PLACE.In(other).Get("none"), "none");
        EXPECT_FALSE(IS_TOLD.In(other).Get());
    }
    EXPECT_FALSE(INTRODUCED.In(8).Get());

    SignIn("sam");
    EXPECT_FALSE(PLACE.In({18, 7}).Has());
    SignIn("robin");
    IS_TOLD.In({18, 8}).Set(false);  // takes nothing from the round that it held for
    EXPECT_TRUE(IS_TOLD.In({18, 7}).Get());
    EXPECT_TRUE(INTRODUCED.In(7).Get());
    EXPECT_EQ(PLACE.In({18, 7}).Get(), "third");
    PLACE.In({18, 8}).Set("first");
    EXPECT_FALSE(PLACE.In({18, 7}).Has());
}

}  // namespace
