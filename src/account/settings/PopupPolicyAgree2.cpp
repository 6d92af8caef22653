#include "account/settings/PopupPolicyAgree2.h"

#include <algorithm>

#include "app/PopupWebView.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForSignal.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupPolicyAgree2);

void PopupPolicyAgree2::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, _imgAgree, _imgAgreeAll, _btnAgree, _btnDetail, _btnAgreeAll);
}

void PopupPolicyAgree2::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    ShowMarks(false);
}

void PopupPolicyAgree2::OnButtonEvent(Button& button) {
    if (_btnDetail == &button) return OnDetailBtnClicked();
    _agreeing.Stop();
    ShowMarks(_btnAgreeAll == &button || !_imgAgree->IsEnabled());
    if (_btnAgreeAll == &button) _agreeing = StartRoutine(Co_Agree());
}

void PopupPolicyAgree2::ShowMarks(bool areShown) {
    _imgAgree->SetEnabled(areShown);
    _imgAgreeAll->SetEnabled(areShown);
}

// The game's page in the store lists what it needs access to.
void PopupPolicyAgree2::OnDetailBtnClicked() {
    const std::string edition = QorBuildSettings::IsService() ? "" : QorBuildSettings::IsStage() ? "-stage" : "-dev";
    PopupWebView::OpenPopup("https://store.example/apps/sweet-kitchen" + edition, true, {});
}

Routine PopupPolicyAgree2::Co_Agree() {
    VellicorNativeExtension& device = VellicorNativeExtension::Instance();
    const EPermissionGrantType state = device.CheckPermission(PERMISSION);
    constexpr const char* STATE_NAMES[] = {"NONE", "ALREADY_GRANTED", "NEED_EXPLANATION", "NOT_NEED_EXPLANATION"};
    Log::Info(Text::Format("CheckPermission : {0}", STATE_NAMES[std::clamp(int(state) + 1, 0, 3)]));
    if (state != EPermissionGrantType::ALREADY_GRANTED && state != EPermissionGrantType::NONE) {
        WaitForSignal answered;
        device.RequestPermission(PERMISSION, answered, answered);
        co_await answered.Wait();
    }
    if (device.CheckPermission(PERMISSION) != EPermissionGrantType::ALREADY_GRANTED) {
        ShowMarks(false);
        co_return SimplePopup::Alert(ProjectExtensions::Locale("POLICY_AGREE_CONTENT"),
                                     [] { VellicorNativeExtension::Instance().showAppDetail(); });
    }
    co_await Seconds(SECONDS_TO_SEE_THE_MARKS);
    Parameters(Param()).Clear();
    SetParam(PARAM_KEY_CLICK_BUTTON, PARAM_KEY_CLICK_AGREE);
    Close();
}
