#pragma once

#include <string>

#include "engine/platform/Analytics.h"
#include "storage/Stored.h"

// Push messages from the game server: keeps the device's token, and its subscription to the topic that reaches all
// players. Showing a message is the system's business.
class QorFcmInit {
public:
    enum class EFirebaseAvaiable { NONE, AVAIABLE, NOT_AVAIABLE };
    enum class ESubscribed { NONE, SUBSCRIBED, UNSUBSCRIBED };  // stored by number

    static void ConnectFirebaseAction(Analytics::EStatus dependencyStatus);  // starts the service, if it can be used
    static void Prepare();  // the same with a check of its own, where analytics has not made one
    static EFirebaseAvaiable firebaseStatus();

    static std::string Regist();  // the last token, also of an earlier run; "" until there is one

    // Joins or leaves the topic as the player has chosen, if the game server uses topics.
    static void FollowPushSwitch();

    static ESubscribed SubscribedStatus();
    static void SetSubscribedStatus(ESubscribed status);  // UNSUBSCRIBED leaves the topic; SUBSCRIBED joins nothing
    static void SubscribeAllUser();                       // unless the status is UNSUBSCRIBED
    static std::string TOPIC_ALL();                       // each kind of build has its own

private:
    static constexpr DeviceValue<std::string> TOKEN{"QorFcmInit.PUSH_TOKEN"};
    static constexpr DeviceValue<ESubscribed> SUBSCRIBED_STATUS{"QorFcmInit.SUBSCRIBED_STATUS"};

    static void OnTokenReceived(const std::string& token);
    static void OnMessageReceived(const std::string& sender);
};

constexpr EnumNames NamesOf(QorFcmInit::ESubscribed) { return MembersOf<QorFcmInit::ESubscribed>(); }
