/*
 * Checks which events reach analytics, attribution and Traceback, and in what form. A Heard
 * gathers what its prefix marks, and Take hands that over and empties it, so a later check sees
 * what came since. Starting up takes until a later frame, so the tests let Frames pass before they
 * expect events from a service that was just initialised.
 */
#include "device/AnalyticsManager.h"

#include <gmock/gmock.h>

#include "data/Tables.h"
#include "device/Heard.h"
#include "device/SoomlaTracebackHelper.h"

namespace {

using QorParlo::Model::AccountType;
using testing::ElementsAre;
using testing::IsEmpty;

class AnalyticsEvents : public Tables {
protected:
    Heard analytics{"[Analytics] "}, attribution{"[Attribution] "};
};

TEST_F(AnalyticsEvents, OnlyAttributionIsToldBeforeTheDeviceHasPassedItsCheck) {
    Analytics::SetStatus(Analytics::EStatus::UnavailableMissing);
    AnalyticsManager::InitializeFirebaseAnalytics();
    Frames(1);
    AnalyticsManager::TutorialBegin();
    AnalyticsManager::SendEvent(AnalyticsManager::EventType::title_scene_loading);
    EXPECT_THAT(analytics.Take(), IsEmpty());
    EXPECT_THAT(attribution.Take(), ElementsAre("title_scene_loading"));

    Analytics::SetStatus(Analytics::EStatus::Available);
    AnalyticsManager::InitializeFirebaseAnalytics();
    // This login falls between the call and the frame that completes it, so it is lost rather than
    // sent later.
    AnalyticsManager::Login(AccountType::guest);
    Frames(1);
    AnalyticsManager::SignUp(AccountType::parlo);
    AnalyticsManager::Login(AccountType(5));
    AnalyticsManager::Level_N_Clear(31);
    AnalyticsManager::SpendVirtualCurrency(7);
    // Clearing 31 is told as reaching level 32, and the login with account type 5 leaves nothing.
    EXPECT_THAT(analytics.Take(), ElementsAre("sign_up method=mail", "level_up level=32",
                                              "spend_virtual_currency item_name=package_7 value=1"));
}

TEST_F(AnalyticsEvents, LaterStagesAreThinnedOut) {
    // From 31 to 100 the tens are told and after that the fifties, so 31 and 110 drop out. 250
    // would fit but isn't told either: there is an upper end.
    for (const int stage : {30, 31, 40, 100, 110, 150, 250}) AnalyticsManager::Level_N_Clear(stage);
    EXPECT_THAT(attribution.Take(),
                ElementsAre("Level_30_Clear", "Level_40_Clear", "Level_100_Clear", "Level_150_Clear"));

    for (const int stage : {10, 11}) AnalyticsManager::Level_N_Cancel(stage);
    // With this setting 11 is told, while 31 stays out although it is below 100.
    Table("systems", R"([{"key": "analytics_stage_max_detail", "value": "100"}])");
    for (const int stage : {11, 31, 40}) AnalyticsManager::Level_N_Start(stage);
    EXPECT_THAT(attribution.Take(), ElementsAre("Level_10_Cancel", "Level_11_Start", "Level_40_Start"));
}

TEST_F(AnalyticsEvents, ShopsAndPurchasesBringTheirData) {
    State(R"({"user_attr": {"level": "12"}})");
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
    // One purchase makes two events; the Revenue leaves out the payment id and the pay type.
    AnalyticsManager::Purchase("google", 0.99f, 101, "usd", "normal");
    EXPECT_THAT(
        attribution.Take(),
        ElementsAre(
            R"(GoodsShop {"path":"No_CASH","level":12})",
            R"(Purchase {"market":"google","price":"0.99","payment_id":"101","currency":"usd","pay_type":"normal"})",
            R"(Revenue {"market":"google","price":"0.99","currency":"usd"})"));
}

TEST_F(AnalyticsEvents, TracebackHearsOfThePlayerOnlyOnceItHasStarted) {
    auto& helper = SoomlaTracebackHelper::Instance();
    for (const bool hasKey : {false, true}) {
        std::vector<bool> answers;
        // The callback writes to the answers of this round, so it has to come before the round
        // ends; the two frames below give it time. It brings false without a key and true with
        // one.
        helper.Initialize(hasKey ? "key" : "", true, [&](bool isSuccess) { answers.push_back(isSuccess); });
        Heard traceback("[Traceback] ");
        // This id comes before the start is complete and is dropped, with or without a key.
        helper.ChangeUserId("too early");
        Frames(2);
        helper.SetRegisteredTime("7", "1700");
        EXPECT_THAT(answers, ElementsAre(hasKey));
        EXPECT_EQ(traceback.Take(),
                  hasKey ? std::vector<std::string>{"also known as 7_1700"} : std::vector<std::string>());
    }
}

}  // namespace
