#include "events/shared/RulesPopup.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"

using ProjectExtensions::Locale;

void RulesPopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_check, BTN_close, BTN_confirm, BTN_check_agree, TXT_title, TXT_confirm, TXT_content_1,
           TXT_content_2, TXT_content_3, TXT_content_4);
}

void RulesPopup::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale(Texts() + "_TITLE"));
    TXT_content_1->SetText(Locale(Texts() + "_CONTENT_1"));
    TXT_content_2->SetText(Locale(Texts() + "_CONTENT_2"));
    TXT_content_3->SetText(Locale(Texts() + "_CONTENT_3"));
    TXT_content_4->SetText(Locale(Texts() + "_CONTENT_4"));
    TXT_confirm->SetText(Locale("BT_OK"));
    _myName.Show(IMG_check);
}

void RulesPopup::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_check_agree == &button) _myName.Change(Event(), RaceId());
    else Close();
}
