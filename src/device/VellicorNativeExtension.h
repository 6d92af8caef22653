#pragma once

#include <functional>
#include <string>

#include "core/listeners/Handlers.h"
#include "device/native/VellicorResponseHandler.h"

class QorNativeCall;

enum class EPermissionGrantType { NONE = -1, ALREADY_GRANTED, NEED_EXPLANATION, NOT_NEED_EXPLANATION };
enum class EPermissionResponseType { GRANTED = 0, DENIED = -1 };  // the status of an answer to RequestPermission

// What the device can do for the game beyond the engine, through the native plugin. Until Initialize there is no
// plugin: nothing is sent, no callback comes, and the game counts as offline. Answers come in a later frame, or never.
class VellicorNativeExtension : public Object {
public:
    using CompleteDelegate = VellicorResponseHandler::CompleteDelegate;
    using ErrorDelegate = VellicorResponseHandler::ErrorDelegate;
    using NoParamCallback = std::function<void()>;

    static VellicorNativeExtension& Instance() { return Single<VellicorNativeExtension>(); }

    // The result has "install_referer", "app_params", "country" and "timeoffset", in whole hours.
    void Initialize(const std::string& mainActivityClassName, CompleteDelegate complete);
    void GetLanguage(CompleteDelegate complete);  // "language": "ko_KR"
    void GetPushId(CompleteDelegate complete, ErrorDelegate error);
    void GetScheme(CompleteDelegate complete, ErrorDelegate error);
    void GetIntentData(CompleteDelegate complete, ErrorDelegate error);
    void clearInstallReferrer();

    // "NOT_CONNECTED", "WIFI" or "MOBILE". What the local server or a test has set counts without a plugin too.
    std::string GetNetworkStatus() const;
    Handlers<const std::string&> OnChangedNetworkStatus;

    void AddLocalNotification(int id, int seconds, const std::string& title, const std::string& message, int counter,
                              int type, const std::string& bgImageName = "", const std::string& titleColor = "",
                              const std::string& msgColor = "", int titleSize = 15, int msgSize = 15);
    void CancelLocalNotification(int id, int type);
    void CancelLocalNotificationAll();

    // The system's own alert; it has a second button only with a cancelLabel.
    void ShowAlert(const std::string& title, const std::string& message, const std::string& okayLabel = "",
                   const std::string& cancelLabel = "", NoParamCallback onOkay = {}, NoParamCallback onCancel = {});
    void SetTextToSystemClipboard(const std::string& text);
    void EnableSecure(bool isEnable, const std::string& imageFileName = "secure_display.png");
    bool IsInstalled(const std::string& packageName) const;

    EPermissionGrantType CheckPermission(const std::string& permission) const;
    std::string CheckAllPermission() const;
    void RequestPermission(const std::string& permission, CompleteDelegate complete, ErrorDelegate error);
    void showAppDetail() const;  // the game's page in the system's settings

private:
    void CreatePlugin();
    void Send(const QorNativeCall& call) const;
    void Ask(const QorNativeCall& call, CompleteDelegate complete, ErrorDelegate error = {}) const;

    bool _hasPlugin = false;
};
