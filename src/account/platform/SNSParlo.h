#pragma once

#include "account/SNS.h"
#include "account/platform/Result.h"

// The provider for Parlo, the publishing platform: it turns the SDK's answers into its state and events. Until it is
// initialised every request is dropped and no event follows, so nobody may wait for one without a limit.
class SNSParlo : public SNS::IData, public std::enable_shared_from_this<SNSParlo> {
public:
    using Result = QorParlo::Model::Result;
    using LoginInfo = QorParlo::Model::LoginInfo;

    static SNSParlo* Current() { return dynamic_cast<SNSParlo*>(SNS::Instance()); }  // null with another provider
    static bool IsReady() { return Current() && Current()->isInitialize(); }

    void Initialize() override;
    bool isInitialize() const { return _isInitialize; }

    void Login() override;  // on the platform's own screen
    void LoginAsGuest() override;
    void LoginByModuleType(ParloSDK::LoginModuleType parloLoginType);
    void Logout() override;
    void Unregister() override;
    void Clear() override;

    // The platform has none of these.
    void Connect() override;
    void SendInviteMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) override;
    void SendGameMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) override;

    // For sign-ins that others have asked the SDK for.
    void OnLoginResponse(const Result& result) { OnSignInAnswered(result, SNS::ESignIn::NONE); }
    void SetParloUser(const std::optional<LoginInfo>& login_info);
    void StartApiTimer();
    // A callback for the SDK that does nothing once this provider was replaced.
    std::function<void(const Result&)> Answering(void (SNSParlo::*operation)(const Result&));

private:
    static constexpr double PARLO_API_EXCEED_SEC = 3;  // slower answers are reported to the game server

    void OnInitializeResponse(const Result& result);
    std::function<void(const Result&)> AnsweringSignIn(SNS::ESignIn signIn);
    void OnSignInAnswered(const Result& result, SNS::ESignIn signIn);
    void OnLoginSuccess(const std::optional<LoginInfo>& login_info, bool isAlreadyLogin, SNS::ESignIn signIn);
    void OnLoginFailure(const Result& result, SNS::ESignIn signIn);
    void OnLogoutResponse(const Result& result);
    void OnUnregisterResponse(const Result& result);
    void OnHeartBeat(const Result& result);
    void RaiseError(const Result& result, SNS::ESignIn signIn = SNS::ESignIn::NONE);

    double StopApiTimer();  // seconds; 0 when it wasn't running
    static void SendServerLog(const char* apiName, double time);

    bool _isInitialize = false;
    std::optional<double> _parloApiTimeSec;  // when the latest timed request was sent
};
