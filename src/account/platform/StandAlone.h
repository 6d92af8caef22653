#pragma once

#include "account/SNS.h"

// The provider for play without any platform, as in the stage tester. It answers at once, never fails and has no
// friends.
class StandAlone : public SNS::IData {
public:
    explicit StandAlone(const std::string& id);

    void Initialize() override { status = SNS::EStatus::LOGIN; }
    void Login() override { isGuest = false; }
    void LoginAsGuest() override { isGuest = true; }
    void Connect() override { OnConnect.Raise({.connectStatus = SNS::EConnectStatus::SUCCEESS}); }
    void Logout() override;
    void Clear() override {}
    void Unregister() override {}
    void SendInviteMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) override;
    void SendGameMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) override;
};

struct StandaloneUser : SNS::User {
    explicit StandaloneUser(const std::string& deviceId);
};
