#pragma once

#include <string>

#include "account/platform/AccountType.h"
#include "engine/platform/Analytics.h"

// Tells two services how the game is played: analytics, which drops all until it is initialised, and the install
// attribution, which takes events at any time.
class AnalyticsManager {
public:
    // Both are sent by their names.
    enum class EventType {
        Kakao_Login_Try,
        Kakao_Login_Complete,
        title_scene_loading,
        intro_scene_start,
        intro_scene_end,
        mission_0_start,
        mission_1_start,
        mission_1_end,
        Daily_First_AppLaunch,
        D1_Retention,
        D7_Retention,
        DOWNLOAD_AGREE_INGAME,
        INGAME_FIRST_ENTERANCE,
        WORLDMAP_FIRST_ENTERANCE,
        BACKGROUND_DOWNLOAD_DONE,
        FIRST_ASSETBUNDLE_DOWNLOAD_BEGIN,
        FIRST_ASSETBUNDLE_DOWNLOAD_END,
        ASSETBUNDLE_DOWNLOAD_BEGIN,
        ASSETBUNDLE_DOWNLOAD_END,
        parlo_facebook_login_try,
        parlo_facebook_login_success,
        parlo_google_login_try,
        parlo_google_login_success,
        parlo_email_login_try,
        parlo_email_login_success,
        parlo_guest_login_try,
        parlo_guest_login_success,
    };
    enum class Path { UI, No_CASH, FAIL, HEART_SHOP, MISSION, START };  // from where a shop was opened

    // Analytics.
    static void InitializeFirebaseAnalytics();  // it is not initialised until the device has been checked
    static bool IsInitializedFirebaseAnalytics();
    static Analytics::EStatus DependencyStatus();  // of the last check
    static void SignUp(QorParlo::Model::AccountType accountType);
    static void Login(QorParlo::Model::AccountType accountType);
    static void TutorialBegin();
    static void TutorialComplete();
    static void EarnVirtualCurrency(int cash);
    static void SpendVirtualCurrency(int packageId);

    // Attribution.
    static void SendEvent(EventType key);
    static void SendEvent(const std::string& key);
    static void SendEvent_Shop(const std::string& key, Path path);
    static void ItemShop(Path path) { SendEvent_Shop("ItemShop", path); }
    static void GoodsShop(Path path) { SendEvent_Shop("GoodsShop", path); }
    static void HeartShop(Path path) { SendEvent_Shop("HeartShop", path); }
    static void Purchase(const std::string& market, float price, int payment_id, const std::string& currency,
                         const std::string& pay_type);

    // Of the later stages only some are reported. Failures and retries are not counted at all.
    static void Level_N_Start(int stage);
    static void Level_N_Tuto(int stage);
    static void Level_N_Cancel(int stage);
    static void Level_N_Clear(int stage);  // analytics hears of every one
    static void Level_N_Fail(int /*stage*/) {}
    static void Level_N_Retry(int /*stage*/) {}
};
