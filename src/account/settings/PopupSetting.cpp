#include "account/settings/PopupSetting.h"

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/settings/LegalPages.h"
#include "account/settings/PopupCreator.h"
#include "account/settings/PopupSettingNoticeTableView.h"
#include "account/settings/PopupSettingToggleButton.h"
#include "account/settings/SupportPages.h"
#include "app/AppManager.h"
#include "app/PopupWebView.h"
#include "app/StartOptions.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "device/push/PopupPushOnOff.h"
#include "device/push/QorFcmInit.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/Device.h"
#include "locale/LanguagePack.h"
#include "locale/PopupSelectLanguage.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "social/PopupRegisterCoupon.h"
#include "sound/SoundManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

COMPONENT(PopupSetting);

void PopupSetting::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_settingView, OBJ_noticeView, _btnSettings, _btnNews, _btnBGM, _btnSFX, _btnPush, _btnFacebook,
           _btnGMail, _btnParlo, BTN_close, BTN_Language, BTN_coupon, BTN_Support, BTN_Policy, BTN_PARLOPolicy,
           BTN_GDPR, BTN_youtube, BTN_community, BTN_credits, BTN_copyId, BTN_Logout, BTN_Unregister,
           BTN_updateForceStatic, TXT_playerTag, TXT_supportId, TXT_currentVersion, TXT_lastestVersion, m_spine,
           m_noticeTableView);
}

// The newest version with coupons: what the store has yet to review has none
static constexpr Setting COUPON_VERSION_GOOGLE{"coupon_version_google", ""};

// Opening and closing

void PopupSetting::PrevOpen() {
    QorPopup::PrevOpen();
    MessageBroker::Subscribe<QorVXP::MessageEvent>(*this, [](const QorVXP::MessageEvent& message) {
        if (message.MessageType == QorVXP::MessageEvent::EMessageType::GO_TO_TITLE) AppManager::GoToTitle(false);
    });
    OnTopToggleEvent("settings");
    SetButtonStatus();
    SetGameInfo();

    // A build for players has no platform behind these. Versions that the store has yet to review have no coupons.
    const bool isReviewed = !COUPON_VERSION_GOOGLE.IsGiven() ||
                            QORCommon::CheckVersion(COUPON_VERSION_GOOGLE(), QorBuildSettings::CLIENT_VERSION()) >= 0;
    BTN_coupon->gameObject->SetActive(isReviewed && ParloSDK::HasAccounts());
    _btnParlo->transform->Parent()->gameObject->SetActive(ParloSDK::HasAccounts());  // with all three switches
    BTN_community->gameObject->SetActive(ParloSDK::HasPages());
    BTN_GDPR->gameObject->SetActive(QorPaymentSettings::IsEuropeanEdition());
    BTN_updateForceStatic->gameObject->SetActive(StartOptions::Given().developer && !QorBuildSettings::IsService());

    Log::Info("QorVXP::()->Add Action");
    if (SNS::Instance()) SNS::Instance()->OnError.Add(*this, &PopupSetting::OnErrorLoginSns);
}

void PopupSetting::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
    m_spine->Play("start1");
    m_spine->Queue("idle1", true);
}

void PopupSetting::PrevClose() {
    QorPopup::PrevClose();
    Log::Info("QorVXP::()->Remove Action");
    if (SNS::Instance()) SNS::Instance()->OnError.Remove(*this, &PopupSetting::OnErrorLoginSns);
    if (_platformAnswer != EPlatformAnswer::SILENCE) return;
    SNS::Instance()->OnLogin.Remove(*this, &PopupSetting::OnLogin);
    QorVXP::singleton().SetLeavesLateAccount(true);
}

// The key reaches every open popup, and a sign-in or sign-out that is under way needs this one until its end.
void PopupSetting::OnAndroidBackbutton() {
    if (PopupManager::Instance().topPopup() == this && !SimpleLoading::IsShowing()) QorPopup::OnAndroidBackbutton();
}

// What it shows

void PopupSetting::OnTopToggleEvent(std::string_view inId) {
    _btnSettings->SetToggle(inId == "settings");
    OBJ_settingView->SetActive(inId == "settings");
    _btnNews->SetToggle(inId == "news");
    OBJ_noticeView->SetActive(inId == "news");
    if (inId == "news") ShowNotice();
}

void PopupSetting::SetButtonStatus() {
    const QorVXP::AccountType account = QorVXP::ACCOUNT_TYPE();
    _btnFacebook->SetToggle(account == QorVXP::AccountType::facebook);
    _btnGMail->SetToggle(account == QorVXP::AccountType::google_plus);
    _btnParlo->SetToggle(account == QorVXP::AccountType::parlo);
    _btnBGM->SetToggle(SoundManager::Instance().IsBGMOn());
    _btnSFX->SetToggle(SoundManager::Instance().IsSFXOn());
    const auto user = ServerModel::Instance().user_data;
    _btnPush->SetToggle(user && user->push_disabled == "0");
}

void PopupSetting::SetGameInfo() {
    using ProjectExtensions::Locale;
    TXT_playerTag->SetText(Locale("PLAYER_TAG", QorVXP::PARLO_MEMBER_NO()));
    TXT_supportId->SetText(Locale("SUPPORT_ID", QorVXP::SERVER_PID()));
    TXT_currentVersion->SetText(Locale("CURRENT_VERSION", QORCommon::CLIENT_VERSION_FOR_DISPLAY()));
    TXT_lastestVersion->SetText(Locale("LATEST_VERSION", QORCommon::LatestMarketVersionForDisplay()));
}

void PopupSetting::ShowNotice() {
    m_noticeTableView->SetInfo();
    m_noticeTableView->Refresh();
    const auto map = WorldMapManager::Instance();
    if (!map || !map->worldMapUI()) return;
    if (const auto sign = map->worldMapUI()->SettingNoticeController()) sign->UpdateLocalData();
}

// The buttons

void PopupSetting::OnButtonEvent(Button& button) {
    const auto is = [&](const auto& control) { return control->gameObject == button.gameObject; };
    if (is(BTN_close)) Exit();
    else if (is(_btnSettings)) OnTopToggleEvent("settings");
    else if (is(_btnNews)) OnTopToggleEvent("news");
    else if (is(_btnBGM)) OnTouchBGM();
    else if (is(_btnSFX)) OnTouchSFX();
    else if (is(_btnPush)) OnTouchPush();
    else if (is(_btnParlo)) OnClickAccount(_btnParlo, Module::PARLO_LOGIN_MODULE_TYPE_PARLO);
    else if (is(_btnFacebook)) OnClickAccount(_btnFacebook, Module::PARLO_LOGIN_MODULE_TYPE_FACEBOOK);
    else if (is(_btnGMail)) OnClickAccount(_btnGMail, Module::PARLO_LOGIN_MODULE_TYPE_GOOGLE);
    else if (is(BTN_Logout)) OnTouchLogout();
    else if (is(BTN_Unregister)) OnTouchUnregister();
    else if (is(BTN_copyId)) CopyUserId();
    else if (is(BTN_Language)) PopupManager::Instance().Show<PopupSelectLanguage>();
    else if (is(BTN_Support)) OnTouchSupport();
    else if (is(BTN_coupon)) OnTouchCoupon();
    else if (is(BTN_community)) OnClickCommunity();
    else if (is(BTN_youtube)) OnTouchYoutube();
    else if (is(BTN_credits)) OnTouchCredits();
    else if (is(BTN_Policy)) OpenPage(LegalPages::Addresses().terms_of_service);
    else if (is(BTN_PARLOPolicy)) OpenPage(LegalPages::Addresses().parlo_terms_of_service);
    else if (is(BTN_GDPR)) PopupWebView::OpenPopup(SupportPages::PrivacyRequestAddress(), false, {});
    else if (is(BTN_updateForceStatic)) ForceStaticUpdate();
}

bool PopupSetting::IsOnlineOrSaysSo() {
    if (!NetworkHelper::IsOnline()) OfflineNotice::Tell({});
    return NetworkHelper::IsOnline();
}

// The switches

void PopupSetting::OnTouchBGM() {
    const bool isOn = !_btnBGM->IsOn();
    if (!SoundManager::Instance().SetOptionData(SoundManager::PREFS_BGM, isOn)) return;
    _btnBGM->SetToggle(isOn);
    SoundManager::Instance().TurnBGMOn(isOn);
    IndicatorUI::Show(isOn ? IndicatorText::INDICATOR_BGM_ON : IndicatorText::INDICATOR_BGM_OFF);
}

void PopupSetting::OnTouchSFX() {
    const bool isOn = !_btnSFX->IsOn();
    if (!SoundManager::Instance().SetOptionData(SoundManager::PREFS_EFFECT, isOn)) return;
    _btnSFX->SetToggle(isOn);
    SoundManager::Instance().TurnSfxOn(isOn);
    IndicatorUI::Show(isOn ? IndicatorText::INDICATOR_SFX_ON : IndicatorText::INDICATOR_SFX_OFF);
}

void PopupSetting::OnTouchPush() {
    if (!IsOnlineOrSaysSo()) return;
    const bool isDisabled = _btnPush->IsOn();
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this, isDisabled](bool isSuccess) {
        if (isSuccess) OnPushSwitched(isDisabled);
        else ServerFailure::Alert();
    }));
    Server::Instance().register_pushtoken_disable(onAnswered, isDisabled, true, false);
}

void PopupSetting::OnPushSwitched(bool isDisabled) {
    _btnPush->SetToggle(!isDisabled);
    const auto user = ServerModel::Instance().user_data;
    if (user) user->SetPushDisabledState(isDisabled ? "1" : "0");
    PopupManager::Instance().Show<PopupPushOnOff>({{"isDisabled", isDisabled}});
    QorFcmInit::FollowPushSwitch();
}

// Other pages

void PopupSetting::OpenPage(const std::string& address) {
    if (IsOnlineOrSaysSo()) PopupWebView::OpenPopup(address, false, {});
}

void PopupSetting::OnTouchSupport() {
    if (SupportPages::HasCustomerService() || !ParloSDK::HasPages()) SupportPages::OpenCustomerService();
    else if (IsOnlineOrSaysSo()) SupportPages::OpenHelp();
}

static constexpr Setting SETTING_YOUTUBE_URL{"setting_youtube_url", ""};  // the page with our videos

void PopupSetting::OnTouchYoutube() {
    if (!IsOnlineOrSaysSo()) return;
    Device::OpenAddress(SETTING_YOUTUBE_URL());
}

void PopupSetting::OnClickCommunity() {
    if (!IsOnlineOrSaysSo() || !Statics::Instance().IsEnabledParloSdk()) return;
    QorParloSDK::LaunchUI([](const auto&) {}, ParloSDK::ParloLaunchUI::PARLO_COMMUNITY, true,
                          QorParloSDK::LaunchUIType::launch_activity_type);
}

void PopupSetting::OnTouchCoupon() {
    if (!IsOnlineOrSaysSo() || !Statics::Instance().IsEnabledParloSdk()) return;
    QorVXP& hub = QorVXP::singleton();
    const bool hasCharacter = QorParloSDK::NICKNAME_NO() != 0;  // the coupon's goods are for it
    if (hub.IS_SUCCESS_PARLO_SDK && hasCharacter) PopupManager::Instance().Show<PopupRegisterCoupon>();
    else hub.ParloInitRetry();
}

void PopupSetting::OnTouchCredits() {
    if (Statics::Instance().setting_creator.Count() > 0) PopupManager::Instance().Show<PopupCreator>();
    else Log::Warning("There are no credits: the table setting_creator is empty");
}

void PopupSetting::ForceStaticUpdate() {
    if (QorBuildSettings::IsService() || SimpleLoading::IsShowing()) return;
    const auto onLoggedIn = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (isSuccess) StartRoutine(Co_DownloadLocale());
    }));
    Server::Instance().init(onLoggedIn, Json::Object().Set("0", "0").Write(), false);
}

Routine PopupSetting::Co_DownloadLocale() {
    const auto waiting = SimpleLoading::Show();
    co_await LanguagePack::Co_RenewTexts();
    AppManager::GoToTitle(false);
}
