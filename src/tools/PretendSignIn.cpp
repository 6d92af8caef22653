#include "tools/PretendSignIn.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/ParloSDK.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PretendSignIn);

void PretendSignIn::Install() {
    ParloSDK::SetAccountChooser([](ParloSDK::LoginModuleType module, ParloSDK::Chosen chosen) {
        using enum ParloSDK::LoginModuleType;
        const char* kind = module == PARLO_LOGIN_MODULE_TYPE_FACEBOOK ? "SETTING_FACEBOOK"
                           : module == PARLO_LOGIN_MODULE_TYPE_GOOGLE ? "SETTING_GOOGLE"
                                                                      : "SETTING_PARLO";
        const auto onClosed = [chosen](const Parameters& answer) {
            const auto account = answer.Get<std::string>(EParam::ACCOUNT);
            chosen(account.empty() ? std::nullopt : std::optional(account));
        };
        PopupManager::Instance().Show<PretendSignIn>({{EParam::KIND, kind}}, onClosed,
                                                     [](QorPopup& popup) { popup.SetViewCamera(nullptr); });
    });
    ParloSDK::SetPageViewer([](ParloSDK::ParloLaunchUI) {
        SimplePopup::Alert(ProjectExtensions::Locale("PRETEND_PAGE_DESC"), {},
                           ProjectExtensions::Locale("PRETEND_PAGE_TITLE"));
    });
}

void PretendSignIn::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, TXT_desc);
}

void PretendSignIn::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    TXT_desc->SetText(Locale("PRETEND_SIGN_IN_DESC", Locale(GetParam<std::string>(EParam::KIND))));
}

// Each account is a button of its name.
void PretendSignIn::OnButtonEvent(Button& button) {
    if (BTN_close != &button) SetParam(EParam::ACCOUNT, button.gameObject->name);
    Close();
}
