#include "app/PopupWebView.h"

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "engine/platform/WebView.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupWebView);

void PopupWebView::OpenPopup(const std::string& url, bool isTopLayer, std::function<void()> onClosed) {
    if (IsNotSupportedOS()) {
        Device::OpenAddress(url);
        if (onClosed) onClosed();
        return;
    }
    const auto closed = [onClosed](const Parameters&) {
        if (onClosed) onClosed();
    };
    PopupManager::Instance().Show<PopupWebView>({{EParam::S_URL, url}}, closed, [isTopLayer](QorPopup& popup) {
        if (isTopLayer) popup.SetViewCamera(nullptr);
    });
}

bool PopupWebView::IsNotSupportedOS() {
    const std::string system = Device::OperatingSystem();
    return !WebView::IsSupported() || (system.starts_with("Android") &&
                                       QORCommon::CheckVersion(ExtensionMethod::ParseOSVersion(system), "5.0") < 0);
}

void PopupWebView::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_check, BTN_right, BTN_left, BTN_check, TXT_left, TXT_loading);
}

void PopupWebView::PrevOpen() {
    QorPopup::PrevOpen();
    SetSortingLayerName("UpperPopup");
    TXT_loading->SetText(ProjectExtensions::Locale("LOADING_WEB_PAGE"));
    BTN_left->gameObject->SetActive(false);
    BTN_check->gameObject->SetActive(false);

    if (ExtensionMethod::IsNullOrEmpty(GetParam<std::string>(EParam::S_URL))) {
        SimplePopup::Alert("URL is null");
        return Exit();
    }
    _webView = gameObject->GetComponentsInChildren<WebView>(true).at(0);
    _webView->SetEnabled(true);
    _webView->Native().ClearCache();
}

void PopupWebView::PostOpen() {
    QorPopup::PostOpen();
    if (IsClosed()) return;
    _webView->onPageFinished = [this](int) { OnPageFinished(); };
    _webView->onPageError = [this](int, const std::string& message) { OnPageError(message); };
    _webView->onShouldClose = [this] {
        Exit();
        return true;
    };
    _willApplyJavascript = GetParam<std::string>(EParam::S_JAVASCRIPT);
    _webView->Native().SetOptions(true, false);
    _webView->UpdateFrame();
    _webView->Load(GetParam<std::string>(EParam::S_URL));
}

// The last step of the animation moves the popup once more.
void PopupWebView::LastOpen() {
    QorPopup::LastOpen();
    Invoke(REFIT_DELAY_SECONDS, [this] {
        if (_webView) _webView->UpdateFrame();
    });
}

void PopupWebView::OnPageFinished() {
    TXT_loading->gameObject->SetActive(false);
    if (!_webView->ShowsSiteOf(GetParam<std::string>(EParam::S_URL))) return;
    if (!_willApplyJavascript.empty()) _webView->Native().AddJavaScript(_willApplyJavascript);
    if (const auto call = GetParam<std::string>(EParam::S_JAVASCRIPT_FUNCTION); !call.empty())
        _webView->Native().EvaluateJavaScript(call);
}

void PopupWebView::OnPageError(const std::string& message) {
    TXT_loading->gameObject->SetActive(true);
    TXT_loading->SetText(message);
}

void PopupWebView::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_right == &button) Exit();
    else if (BTN_check == &button) IMG_check->SetEnabled(!IMG_check->IsEnabled());
}

void PopupWebView::OnApplicationPause(bool paused) {
    if (paused && IsOpened()) CloseWithoutClosingAnimation();
}

// The page lies above the game, and would stand still while the popup shrinks.
void PopupWebView::PrevClose() {
    QorPopup::PrevClose();
    if (_webView) _webView->Native().Hide(HIDE_SECONDS);
}
