#include "team/PopupTeamUserProfileConfirm.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "team/PopupTeamUserProfile.h"
#include "team/TeamSystemHelper.h"
#include "ui/popup/FinalButton.h"

COMPONENT(PopupTeamUserProfileConfirm);

void PopupTeamUserProfileConfirm::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_ok, BTN_cancel, TXT_nickName, OBJ_profile, IMG_profile_bg, IMG_profile);
}

void PopupTeamUserProfileConfirm::PrevOpen() {
    QorPopup::PrevOpen();
    SetData();
    FinalButton::Declare(*BTN_ok, [this] {
        SetParam(RESULT, true);
        Close();
    });
}

void PopupTeamUserProfileConfirm::SetData() {
    TXT_nickName->SetText(Label::Plain(GetParam<std::string>(PopupTeamUserProfile::PARAM_KEY_NICKNAME)));

    const bool showsPicture = GetParam<bool>(PopupTeamUserProfile::PARAM_KEY_IS_PUBLIC);
    const auto place = IMG_profile->GetComponent<RectTransform>();
    place->SetAnchoredPosition({0, showsPicture ? 0.0f : -5.0f});
    place->SetSize(showsPicture ? Vector2{70, 70} : Vector2{55, 55});
    if (showsPicture) PopupTeamUserProfile::ShowAccountPicture(IMG_profile);
    else TeamSystemHelper::ShowSprite(IMG_profile, "img_default_profile");
}

void PopupTeamUserProfileConfirm::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_ok != &button) Close();
}
