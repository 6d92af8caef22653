#include "app/PopupExitApp.h"

#include "engine/interface/Button.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/FinalButton.h"

COMPONENT(PopupExitApp);

void PopupExitApp::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_yes, BTN_no, BTN_close, m_spine);
}

void PopupExitApp::PrevOpen() {
    m_spine->Play("start1");
    m_spine->Queue("idle1", true);
    QorPopup::PrevOpen();
    FinalButton::Declare(*BTN_yes, [this] { Answer(PARAM_KEY_CLICK_YES); });
}

void PopupExitApp::OnButtonEvent(Button& button) {
    if (BTN_yes != &button) Answer(PARAM_KEY_CLICK_NO);
}

void PopupExitApp::Answer(const char* answer) {
    SetParam(PARAM_KEY_CLICK_BUTTON, std::string(answer));
    Close();
}

void PopupExitApp::OnAndroidBackbutton() {
    if (!IsClosed()) SetParam(PARAM_KEY_CLICK_BUTTON, std::string(PARAM_KEY_CLICK_NO));
    QorPopup::OnAndroidBackbutton();
}
