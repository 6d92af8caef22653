#include "ui/popup/PopupSimple.h"

#include <utility>

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/BalancedLines.h"
#include "ui/popup/FinalButton.h"

COMPONENT(PopupSimple);

void PopupSimple::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_title, BTN_close, BTN_yes, BTN_no, BTN_confirm, TXT_content, TXT_title, TXT_yes, TXT_no);
}

void PopupSimple::PrevOpen() {
    QorPopup::PrevOpen();
    const auto type = GetParam<EButtonType>(BUTTON_TYPE);
    BTN_yes->gameObject->SetActive(type == EButtonType::Yes_No);
    BTN_no->gameObject->SetActive(type == EButtonType::Yes_No);
    BTN_confirm->gameObject->SetActive(type != EButtonType::Yes_No);
    BTN_close->gameObject->SetActive(type == EButtonType::OK_Exit);

    if (HasParam(TEXT)) Write(TXT_content, TEXT, "");
    BalanceLines(*TXT_content);
    OBJ_title->SetActive(true);
    Write(TXT_title, TITLE, "POPUP_TITLE_COMMON_NOTICE");
    Write(TXT_yes, YES, "BT_YES");
    Write(TXT_no, NO, "BT_NO");
    SetFinal(GetParam<EAnswer>(FOR_GOOD));
}

// The other one is green then, and lies where the way on always does.
void PopupSimple::SetFinal(EAnswer answer) {
    if (answer == EAnswer::NO) FinalButton::Declare(*BTN_no, [this] { OnNo(); });
    if (answer != EAnswer::YES) return;
    FinalButton::Declare(*BTN_yes, [this] { OnYes(); });
    BTN_yes->transform->SetAsFirstSibling();
    std::swap(BTN_yes->GetComponent<Image>()->sprite, BTN_no->GetComponent<Image>()->sprite);
    std::swap(TXT_yes->color, TXT_no->color);
    std::swap(TXT_yes->outline, TXT_no->outline);
    std::swap(TXT_yes->outlineWidth, TXT_no->outlineWidth);
}

void PopupSimple::Write(const Ref<Label>& label, const char* key, const char* otherwise) {
    const auto text = GetParam<std::string>(key);
    label->SetText(ProjectExtensions::Locale(text.empty() ? otherwise : text));
}

void PopupSimple::OnButtonEvent(Button& button) {
    const bool isYes = BTN_yes == &button, isConfirm = BTN_confirm == &button;
    if (!button.GetComponent<FinalButton>()) isYes || isConfirm ? OnYes() : OnNo();
    const bool hasFailed = GetParam<ESoundType>(SOUND_TYPE) == ESoundType::fail;
    if (isConfirm ? hasFailed : !isYes) PlayCancelSound();
}

void PopupSimple::OnYes() {
    SetParam(RESULT, true);
    Exit();
}

void PopupSimple::OnNo() {
    SetParam(RESULT, false);
    Exit();
}

// Leaves an alert as its only button does, and a question without an answer, which counts as a no.
void PopupSimple::OnAndroidBackbutton() {
    if (GetParam<EButtonType>(BUTTON_TYPE) == EButtonType::OK) SetParam(RESULT, true);
    if (GetParam<ESoundType>(SOUND_TYPE) == ESoundType::fail) PlayCancelSound();
    QorPopup::OnAndroidBackbutton();
}

void PopupSimple::PlayCancelSound() { SoundManager::Instance().PlaySFX("Button_Cancle_01"); }
