#include "account/settings/PopupPolicyAgree.h"

#include "account/settings/LegalPages.h"
#include "app/AppManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupPolicyAgree);

void PopupPolicyAgree::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, _imgAgree1, _imgAgree2, _imgAgreeAll, _btnAgree1, _btnAgree2, _btnAgreeAll, _btnDetail1, _btnDetail2,
           _btnClose, OBJ_waiting, OBJ_sign, Spinner);
}

void PopupPolicyAgree::PrevOpen() {
    QorPopup::PrevOpen();
    ShowMarks(false);
    FinalButton::Declare(*_btnClose, [this] { Exit(); });
    Invoke(SECONDS_UNTIL_ARMED, [this] { _next = true; });
}

void PopupPolicyAgree::OnButtonEvent(Button& button) {
    if (_btnAgree1 == &button) FlipMark(*_imgAgree1);
    else if (_btnAgree2 == &button) FlipMark(*_imgAgree2);
    else if (_btnAgreeAll == &button) OnAgree_All_BtnClicked();
    else if (_btnDetail1 == &button) LegalPages::OpenTermsOfService();
    else if (_btnDetail2 == &button) LegalPages::OpenPrivacyPolicy();
}

void PopupPolicyAgree::FlipMark(Image& mark) {
    if (_agree) return;
    mark.SetEnabled(!mark.IsEnabled());
    _imgAgreeAll->SetEnabled(_imgAgree1->IsEnabled() && _imgAgree2->IsEnabled());
}

void PopupPolicyAgree::ShowMarks(bool areShown) {
    for (const auto& mark : {_imgAgree1, _imgAgree2, _imgAgreeAll}) mark->SetEnabled(areShown);
}

void PopupPolicyAgree::OnAgree_All_BtnClicked() {
    if (!_next || _agree) return;
    ShowMarks(true);
    _agree = true;
    OBJ_waiting->SetActive(true);
    Invoke(SECONDS_UNTIL_SIGN, [this] {
        OBJ_sign->SetActive(true);
        Spinner->Play("turn");
    });
    Server::Instance().userAgree_update(WhileThere(*this, [this](bool isSuccess) { OnRecorded(isSuccess); }), false);
}

void PopupPolicyAgree::OnRecorded(bool isSuccess) {
    CancelInvokes();
    OBJ_waiting->SetActive(false);
    OBJ_sign->SetActive(false);
    const bool isSentLater = !isSuccess && ServerFailure::IsAnswerLost();
    if (isSentLater) UNSENT.Set(true);
    _agree = isSuccess || isSentLater;
    if (!_agree) return;  // the question stays open
    SetParam(EParam::B_AGREE, true);
    Close();
}

void PopupPolicyAgree::OnAndroidBackbutton() {
    if (PopupManager::Instance().topPopup() == this && !IsAnimating() && !_agree)
        AppManager::it().ShowExitAppPopup(true);
}

void PopupPolicyAgree::Exit() {
    if (_agree) return;
    SetParam(EParam::B_AGREE, false);
    Close();
}
