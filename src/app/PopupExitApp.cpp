#include "app/PopupExitApp.h"

#include "engine/interface/Button.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupExitApp);

void PopupExitApp::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_yes, BTN_no, BTN_close, m_spine);
}

void PopupExitApp::PrevOpen() {
    m_spine->Play("start1");
    m_spine->Queue("idle1", true);
    QorPopup::PrevOpen();
}

void PopupExitApp::OnButtonEvent(Button& button) {
    SetParam(PARAM_KEY_CLICK_BUTTON, std::string(BTN_yes == &button ? PARAM_KEY_CLICK_YES : PARAM_KEY_CLICK_NO));
    Close();
}

void PopupExitApp::OnAndroidBackbutton() {
    if (!IsClosed()) SetParam(PARAM_KEY_CLICK_BUTTON, std::string(PARAM_KEY_CLICK_NO));
    QorPopup::OnAndroidBackbutton();
}
