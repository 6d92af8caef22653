#include <algorithm>

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "app/PopupWebView.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QorPaymentSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Setting.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/popup/SimplePopup.h"

// Steps of the title that no list holds at present

// The page about a change of the policies; no build shows it at present
static constexpr Setting POLICIES_CHANGE_NOTI_URL{"policies_change_noti_url", ""};

// For a start from the notification that the policies have changed.
Routine TitleSceneMain::PROC_CHECK_NOTIFICATION_POLICY() {
    if (!POLICIES_CHANGE_NOTI_URL.IsGiven() || !Text::Contains(AppManager::it().appParam, "policy=1")) co_return;
    WaitForSignal closed;
    PopupWebView::OpenPopup(POLICIES_CHANGE_NOTI_URL(), false, closed);
    co_await closed.Wait();
}

Routine TitleSceneMain::WAIT_FOR_ONLINE() {
    static constexpr double PATIENCE = 15;  // seconds between the alerts
    RoutineHandle alert;
    for (double waited = 0; !NetworkHelper::IsOnline(); co_await NextFrame()) {
        waited = alert ? 0 : waited + Time::delta;
        if (waited > PATIENCE) alert = StartRoutine(TitleWaits::Co_Alert(ProjectExtensions::Locale("E_OFFLINE")));
    }
}

Routine TitleSceneMain::PROC_PARLO_INIT_SERVER() {
    static constexpr int MOST_REQUESTS = 6;
    for (int request = 0; request < MOST_REQUESTS; ++request) {
        const WaitForAnswer hasToken;
        QorParloSDK::GetServerAccessToken_REST(
            [tell = hasToken.Receiver()](bool isSuccess, const auto&) { tell(isSuccess); });
        co_await hasToken.Wait();
        if (hasToken.IsYes()) co_return;
    }
}

// The editions that warn guests of losing their town; no build does so at present
static constexpr Setting GUEST_WARNING_ENABLE_BUILDGROUP{"guest_warning_enable_buildgroup", "global,eu"};

// Warns a guest, once for each account.
Routine TitleSceneMain::PROC_GUEST_POLICY() {
    static constexpr PlayerFlag<bool> HAS_AGREED{"GUEST_POLICY_AGREE"};
    const auto editions = Text::Split(GUEST_WARNING_ENABLE_BUILDGROUP(), ',');
    if (std::ranges::count(editions, Text::ToLower(NameOf(QorPaymentSettings::BuildGroup()))) == 0) co_return;
    if (QorVXP::ACCOUNT_TYPE() != QorVXP::AccountType::guest || HAS_AGREED.Get()) co_return;

    using enum SimplePopup::EAnswer;
    WaitForSignal agreed;
    SimplePopup::Ask({.text = "ALERT_GUEST_LOGIN_CONTENT",
                      .yesButtonText = "GUEST_LOGIN",
                      .noButtonText = "BT_CLOSE",
                      .forGood = NO},
                     [agreed](SimplePopup::EAnswer answer) {
                         if (answer == YES) agreed.Signal();
                         else AppManager::Quit();  // the next start asks again
                     });
    co_await agreed.Wait();
    HAS_AGREED.Set(true);
}
