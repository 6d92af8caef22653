#include "team/PopupTeamUserProfile.h"

#include "account/QorVXP.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "locale/words/BadWordFilterWrapper.h"
#include "team/PopupTeamUserProfileConfirm.h"
#include "team/TeamSystemHelper.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupTeamUserProfile);

using ProjectExtensions::Locale;

// A toast says what is wrong.
static bool IsFitNickname(const std::string& name) {
    return BadWordFilterWrapper::Instance().CheckNameText(name) == BadWordFilterWrapper::CheckStatus::OK;
}

void PopupTeamUserProfile::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_ok, BTN_nickname, BTN_public, BTN_private, IF_nickname, TXT_public, TXT_private,
           TXT_desc, IMG_topProfile, IMG_userProfile, IMG_selected);
}

void PopupTeamUserProfile::Ask(OnChosen onChosen) {
    const auto onClosed = [onChosen = std::move(onChosen)](const Parameters& answer) {
        const auto nickname = answer.Get<std::string>(PARAM_KEY_NICKNAME);
        if (!nickname.empty()) onChosen(nickname, answer.Get<bool>(PARAM_KEY_IS_PUBLIC));
    };
    PopupManager::Instance().Show<PopupTeamUserProfile>(nullptr, onClosed);
}

void PopupTeamUserProfile::PrevOpen() {
    QorPopup::PrevOpen();
    SetData();
}

void PopupTeamUserProfile::SetData() {
    IF_nickname->SetText(ServerDatas::MyTeamUserInfo::ChosenName());  // under which the last team knew them
    ChangeProfileVisibility(true);
    ShowAccountPicture(IMG_topProfile);
    ShowAccountPicture(IMG_userProfile);
}

void PopupTeamUserProfile::ShowAccountPicture(Ref<Image> image) {
    TeamSystemHelper::ShowSprite(image, "img_default_profile2");
    const std::string address = QorVXP::THUMBNAIL_URL().value_or("");
    if (!ExtensionMethod::IsNullOrEmpty(address)) ExtensionMethod::SetUrlImage(image, address, false);
}

void PopupTeamUserProfile::ChangeProfileVisibility(bool isPublic) {
    constexpr float OUTLINE = 1.2f;
    _isPublic = isPublic;
    IMG_selected->transform->SetParent((isPublic ? BTN_public : BTN_private)->transform);
    IMG_selected->GetComponent<RectTransform>()->SetAnchoredPosition({});
    IMG_selected->SetActive(true);
    TXT_desc->SetText(Locale(isPublic ? "TEAM_PICTURE_SHOWN_DESC" : "TEAM_PICTURE_HIDDEN_DESC"));
    for (const auto& [label, isChosen] : {std::pair(TXT_public, isPublic), {TXT_private, !isPublic}}) {
        label->color = QORCommon::ParseHtmlColor(isChosen ? "#87EA54FF" : "#5A566AFF");
        label->outlineWidth = isChosen ? OUTLINE : 0;
    }
}

// What was typed stays, so that it can be mended.
void PopupTeamUserProfile::OnInputFieldEnd(InputField& field) {
    QorPopup::OnInputFieldEnd(field);
    if (!field.GetText().empty()) IsFitNickname(field.GetText());
}

void PopupTeamUserProfile::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_nickname == &button) Pointers::Select(IF_nickname->gameObject);
    else if (BTN_public == &button) ChangeProfileVisibility(true);
    else if (BTN_private == &button) ChangeProfileVisibility(false);
    else if (BTN_ok == &button && IsFitNickname(IF_nickname->GetText())) Confirm();
}

void PopupTeamUserProfile::Confirm() {
    const std::string nickname = IF_nickname->GetText();
    const auto onClosed = WhileThere(*this, [this, nickname, isPublic = _isPublic](const Parameters& answer) {
        if (!answer.Get<bool>(PopupTeamUserProfileConfirm::RESULT)) return;
        SetParam(PARAM_KEY_NICKNAME, nickname);
        SetParam(PARAM_KEY_IS_PUBLIC, isPublic);
        Close();
    });
    PopupManager::Instance().Show<PopupTeamUserProfileConfirm>(
        {{PARAM_KEY_NICKNAME, nickname}, {PARAM_KEY_IS_PUBLIC, _isPublic}}, onClosed);
}
