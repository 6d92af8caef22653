// What QorVXP does apart from the start: signing out, recording the player's age, and the device's own game service.

#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "data/TimeManager.h"
#include "data/model/UserFlagExtension.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/SimpleLoading.h"

void QorVXP::Logout() {
    if (SNS::Instance()) SNS::Instance()->Logout();
    ClearFacebookInfo();
    // A default record overwrites every stored key in one write: no player, no member, a guest
    // account and a settled link. The next Init then finds no SERVER_PID and has to ask the game
    // server who this is.
    WhoPlays().Store();
}

void QorVXP::UpdateUserAge(std::function<void(bool)> callback, int age) {
    UserFlagExtension::USER_AGE_CONFIRM_DATE.Set(TimeManager::GetUtcNow().Year());
    UserFlagExtension::USER_AGE.Set(age);
    if (callback) callback(true);
    UploadOfflineLog();
}

void QorVXP::LoginSocialPlatform(std::function<void()> callback) {
    // The flag is read and set in one step, so later calls skip the activation.
    if (!std::exchange(isActivateSocial, true))
        GameServices::Activate({.email = true, .serverAuthCode = true, .idToken = true});
    if (GameServices::IsSignedIn()) return;

    const auto waiting = SimpleLoading::Show();
    GameServices::SignIn([waiting, callback = std::move(callback)](bool isSuccess, const std::string&) {
        waiting.Release();
        SetIS_GAMECETER_SIGN_IN(isSuccess);
        if (callback) callback();
    });
    // Whichever comes first, the answer or this timeout, ends the waiting display, but only the
    // answer runs the callback.
    Invoke(GAME_SERVICE_WAIT_SECONDS, [waiting] { waiting.Release(); });  // the sign-in goes on
}
