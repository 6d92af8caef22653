#pragma once

#include <string>

#include "account/platform/AccountType.h"

// Tells how the game is played, where the player has agreed.
// Not built: analytics
class AnalyticsManager {
public:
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

    // The title waits many seconds for a service that stays uninitialised.
    static void InitializeFirebaseAnalytics() {}
    static bool IsInitializedFirebaseAnalytics() { return true; }
    static int DependencyStatus() { return 0; }  // 0: the device has all that the service needs
    static void SignUp(QorParlo::Model::AccountType /*accountType*/) {}
    static void Login(QorParlo::Model::AccountType /*accountType*/) {}

    enum class Path { UI, No_CASH, FAIL, HEART_SHOP, MISSION, START };  // from where a shop was opened

    static void SendEvent(EventType /*type*/) {}
    static void Level_N_Start(int /*stage*/) {}
    static void Level_N_Cancel(int /*stage*/) {}
    static void Level_N_Retry(int /*stage*/) {}
    static void Level_N_Clear(int /*stage*/) {}
    static void Level_N_Fail(int /*stage*/) {}
    static void Level_N_Tuto(int /*stage*/) {}
    static void HeartShop(Path /*path*/) {}
    static void ItemShop(Path /*path*/) {}
    static void TutorialBegin() {}
    static void TutorialComplete() {}
    static void EarnVirtualCurrency(int /*amount*/) {}
    static void SpendVirtualCurrency(int /*packageId*/) {}
    static void Purchase(const std::string& /*market*/, float /*price*/, int /*paymentId*/,
                         const std::string& /*currency*/, const std::string& /*kind*/) {}
    static void GoodsShop(Path /*path*/) {}
};
