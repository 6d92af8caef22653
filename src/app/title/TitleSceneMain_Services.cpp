#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "device/push/QorFcmInit.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "locale/ProjectExtensions.h"
#include "payment/LateOrders.h"
#include "payment/MycardManager.h"
#include "payment/PaymentManager.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "storage/Stored.h"
#include "ui/popup/SimplePopup.h"

// The title's steps that finish purchases of earlier runs and set up push messages

namespace {

// These are kept for each kind of build, since each has a server of its own.
constexpr PlayerValue<bool> IS_AGREEMENT_DUE{"PUSH_AGREE_DUE_{0}"};
constexpr DeviceValue<std::string> SENT_TOKEN{"PUSH_TOKEN_HASH{0}"};  // the last one, and whose it was

// A new player wants push messages, until they say otherwise. After a lost answer the next start tells the server.
Routine Co_SendPushAgreement() {
    const auto isDue = IS_AGREEMENT_DUE.Of(QorBuildSettings::DEPLOY_LEVEL());
    if (ServerModel::Instance().registered) isDue.Set(true);
    if (!isDue.Get()) co_return;

    const WaitForAnswer answer;
    Server::Instance().register_pushtoken_disable(answer.Receiver(), false, true, false);
    co_await answer.Wait();
    if (!answer.IsYes() && ServerFailure::IsAnswerLost()) co_return;
    if (!answer.IsYes()) co_return co_await TitleWaits::Co_Alert(ServerFailure::Text(), true);
    if (const auto user = ServerModel::Instance().user_data) user->SetPushDisabledState("0");
    isDue.Forget();
}

// The push service replaces its token now and then, and messages go to whoever sent it last.
Routine Co_SendPushToken(std::string token) {
    const auto sent = SENT_TOKEN.Of(QorBuildSettings::DEPLOY_LEVEL());
    const std::string hash = Crypto::Md5Hex(ServerModel::Instance().user_id() + "/" + token);
    if (sent.Get() == hash) co_return;

    Log::Info("TitleSceneMain::PROC_SEND_PUSH_TOKEN()->push_token : ****");
    const WaitForAnswer answer;
    Server::Instance().register_pushtoken(answer.Receiver(), QORCommon::serverOsKey, token, false);
    co_await answer.Wait();
    if (!answer.IsYes()) co_return;
    sent.Set(hash);
}

}  // namespace

Routine TitleSceneMain::PROC_UPDATE_INAPP_PRODUCTS() {
    if (QorPaymentSettings::Market() == QorPaymentSettings::MARKET::MYCARD)
        co_await PROC_UPDATE_INAPP_PRODUCTS_FOR_MYCARD();
    else if (IsFirstPass()) co_await PROC_UPDATE_INAPP_PRODUCTS_FOR_OTHER();
}

Routine TitleSceneMain::PROC_UPDATE_INAPP_PRODUCTS_FOR_MYCARD() {
    MycardManager::Instance().Init(!QorBuildSettings::IsService(), ServerModel::Instance().user_id());
    if (!MycardManager::Instance().HasOpenTrades()) co_return;
    const WaitForAnswer answer;
    MycardManager::Instance().Recover(answer.Receiver());
    co_await answer.Wait();
    TellOfLateOrders();
}

// The store may answer during any later step; the next one then waits for the player.
Routine TitleSceneMain::PROC_UPDATE_INAPP_PRODUCTS_FOR_OTHER() {
    const auto onChecked = WhileThere(*this, [this](bool hasFinishedSome) {
        if (hasFinishedSome) TellOfLateOrders();
    });
    PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo(onChecked, false);
    co_await NextFrame();
}

void TitleSceneMain::TellOfLateOrders() {
    if (LateOrders::Instance().IsEmpty()) return;
    ++_waitingCount;
    LateOrders::Instance().Tell(WhileThere(*this, [this] { Resume(); }));
}

Routine TitleSceneMain::PROC_SEND_PUSH_TOKEN() {
    co_await Co_SendPushAgreement();
    if (std::string token = QorFcmInit::Regist(); !token.empty()) co_await Co_SendPushToken(std::move(token));
}

Routine TitleSceneMain::PROC_SUCSCRIBE() {
    QorFcmInit::FollowPushSwitch();
    co_await NextFrame();
}
