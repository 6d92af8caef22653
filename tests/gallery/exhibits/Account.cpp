#include "account/agegate/AgeGate_MainView.h"
#include "account/agegate/PopupAgeGate.h"
#include "account/settings/PopupCreator.h"
#include "account/settings/PopupPolicyAgree.h"
#include "account/settings/PopupPolicyAgree2.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "account/settings/PopupSetting.h"
#include "gallery/Exhibit.h"
#include "locale/PopupSelectLanguage.h"
#include "tools/PretendGameServices.h"
#include "tools/PretendSignIn.h"

namespace {

void ShowNews() {
    Visitor::Show<PopupSetting>();
    if (const auto settings = Cast<PopupSetting>(Visitor::AwaitPopup(typeid(PopupSetting))))
        settings->OnTopToggleEvent("news");
}

void ChooseAccount() { Visitor::Show<PretendSignIn>({{PretendSignIn::EParam::KIND, "SETTING_FACEBOOK"}}); }

void AskForAge() {
    PopupAgeGate::CheckProcess([](bool) {});
}

const bool hasAccount = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupSetting>(),
                                                     Exhibit::Popup<PopupSetting>("news", ShowNews),
                                                     Exhibit::Popup<PopupCreator>().After(3),
                                                     Exhibit::Popup<PopupPolicyAgree>(),
                                                     Exhibit::Popup<PopupPolicyAgree2>(),
                                                     Exhibit::Popup<PopupPolicyAgreeBeforePayment>(),
                                                     Exhibit::Popup<PretendSignIn>(ChooseAccount),
                                                     Exhibit::Popup<PretendGameServices>(),
                                                     Exhibit::Popup<PopupSelectLanguage>(),
                                                     Exhibit::Panel<AgeGate_MainView>("", AskForAge),
                                                 });

}  // namespace
