/*
 * Leads a child through a guardian's confirmation and reports the result through the callback
 * given to SetView. The OK button opens the service's page in a web view; its message passes from
 * OnPageMessage, which checks the sender, to OnWebViewDone, which parses it, and to PostProcess,
 * which judges the guardian's age. Each outcome ends in Hide. SetView has to run before each
 * showing, as it resets the state that the buttons and the back key depend on.
 */
#include "account/agegate/AgeGate_ConfirmView.h"

#include "account/agegate/AgeGateExtention.h"
#include "account/agegate/AgeGateManager.h"
#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/WebView.h"
#include "engine/values/Fields.h"

COMPONENT(AgeGate_ConfirmView);

void AgeGate_ConfirmView::Describe(Fields& field) {
    FIELDS(field, CFV_TXT_Message, CFV_TXT_OkCaption, CFV_TXT_CancelCaption, CFV_BTN_Ok, CFV_BTN_Cancel);
}

void AgeGate_ConfirmView::Awake() {
    CFV_BTN_Cancel->onClick = [this] { Hide(ECloseResult::Unsuccessful); };
    CFV_BTN_Ok->onClick = [this] {
        // The exchange lets the first tap through and ignores further ones until the request has
        // ended, so a second page isn't opened over the first.
        if (!std::exchange(_sendRequest, true)) ShowAgreementView();
    };
    const AgeGateManager& gate = AgeGateManager::Instance();
    CFV_TXT_Message->SetText(gate.GetLocale("POPUP_CONFIRM_CAPTION_MESSAGE"));
    CFV_TXT_OkCaption->SetText(gate.GetLocale("POPUP_CONFIRM_CAPTION_BTN_OK"));
    CFV_TXT_CancelCaption->SetText(gate.GetLocale("POPUP_CONFIRM_CAPTION_BTN_CANCEL"));
}

void AgeGate_ConfirmView::SetView(int userAge, CloseCallback doneCallback) {
    _userAge = userAge;
    _doneCallback = std::move(doneCallback);
    _sendRequest = false;
    _state = State::Begin;
}

// On the first screen the key gives up the confirmation. With the page open it goes back one step
// instead, and clearing _sendRequest lets the OK button work again.
bool AgeGate_ConfirmView::OnBackButton() {
    if (_state == State::Begin) {
        Hide(ECloseResult::Unsuccessful);
        return true;
    }
    if (_state != State::WebView) return false;
    CloseWebView();
    _sendRequest = false;
    _state = State::Begin;
    return true;
}

void AgeGate_ConfirmView::ShowAgreementView() {
    _state = State::WebView;
    if (!WebView::IsSupported()) {
        Log::Warning("[AgeGate_Confirm] Failed to add WebView component.");
        return PostProcess(false);
    }
    _webView = GameObject::Create("AgeGate_AgreementView")->AddComponent<WebView>();
    _webView->onMessage = [this](const std::string& message) { OnPageMessage(message); };
    const int width = Screen::Width(), height = Screen::Height();
    // In portrait the page fills the screen but for the margin. In landscape it is as wide as the
    // screen is high: 1920 by 1080 gives 420 pixels on either side and a width of 1080.
    const int side = height > width ? PAGE_MARGIN : (width - height) / 2;
    _webView->Native().SetFrame({float(side), PAGE_MARGIN, float(width - 2 * side), float(height - 2 * PAGE_MARGIN)});

    const AgeGateManager& gate = AgeGateManager::Instance();
    const std::string url = gate.ConfirmUrl();
    if (ExtensionMethod::IsNullOrEmpty(url)) {
        Log::Error("[AgeGate_Confirm] Do not found ConfirmURL.");
        return PostProcess(false);
    }
    _webView->Load(Text::Format("{0}{1}game_id={2}&user_id={3}", url, Text::Contains(url, "?") ? "" : "?", gate.AppId(),
                                ExtensionMethod::Escape(gate.UserId())));
}

// Links can lead anywhere, and any page can send a message. Only the service's own is believed.
void AgeGate_ConfirmView::OnPageMessage(const std::string& message) {
    const std::string service = Text::ToLower(AgeGateManager::Instance().ConfirmUrl());
    // This has to be asked while the page is still open, since CloseWebView destroys the view that
    // knows its address.
    const bool isFromService = service.starts_with("https://") && _webView->ShowsSiteOf(service);
    CloseWebView();
    if (isFromService) return OnWebViewDone(message);
    Log::Warning("[AgeGate_Confirm] A page that is not the service's has answered.");
    PostProcess(false);
}

// A message without the prefix, or without status=1, counts as a refusal. Pairs may come in any
// order, and a part without "=" is skipped.
void AgeGate_ConfirmView::OnWebViewDone(const std::string& msg) {
    constexpr std::string_view PREFIX = "//identityVerification?";
    if (!msg.starts_with(PREFIX)) return PostProcess(false);
    int status = 0;
    std::string birthDay;
    for (const std::string& pair : Text::Split(msg.substr(PREFIX.size()), '&')) {
        const auto parts = Text::Split(pair, '=');
        if (parts.size() < 2) continue;
        if (parts[0] == "status") status = AgeGateExtention::ToInt(parts[1]);
        if (parts[0] == "birthDay") birthDay = parts[1];
    }
    PostProcess(status == 1, birthDay);
}

void AgeGate_ConfirmView::PostProcess(bool result, const std::string& nokBirthDayStr) {
    _sendRequest = false;
    _state = result ? State::Done : State::Cancel;
    const auto birthDay = result ? AgeGateManager::TryParseBirthDay(nokBirthDayStr) : std::nullopt;
    if (!birthDay) return Hide(ECloseResult::Unsuccessful);

    const AgeGateManager& gate = AgeGateManager::Instance();
    // Adulthood is checked first, so FailAgeDiff is reported for adults alone. With limits of 19
    // and 15 and a child of 12, a guardian of 40 passes (28 years apart), one of 20 fails by age
    // difference (8), and one of 18 is Unsuccessful.
    const int guardianAge = AgeGateManager::CalcAge(*birthDay);
    if (guardianAge < gate.AdultAge()) return Hide(ECloseResult::Unsuccessful);
    Hide(guardianAge - _userAge >= gate.NokAgeDiff() ? ECloseResult::Passed : ECloseResult::FailAgeDiff);
}

void AgeGate_ConfirmView::CloseWebView() {
    if (_webView) GameObject::Destroy(Ref(_webView->gameObject));
}

void AgeGate_ConfirmView::Hide(ECloseResult result) {
    // The callback may destroy this view, hence the check before touching gameObject. Deactivating
    // it also closes a page that is still open, through OnDisable.
    if (_doneCallback) _doneCallback(result);
    if (IsAlive()) gameObject->SetActive(false);
}
