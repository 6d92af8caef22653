#include "account/settings/PopupPolicyAgreeBeforePayment.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "account/agegate/PopupAgeGate.h"
#include "account/settings/LegalPages.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/AgreePerUser.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupPolicyAgreeBeforePayment);

void PopupPolicyAgreeBeforePayment::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_Agree, BTN_close, BTN_Link_1, BTN_Link_2, BTN_Agree, TXT_Contents, _toggles);
}

void PopupPolicyAgreeBeforePayment::CheckProcess(std::function<void(bool)> onChecked) {
    const auto agreement = ServerModel::Instance().agree_per_user;
    const bool hasAgreed = agreement && agreement->IsAgreed();
    const bool isInEurope = QorPaymentSettings::IsEuropeanEdition();
    if ((hasAgreed || isInEurope) && PopupAgeGate::IsUnderBasisAge()) {
        onChecked(false);
        return PopupAgeGate::ShowSoYoung({});
    }
    if (hasAgreed) return onChecked(true);
    PopupManager::Instance().Show<PopupPolicyAgreeBeforePayment>(nullptr, [onChecked](const Parameters& answer) {
        if (answer.Get<bool>(EParam::B_AGREE)) onChecked(true);
    });
}

void PopupPolicyAgreeBeforePayment::CheckProcess(Component& shop, std::function<void()> pay) {
    CheckProcess([shop = Ref(&shop), pay = std::move(pay)](bool mayPay) {
        if (shop && mayPay) pay();
    });
}

void PopupPolicyAgreeBeforePayment::PrevOpen() {
    QorPopup::PrevOpen();
    for (const auto& toggle : _toggles) toggle->SetOn(false);
    const bool isInEurope = QorPaymentSettings::IsEuropeanEdition();
    TXT_Contents->SetText(ProjectExtensions::Locale(isInEurope ? "POPUP_POLICY_AGREE_BEFORE_PAYMENT_CONTENTS_4"
                                                               : "POPUP_POLICY_AGREE_BEFORE_PAYMENT_CONTENTS_3"));
}

bool PopupPolicyAgreeBeforePayment::IsAgreed() const {
    return std::ranges::all_of(_toggles, [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
}

void PopupPolicyAgreeBeforePayment::OnToggleEvent(Toggle&) {
    OBJ_Agree->SetActive(!IsAgreed());
    BTN_Agree->gameObject->SetActive(IsAgreed());
}

void PopupPolicyAgreeBeforePayment::OnButtonEvent(Button& button) {
    if (BTN_close == &button) Exit();
    else if (BTN_Agree == &button) Agree();
    else if (BTN_Link_1 == &button) LegalPages::OpenTermsOfService();
    else if (BTN_Link_2 == &button) LegalPages::OpenPrivacyPolicy();
}

void PopupPolicyAgreeBeforePayment::Agree() {
    if (HasParam(EParam::B_AGREE) || !IsAgreed()) return;
    SetParam(EParam::B_AGREE, true);
    const auto onAnswered =
        SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) { OnRecorded(isSuccess); }));
    Server::Instance().userAgree_update(onAnswered, false);
}

void PopupPolicyAgreeBeforePayment::OnRecorded(bool isSuccess) {
    if (isSuccess) {
        QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::AGREED);
        Close();
    } else Parameters(Param()).Remove(EParam::B_AGREE);
}

void PopupPolicyAgreeBeforePayment::Exit() {
    if (HasParam(EParam::B_AGREE)) return;
    SetParam(EParam::B_AGREE, false);
    Close();
}
