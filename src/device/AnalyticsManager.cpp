/*
 * Events leave by two routes. The analytics calls end in LogEvent, which lets them through only
 * after a successful dependency check; the attribution calls end in Attribution::SendEvent,
 * without such a test. Steps of a stage are thinned out by SendStageEvent first, and a clear takes
 * both routes. The state they share is AnalyticsState, held in Single and written by
 * InitializeFirebaseAnalytics, so that call must come before an analytics event that is to arrive.
 */
#include "device/AnalyticsManager.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/platform/Attribution.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

using QorParlo::Model::AccountType;

// In the order of their enumerations.
constexpr const char* ANALYTICS_EVENT_NAMES[] = {"Kakao_Login_Try",
                                                 "Kakao_Login_Complete",
                                                 "title_scene_loading",
                                                 "intro_scene_start",
                                                 "intro_scene_end",
                                                 "mission_0_start",
                                                 "mission_1_start",
                                                 "mission_1_end",
                                                 "Daily_First_AppLaunch",
                                                 "D1_Retention",
                                                 "D7_Retention",
                                                 "DOWNLOAD_AGREE_INGAME",
                                                 "INGAME_FIRST_ENTERANCE",
                                                 "WORLDMAP_FIRST_ENTERANCE",
                                                 "BACKGROUND_DOWNLOAD_DONE",
                                                 "FIRST_ASSETBUNDLE_DOWNLOAD_BEGIN",
                                                 "FIRST_ASSETBUNDLE_DOWNLOAD_END",
                                                 "ASSETBUNDLE_DOWNLOAD_BEGIN",
                                                 "ASSETBUNDLE_DOWNLOAD_END",
                                                 "parlo_facebook_login_try",
                                                 "parlo_facebook_login_success",
                                                 "parlo_google_login_try",
                                                 "parlo_google_login_success",
                                                 "parlo_email_login_try",
                                                 "parlo_email_login_success",
                                                 "parlo_guest_login_try",
                                                 "parlo_guest_login_success"};
// EventType is used as an index, so 27 names must meet a last value of 26. Only the length is
// compared: the order has to be kept by hand, and an event added after the last one must be named
// here instead.
static_assert(std::size(ANALYTICS_EVENT_NAMES) == int(AnalyticsManager::EventType::parlo_guest_login_success) + 1);
// Indexed by Path without a check of the length, so a new Path needs its name at the same
// position.
constexpr const char* SHOP_PATH_NAMES[] = {"UI", "No_CASH", "FAIL", "HEART_SHOP", "MISSION", "START"};

// An account type without a row here produces no sign-up or login event.
constexpr std::pair<AccountType, const char*> SIGN_UP_METHODS[] = {
    {AccountType::guest, "guest"},
    {AccountType::parlo, "mail"},
    {AccountType::facebook, "facebook"},
    {AccountType::google_plus, "google"},
};

struct AnalyticsState {
    bool isInitialized = false;
    // This is Available before a check has run, too; isInitialized tells whether one has
    // succeeded.
    Analytics::EStatus dependencyStatus = Analytics::EStatus::Available;
};

void LogEvent(const char* event, const Analytics::Details& details = {}) {
    if (AnalyticsManager::IsInitializedFirebaseAnalytics()) Analytics::Report(event, details);
}

void LogAccountEvent(const char* event, AccountType accountType) {
    // Each type has a single row, so at most one event is sent although the loop runs on after a
    // match.
    for (const auto& [type, method] : SIGN_UP_METHODS)
        if (type == accountType) LogEvent(event, {{Analytics::ParameterSignUpMethod, method}});
}

// The last stage of which each step is reported
static constexpr Setting ANALYTICS_STAGE_MAX_DETAIL{"analytics_stage_max_detail", 10};
static constexpr Setting ANALYTICS_STAGE_MAX{"analytics_stage_max", 200};  // the last stage that is reported

int LastDetailedStage() { return ANALYTICS_STAGE_MAX_DETAIL(); }
int LastReportedStage() { return ANALYTICS_STAGE_MAX(); }

// Each of the first thirty, every tenth up to 100, and every fiftieth.
void SendStageEvent(const char* what, int stage, int lastStage) {
    // With a last stage of 200, stages 1 to 30, then 40, 50 and so on to 100, then 150 and 200
    // pass. Stage 45 fails all three tests, and so does 110, because the step of ten ends at 100.
    // Stage 250 is sampled but lies beyond the limit.
    const bool isSampled = stage <= 30 || (stage <= 100 && stage % 10 == 0) || stage % 50 == 0;
    if (isSampled && stage <= lastStage) AnalyticsManager::SendEvent(Text::Format("Level_{0}_{1}", stage, what));
}

}  // namespace

void AnalyticsManager::InitializeFirebaseAnalytics() {
    // Cleared first, so that events are dropped while a repeated check is still running.
    Single<AnalyticsState>().isInitialized = false;
    Analytics::CheckDependencies([](Analytics::EStatus status) {
        // Both fields are replaced together, so the flag and the status can't disagree after a
        // check. The callback captures nothing, as the state lives in Single.
        Single<AnalyticsState>() = {status == Analytics::EStatus::Available, status};
    });
}

bool AnalyticsManager::IsInitializedFirebaseAnalytics() { return Single<AnalyticsState>().isInitialized; }
Analytics::EStatus AnalyticsManager::DependencyStatus() { return Single<AnalyticsState>().dependencyStatus; }

void AnalyticsManager::SignUp(AccountType accountType) { LogAccountEvent(Analytics::EventSignUp, accountType); }
void AnalyticsManager::Login(AccountType accountType) { LogAccountEvent(Analytics::EventLogin, accountType); }
void AnalyticsManager::TutorialBegin() { LogEvent(Analytics::EventTutorialBegin); }
void AnalyticsManager::TutorialComplete() { LogEvent(Analytics::EventTutorialComplete); }

void AnalyticsManager::EarnVirtualCurrency(int cash) {
    LogEvent(Analytics::EventEarnVirtualCurrency,
             {{Analytics::ParameterVirtualCurrencyName, "cash"}, {Analytics::ParameterValue, Text::From(cash)}});
}

void AnalyticsManager::SpendVirtualCurrency(int packageId) {
    // The package is told by its name, such as "package_12" for id 12. The value is a constant 1,
    // so adding up the values counts packages and not the cash spent.
    LogEvent(
        Analytics::EventSpendVirtualCurrency,
        {{Analytics::ParameterItemName, Text::Format("package_{0}", packageId)}, {Analytics::ParameterValue, "1"}});
}

void AnalyticsManager::SendEvent(EventType key) {
    const char* name = ANALYTICS_EVENT_NAMES[int(key)];
    Log::Info(Text::Format("<color=#ffff00>[AnalyticsManager] - {0}</color>", name));
    // The name is a C string, so this picks the overload for strings and doesn't call itself.
    SendEvent(name);
}

void AnalyticsManager::SendEvent(const std::string& key) { Attribution::SendEvent(key); }

void AnalyticsManager::SendEvent_Shop(const std::string& key, Path path) {
    const auto player = ServerModel::Instance().user_attr;
    // The player's record may be absent, and then the level is sent as 0.
    const int level = player ? ExtensionMethod::IntValue(player->level) : 0;
    Attribution::SendEvent(key,
                           Json::Object().Set("path", SHOP_PATH_NAMES[int(path)]).Set("level", level).WriteCompact());
}

void AnalyticsManager::Purchase(const std::string& market, float price, int payment_id, const std::string& currency,
                                const std::string& pay_type) {
    // Each call builds a new object, so what is added for the purchase can't leak into the revenue
    // event. That one carries just market, price and currency.
    const auto sale = [&] { return Json::Object().Set("market", market).Set("price", Text::From(price)); };
    Json purchase = sale().Set("payment_id", Text::From(payment_id));
    Attribution::SendEvent("Purchase", purchase.Set("currency", currency).Set("pay_type", pay_type).WriteCompact());
    Attribution::SendEvent("Revenue", sale().Set("currency", currency).WriteCompact());
}

// The three steps below share the limit for details. While it is 30 or less, the sampling leaves
// nothing out: a limit of 10 reports each of the stages 1 to 10 and none after.
void AnalyticsManager::Level_N_Start(int stage) { SendStageEvent("Start", stage, LastDetailedStage()); }
void AnalyticsManager::Level_N_Tuto(int stage) { SendStageEvent("Tuto", stage, LastDetailedStage()); }
void AnalyticsManager::Level_N_Cancel(int stage) { SendStageEvent("Cancel", stage, LastDetailedStage()); }

void AnalyticsManager::Level_N_Clear(int stage) {
    // A clear has its own limit, so it can still be reported for stages whose other steps are not.
    SendStageEvent("Clear", stage, LastReportedStage());
    // The level is the stage the player reaches next: clearing stage 7 reports level 8. This
    // bypasses the sampling and the limit, but not the test in LogEvent.
    LogEvent(Analytics::EventLevelUp, {{Analytics::ParameterLevel, Text::From(stage + 1)}});
}
