#pragma once

#include <functional>
#include <string>

#include "account/agegate/AgeGate_BaseView.h"

class Button;
class Label;
class WebView;

// Asks a child to fetch a guardian, who proves who they are on a page of the age-gate service. That page answers with
// one message: "//identityVerification?status=1&birthDay=19800101".
class AgeGate_ConfirmView : public AgeGate_BaseView {
public:
    enum class ECloseResult { Unsuccessful, Passed, FailAgeDiff };  // the last: an adult, but too close in age
    using CloseCallback = std::function<void(ECloseResult)>;

    void SetView(int userAge, CloseCallback doneCallback);

    bool OnBackButton() override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnDisable() override { CloseWebView(); }

private:
    enum class State { Begin, WebView, Done, Cancel };

    static constexpr int PAGE_MARGIN = 5;  // pixels

    void ShowAgreementView();
    void OnPageMessage(const std::string& message);
    void OnWebViewDone(const std::string& msg);
    void PostProcess(bool result, const std::string& nokBirthDayStr = {});
    void CloseWebView();
    void Hide(ECloseResult result);

    Ref<Label> CFV_TXT_Message, CFV_TXT_OkCaption, CFV_TXT_CancelCaption;
    Ref<Button> CFV_BTN_Ok, CFV_BTN_Cancel;

    int _userAge = 0;
    bool _sendRequest = false;  // a confirmation is under way
    CloseCallback _doneCallback;
    State _state = State::Begin;
    Ref<WebView> _webView;
};
