#include "device/push/QorFcmInit.h"

#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/platform/Notifications.h"
#include "engine/values/Text.h"

namespace {

struct PushServiceState {
    QorFcmInit::EFirebaseAvaiable status = QorFcmInit::EFirebaseAvaiable::NONE;
};

}  // namespace

void QorFcmInit::ConnectFirebaseAction(Analytics::EStatus dependencyStatus) {
    Log::Info(Text::Format("QorFcmInit::ConnectFirebaseAction()1->dependencyStatus:{0}", dependencyStatus));
    const bool isAvailable = dependencyStatus == Analytics::EStatus::Available;
    Single<PushServiceState>().status = isAvailable ? EFirebaseAvaiable::AVAIABLE : EFirebaseAvaiable::NOT_AVAIABLE;
    if (isAvailable) Notifications::ListenToPush(OnTokenReceived, OnMessageReceived);
    else Log::Error(Text::Format("Could not resolve all Firebase dependencies: {0}", dependencyStatus));
    Log::Info(Text::Format("QorFcmInit::ConnectFirebaseAction()2->dependencyStatus:{0}", dependencyStatus));
}

void QorFcmInit::Prepare() { Analytics::CheckDependencies(ConnectFirebaseAction); }

QorFcmInit::EFirebaseAvaiable QorFcmInit::firebaseStatus() { return Single<PushServiceState>().status; }

void QorFcmInit::OnTokenReceived(const std::string& token) {
    TOKEN.Set(token);
    Log::Info("QorFcmInit::OnReceived a new token");
}

void QorFcmInit::OnMessageReceived(const std::string& sender) {
    Log::Info("QorFcmInit::OnReceived a new message from: " + sender);
}

std::string QorFcmInit::Regist() { return TOKEN.Get(); }

// 1: devices take messages that go to all players
static constexpr Setting SERVER_MSG_SUBSCRIBE{"server_msg_subscribe", 0};

void QorFcmInit::FollowPushSwitch() {
    if (SERVER_MSG_SUBSCRIBE() != 1) return;
    const auto user = ServerModel::Instance().user_data;
    const bool wantsMessages = user && user->push_disabled != "1";
    SetSubscribedStatus(wantsMessages ? ESubscribed::SUBSCRIBED : ESubscribed::UNSUBSCRIBED);
    if (wantsMessages) SubscribeAllUser();
}

QorFcmInit::ESubscribed QorFcmInit::SubscribedStatus() { return SUBSCRIBED_STATUS.Get(); }

void QorFcmInit::SetSubscribedStatus(ESubscribed status) {
    if (status == ESubscribed::UNSUBSCRIBED) {
        Log::Info("QorFcmInit::UnsubscribeAllAos()->TOPIC:" + TOPIC_ALL());
        Notifications::Unsubscribe(TOPIC_ALL());
    }
    SUBSCRIBED_STATUS.Set(status);
}

void QorFcmInit::SubscribeAllUser() {
    Log::Info(Text::Format("QorFcmInit::SubscribeAllUser(1)->SubscribedStatus:{0}", SubscribedStatus()));
    if (firebaseStatus() != EFirebaseAvaiable::AVAIABLE || SubscribedStatus() == ESubscribed::UNSUBSCRIBED) return;
    Log::Info("QorFcmInit::SubscribeAllUser()->TOPIC:" + TOPIC_ALL());
    Notifications::Subscribe(TOPIC_ALL());
}

std::string QorFcmInit::TOPIC_ALL() { return "all_aos_" + Text::ToLower(QorBuildSettings::DEPLOY_LEVEL()); }
