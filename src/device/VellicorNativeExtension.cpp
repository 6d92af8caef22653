/*
 * Carries the game's requests to the native plugin and brings the answers back. Most requests are
 * built as a QorNativeCall: Send posts one that wants no answer, while Ask first registers
 * callbacks with VellicorResponseHandler under the call's action. The plugin's two callbacks hand
 * answers and errors to that same handler. Some queries, such as CheckPermission and IsInstalled,
 * skip this path and get their value from NativePlugin at once.
 */
#include "device/VellicorNativeExtension.h"

#include "device/native/QorNativeCall.h"
#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "engine/platform/Device.h"
#include "engine/platform/NativePlugin.h"
#include "engine/values/Text.h"
#include "server/ServerReach.h"

namespace {

// Nothing on this machine announces that the network has changed, so the plugin has to look.
class NetworkLookout : public Component {
protected:
    void Update() override { NativePlugin::LookAtNetwork(); }
};

}  // namespace

void VellicorNativeExtension::Initialize(const std::string& mainActivityClassName, CompleteDelegate complete) {
    // A second Initialize asks again but keeps the plugin, so the network handler and the lookout
    // object are not made twice.
    if (!_hasPlugin) CreatePlugin();
    Ask(QorNativeCall(QorNativeAction::INITIALIZE).With("main_activity_name", mainActivityClassName),
        std::move(complete));
}

void VellicorNativeExtension::CreatePlugin() {
    // Must be set before Initialize goes on to Ask, which drops its call while this is false.
    _hasPlugin = true;
    NativePlugin::createInstance(
        [](const std::string& answer) { VellicorResponseHandler::Instance().OnVellicorResponseComplete(answer); },
        [](const std::string& answer) { VellicorResponseHandler::Instance().OnVellicorResponseError(answer); });
    // Turns the plugin's own report of a new network into the public event. The lambda holds a
    // plain this, so the extension must outlive the handler.
    VellicorResponseHandler::Instance().AddHandler(
        QorNativeAction::CHANGED_NETWORK_STATUS,
        [this](int, const Json& result) { OnChangedNetworkStatus.Raise(result["networkType"].AsText()); }, {}, false);

    const auto object = GameObject::Create("VellicorNativeExtension");
    // Without this the object would go with its scene, and the look at the network in each Update
    // would end.
    object->KeepAcrossScenes();
    object->AddComponent<NetworkLookout>();
}

void VellicorNativeExtension::Send(const QorNativeCall& call) const {
    // Without a plugin the call is dropped without a word; Ask logs a warning instead.
    if (_hasPlugin) NativePlugin::sendMessageToNative(call.getParamString());
}

void VellicorNativeExtension::Ask(const QorNativeCall& call, CompleteDelegate complete, ErrorDelegate error) const {
    // Leaves before anything is registered, so no callback stays behind for a call that was not
    // sent.
    if (!_hasPlugin) return Log::Warning(Text::Format("[Vellicor] {0} is dropped: no plugin yet", call.getAction()));
    // Registered before the call goes out, so that even a very quick answer finds its callbacks.
    VellicorResponseHandler::Instance().AddHandler(call.getAction(), std::move(complete), std::move(error));
    Send(call);
}

// The device

void VellicorNativeExtension::GetLanguage(CompleteDelegate complete) {
    // A bare action converts to a call without parameters. No error callback is given here, so the
    // caller is not told of a failure.
    Ask(QorNativeAction::GET_LANGUAGE, std::move(complete));
}

void VellicorNativeExtension::GetPushId(CompleteDelegate complete, ErrorDelegate error) {
    Ask(QorNativeAction::GET_PUSH_ID, std::move(complete), std::move(error));
}

void VellicorNativeExtension::GetScheme(CompleteDelegate complete, ErrorDelegate error) {
    Ask(QorNativeAction::GET_SCHEME, std::move(complete), std::move(error));
}

void VellicorNativeExtension::GetIntentData(CompleteDelegate complete, ErrorDelegate error) {
    Ask(QorNativeAction::GET_INTENT_DATA, std::move(complete), std::move(error));
}

void VellicorNativeExtension::clearInstallReferrer() { Send(QorNativeAction::CLEAR_INSTALL_REFERRER); }

std::string VellicorNativeExtension::GetNetworkStatus() const {
    // Comes first, so a silent server reach counts as offline even when the plugin sees a network.
    if (ServerReach::isSilent) return "NOT_CONNECTED";
    // The || binds tighter than the ?:, so either condition alone is enough to ask NativePlugin.
    return _hasPlugin || Device::IsNetworkStatusGiven() ? NativePlugin::getNetworkStatus() : "NOT_CONNECTED";
}

bool VellicorNativeExtension::IsInstalled(const std::string& packageName) const {
    // Without a plugin this is false for installed apps too.
    return _hasPlugin && NativePlugin::isAppInstalled(packageName);
}

// Notifications

void VellicorNativeExtension::AddLocalNotification(int id, int seconds, const std::string& title,
                                                   const std::string& message, int counter, int type,
                                                   const std::string& bgImageName, const std::string& titleColor,
                                                   const std::string& msgColor, int titleSize, int msgSize) {
    Log::Info(Text::Format("[Vellicor] add LocalNotification {0}: {1}", id, message));
    QorNativeCall call(QorNativeAction::LOCAL_NOTIFICATION_ADD);
    // The id travels as "alarmId", the same key CancelLocalNotification sends, and the delay in
    // seconds as "time".
    call.With("alarmId", id).With("time", seconds).With("title", title).With("message", message);
    call.With("counter", counter).With("type", type).With("bgImageName", bgImageName);
    call.With("titleColor", titleColor).With("msgColor", msgColor);
    Send(call.With("titleSize", titleSize).With("msgSize", msgSize));
}

void VellicorNativeExtension::CancelLocalNotification(int id, int type) {
    Log::Info(Text::Format("[Vellicor] cancel LocalNotification {0}: {1}", id, type));
    Send(QorNativeCall(QorNativeAction::LOCAL_NOTIFICATION_CANCEL).With("alarmId", id).With("type", type));
}

void VellicorNativeExtension::CancelLocalNotificationAll() {
    // Send makes the same test, but leaving here also keeps the log from telling of a cancel that
    // was not sent.
    if (!_hasPlugin) return;
    Log::Info("[Vellicor] cancel LocalNotification ALL!!");
    Send(QorNativeAction::LOCAL_NOTIFICATION_ALL_CANCEL);
}

// The screen

void VellicorNativeExtension::ShowAlert(const std::string& title, const std::string& message,
                                        const std::string& okayLabel, const std::string& cancelLabel,
                                        NoParamCallback onOkay, NoParamCallback onCancel) {
    Log::Info("[Vellicor] Show alert...");
    QorNativeCall call(QorNativeAction::SHOW_ALERT);
    // An empty label falls back to a Korean one, so the first button is not blank.
    call.With("title", title).With("message", message).With("okay", okayLabel.empty() ? "확인" : okayLabel);
    if (!cancelLabel.empty()) call.With("cancel", cancelLabel);
    // The answer names the pressed button by its number, as text: "0" runs onOkay, "1" runs
    // onCancel, and another number runs neither. Both callbacks may be empty.
    Ask(call, [onOkay = std::move(onOkay), onCancel = std::move(onCancel)](int, const Json& result) {
        const auto button = Text::ParseInt(result["button"].View());
        if (button == 0 && onOkay) onOkay();
        if (button == 1 && onCancel) onCancel();
    });
}

void VellicorNativeExtension::SetTextToSystemClipboard(const std::string& text) {
    Log::Info("[Vellicor] set Text to System clipboard " + text);
    Send(QorNativeCall(QorNativeAction::SET_TEXT_TO_SYSTEM_CLIPBOARD).With("text", text));
}

void VellicorNativeExtension::EnableSecure(bool isEnable, const std::string& imageFileName) {
    QorNativeCall call(QorNativeAction::ENABLE_SECURE_DISPLAY);
    Send(call.With("is_enable", isEnable).With("image_file_name", imageFileName));
}

// Permissions

EPermissionGrantType VellicorNativeExtension::CheckPermission(const std::string& permission) const {
    // NONE is -1 and here means that there was no plugin to ask.
    if (!_hasPlugin) return EPermissionGrantType::NONE;
    Log::Info("[Vellicor] Check Permission " + permission);
    // The plugin's number is cast as it is: 0 becomes ALREADY_GRANTED, 1 NEED_EXPLANATION and 2
    // NOT_NEED_EXPLANATION. Reordering the enum would change what the answers mean.
    return EPermissionGrantType(NativePlugin::getPermissionGrantStatus(permission));
}

std::string VellicorNativeExtension::CheckAllPermission() const {
    Log::Info("[Vellicor] CheckAllPermission");
    // Empty text is also the answer when there is no plugin.
    return _hasPlugin ? NativePlugin::getAllPermissions() : "";
}

void VellicorNativeExtension::RequestPermission(const std::string& permission, CompleteDelegate complete,
                                                ErrorDelegate error) {
    Log::Info("VellicorNativeExtension::RequestPermission()->permission " + permission);
    Ask(QorNativeCall(QorNativeAction::REQUEST_PERMISSION).With("permission", permission), std::move(complete),
        std::move(error));
}

void VellicorNativeExtension::showAppDetail() const {
    if (_hasPlugin) NativePlugin::showAppDetail();
}
