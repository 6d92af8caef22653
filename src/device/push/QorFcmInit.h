#pragma once

#include <string>

// Push messages from the game server: the device's token, and the topic that reaches all players.
// Not built: push messages
class QorFcmInit {
public:
    enum class ESubscribed { NONE, SUBSCRIBED, UNSUBSCRIBED };

    static void ConnectFirebaseAction(int /*dependencyStatus*/) {}  // 0: the service can be used
    static std::string Regist() { return ""; }                      // the token; "" until there is one
    static void SetSubscribedStatus(ESubscribed /*status*/) {}
    static void SubscribeAllUser() {}
};
