#include "account/QorVXP.h"
#include "account/SNS.h"
#include "account/WhoPlays.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/Label.h"
#include "engine/platform/ParloSDK.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"

// The title's steps that settle who the player is

Routine TitleSceneMain::PROC_LOGIN_VXP() {
    if (WhoPlays::Now().link == WhoPlays::ELink::SIGNED_OUT) {
        co_await TitleWaits::Co_Alert(ProjectExtensions::Locale("SIGNED_OUT"));
        WhoPlays::SignOut(false);
    }
    while (true) {
        const WaitForAnswer isKnown;
        QorVXP::singleton().Init([tell = isKnown.Receiver()](bool isSuccess, bool) { tell(isSuccess); });
        co_await isKnown.Wait();
        if (isKnown.IsYes()) break;
        co_await TitleWaits::Co_NetworkUnavailable();
    }
    co_await LINK_FACEBOOK_ID();
}

Routine TitleSceneMain::LINK_FACEBOOK_ID() {
    WaitForSignal linked;
    QorVXP::LinkFacebookId(linked);
    co_await linked.Wait();
}

Routine TitleSceneMain::PROC_LOAD_PARLO_DATA() {
    const WaitForAnswer exists;
    QorVXP::singleton().CheckParloGuestExist(exists.Receiver());
    co_await exists.Wait();
    isExistParloGuest = exists.IsYes();
    Log::Info(Text::Format("PROC_LOAD_PARLO_DATA()->QorVXP.SERVER_PID:{0}, isExistParloGuest:{1}", QorVXP::SERVER_PID(),
                           isExistParloGuest));
}

// The platform's login goes on beside the next steps; only its reviewers' builds wait for it.
Routine TitleSceneMain::PROC_LOGIN_PARLO() {
    QorVXP::ParloInitialize();
    if (!isExistParloGuest || ParloSDK::getAutologinStatus() == 1) {
        QorVXP& hub = QorVXP::singleton();
        hub.ParloAsyncLogin(WhileThere(*this, [this](bool hasBegun) {
            if (hasBegun) QorVXP::singleton().OnCharacterSet.Add(*this, &TitleSceneMain::OnCharacterSet);
        }));
        hub.ParloAsyncSetCharacter();
        if (Statics::Instance().IsExaminModeParloSdk()) co_await Co_WaitForParlo();
    }
    SendBeacon(5);
}

// Seconds that the title waits for the platform, in builds that inspect its SDK; others don't wait
static constexpr Setting PARLO_PROC_WAIT_SEC{"parlo_proc_wait_sec", 15.f};

// A restricted account is held here without a limit; the platform has told its player why.
Routine TitleSceneMain::Co_WaitForParlo() {
    const float limit = PARLO_PROC_WAIT_SEC();
    const double start = Time::scene;
    float waited = 0;
    while (QorVXP::IS_RESTRICTION_PARLO_USER() || (!QorVXP::singleton().IS_SUCCESS_PARLO_SDK && waited < limit)) {
        waited += float(Time::delta);
        co_await NextFrame();
    }
    Log::Info(Text::Format("QORPARLO EndTime : {0}, waitingTime : {1}, parloLimitTime : {2}", Time::scene - start,
                           waited, limit));
}

void TitleSceneMain::OnCharacterSet() {
    QorVXP::singleton().OnCharacterSet.Remove(*this, &TitleSceneMain::OnCharacterSet);
    SendUUIDToServer(false);
    const QorVXP::AccountType account = QorVXP::ACCOUNT_TYPE();
    Log::Info(Text::Format("TitleSceneMain::OnCharacterSet()->QorVXP.ACCOUNT_TYPE : {0}", int(account)));
    if (account == QorVXP::AccountType::guest) SNS::Instance()->Logout();
}

// It takes the platform's character and the game server's login, which come in either order.
void TitleSceneMain::SendUUIDToServer(bool fromGameServer) {
    _vxServerInit = _vxServerInit || fromGameServer;
    const std::string member = QorVXP::PARLO_MEMBER_NO();
    const auto user = ServerModel::Instance().user_info;
    if (!_vxServerInit || ExtensionMethod::IntValue(member) == 0) return;
    if (!user || ExtensionMethod::IsNullOrEmpty(user->id)) return;
    if (user->device_id != QORCommon::DeviceUniqueIdentifier()) return;
    Server::Instance().vxp_set_member({}, member, false);
}

// Asks again what a player who links an account has left unanswered.
Routine TitleSceneMain::PROC_POLICY_AGREEMENT() {
    if (!_needServerModelUpdate) co_return;
    const WaitForAnswer isOver;
    QorVXP::singleton().AskAgain(isOver.Receiver());
    co_await isOver.Wait();
}

Routine TitleSceneMain::PROC_WATERMARK() {
    _userId->gameObject->SetActive(true);
    _userId->SetText("Id: " + ServerModel::Instance().user_id());
    co_await NextFrame();
}
