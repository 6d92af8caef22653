#include "account/agegate/AgeGateManager.h"

#include "data/Tables.h"

using UserState = AgeGateManager::EUserState;

class AgeGateRules : public Tables {
protected:
    AgeGateManager& gate = AgeGateManager::Instance();
};

TEST_F(AgeGateRules, TheProfileSaysWhetherHeHasAnsweredAndHowOldHeIs) {
    model.user_profile = nullptr;
    EXPECT_FALSE(gate.Init({}, 1018, "7"));
    const struct {
        const char *today, *age, *birthday, *updated;
        UserState state;
        int years;
    } CASES[] = {
        {"2023-02-28", "22", "20000229", "2022-05-01", UserState::Passed, 22},
        {"2023-03-01", "22", "20000229", "2022-05-01", UserState::Passed, 23},
        {"2024-02-29", "0", "20000229", "2022-05-01", UserState::Passed, 24},
        {"2024-05-01", "12", "", "2022-05-01", UserState::Passed, 14},
        {"2024-05-01", "25", "19740101", "1999-12-31", UserState::Unasked, -1},
        {"2024-05-01", "0", "2000022", "2022-05-01", UserState::Unsuccessful, -1},
        {"2024-05-01", "0", "20001301", "2022-05-01", UserState::Unsuccessful, -1},
        {"2024-05-01", "0", "20010229", "2022-05-01", UserState::Unsuccessful, -1},
        {"2024-05-01", "25", "", "", UserState::Unasked, -1},
    };
    for (const auto& [today, age, birthday, updated, state, years] : CASES) {
        At(today);
        const Json profile = Json::Object().Set("age", age).Set("birthday", birthday).Set("age_updated", updated);
        State(Json::Object().Set("user_profile", profile).Write());
        ASSERT_TRUE(gate.Init({}, 1018, "7"));
        EXPECT_EQ(gate.UserState(), state) << profile.Write();
        EXPECT_EQ(gate.Age(), years) << today << profile.Write();
    }

    State(R"({"user_profile": {"age": 12, "birthday": "", "age_updated": "2022-05-01"}})");
    gate.Init({}, 1018, "7");
    model.user_profile = nullptr;
    gate.Init({}, 1018, "7");
    EXPECT_TRUE(gate.IsPassed());
    gate.Init({}, 1018, "8");
    EXPECT_TRUE(gate.IsUnaskedUser()) << "that was another player";
}

TEST_F(AgeGateRules, EachRegulationHasItsOwnLimits) {
    Table("age_gate", R"([{"key": "BASIS_AGE_GDPR", "value": "many"}, {"key": "BASIS_AGE_KR", "value": "14"}])");
    const auto limits = [&] { return std::tuple(gate.BasisAge(), gate.NokAgeDiff(), gate.AdultAge()); };
    EXPECT_EQ(limits(), std::tuple(15, 18, 18));
    gate.SetRegulation(AgeGateManager::ERegulation::KR);
    EXPECT_EQ(limits(), std::tuple(14, 15, 19));
    gate.SetRegulation(AgeGateManager::ERegulation::GDPR);
    EXPECT_EQ(gate.BasisAge(), 0);
}
