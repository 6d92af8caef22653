#include "account/settings/PopupPolicyAgree.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupPolicyAgreeKnown =
    ComponentClasses::Add<PopupPolicyAgree>("PopupPolicyAgree");

void PopupPolicyAgree::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("_btnAgreeAll", _btnAgreeAll);
    field("_btnClose", _btnClose);
}

void PopupPolicyAgree::OnButtonEvent(Button& button) {
    SetParam(EParam::B_AGREE, _btnAgreeAll == &button);
    Exit();
}
