#pragma once

#include <string>
#include <string_view>

#include "account/SNS.h"
#include "engine/platform/ParloSDK.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class PopupSettingNoticeTableView;
class PopupSettingToggleButton;
class Skeleton;

// What the gear on the world map opens. One tab has the switches, the player's account and the ways to pages outside
// the game; the other has the news.
class PopupSetting : public QorPopup {
public:
    void OnTopToggleEvent(std::string_view inId);  // shows the tab "settings" or "news"
    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    using Switch = Ref<PopupSettingToggleButton>;
    using Module = ParloSDK::LoginModuleType;

    static constexpr float SECONDS_BETWEEN_SIGN_INS = 0.5f;
    static constexpr float PLATFORM_WAIT_SECONDS = 15;  // the longest that it may stay silent

    static bool IsOnlineOrSaysSo();
    void SetButtonStatus();
    void SetGameInfo();
    void ShowNotice();

    void OnTouchBGM();
    void OnTouchSFX();
    void OnTouchPush();
    void OnPushSwitched(bool isDisabled);

    static void OpenPage(const std::string& address);
    static void OnTouchSupport();
    static void OnTouchYoutube();
    static void OnClickCommunity();
    static void OnTouchCoupon();
    static void OnTouchCredits();
    void ForceStaticUpdate();  // for developers: all tables and the texts anew
    Routine Co_DownloadLocale();

    // Linking an account (PopupSetting_Account.cpp)
    void OnClickAccount(const Switch& account, Module module);
    void LoginByModule(Module logintype);
    Routine Co_Login(Module module);
    void OnLogin(const SNS::Response& response);
    static void OnCharacterSet();
    Routine Co_WaitForPlatform();
    void OnErrorLoginSns(const SNS::Response& response);
    void OnSignInFailed();

    // Leaving it
    enum class ELeaving { TO_TITLE, FOR_GOOD };
    void AskToSignOut();
    void OnTouchLogout();
    void OnTouchUnregister();
    void Unregister();
    Routine Co_Unregister();
    Routine Co_SignOut();
    Routine Co_Upload();
    void OnLogout(const SNS::Response& response);
    Routine Co_Logout(ELeaving leaving);
    Routine Co_GoToTitle(ELeaving leaving);
    static void CopyUserId();

    Ref<GameObject> OBJ_settingView, OBJ_noticeView;
    Switch _btnSettings, _btnNews, _btnBGM, _btnSFX, _btnPush, _btnFacebook, _btnGMail, _btnParlo;
    Ref<Button> BTN_close, BTN_Language, BTN_coupon, BTN_Support, BTN_Policy, BTN_PARLOPolicy, BTN_GDPR, BTN_youtube;
    Ref<Button> BTN_community, BTN_credits, BTN_copyId, BTN_Logout, BTN_Unregister, BTN_updateForceStatic;
    Ref<Label> TXT_playerTag, TXT_supportId, TXT_currentVersion, TXT_lastestVersion;
    Ref<Skeleton> m_spine;
    Ref<PopupSettingNoticeTableView> m_noticeTableView;

    enum class EPlatformAnswer { AWAITED, DONE, FAILED, SILENCE };
    EPlatformAnswer _platformAnswer = EPlatformAnswer::DONE;  // to the latest sign-in or sign-out
    bool _isUploaded = false;                                 // false when the player has called off what needs it
    bool isClicked = false;
};
