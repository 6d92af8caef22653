#include "social/hearts/PopupHeartFull.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupHeartFull);

void PopupHeartFull::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_title, TXT_content, TXT_confirm, m_spine);
}

void PopupHeartFull::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_HEART_FULL_TITLE"));
    TXT_content->SetText(Locale("POPUP_HEART_FULL_CONTENT"));
    TXT_confirm->SetText(Locale("BT_CONFIRM"));
    m_spine->timeScale = 0;
    m_spine->Play("start1");
    m_spine->Queue("idle1", true);
}

void PopupHeartFull::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
}

void PopupHeartFull::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
