/*
 * Plays the settings popup through its buttons and checks what the player sees, what the server is
 * sent and which account is left. Tests that need their own tables put them in place before Open,
 * which starts the game and shows the popup; faults ordered from the server come before the step
 * that meets them. The browser is replaced by the list opened, and signing in is cancelled until a
 * test sets another account chooser. Logging out is the longest path: what the server has not yet
 * had goes out first, and the player's id is emptied once that is done or given up.
 */
#include "account/settings/PopupSetting.h"

#include "account/SigningIn.h"
#include "account/agegate/WithoutAgeGate.h"
#include "account/settings/LegalPages.h"
#include "account/settings/PopupCreator.h"
#include "account/settings/PopupSettingToggleButton.h"
#include "account/settings/SettingNoticeCell.h"
#include "account/settings/SupportPages.h"
#include "assets/UrlImageLoader.h"
#include "data/model/records/UserData.h"
#include "device/VellicorNativeExtension.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Crypto.h"
#include "engine/interface/Image.h"
#include "engine/network/LocalServer.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/RequestForm.h"
#include "server/offline/UploadOfflineLog.h"
#include "sound/SoundManager.h"
#include "tools/PretendSignIn.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"

using ProjectExtensions::Locale;
using testing::ElementsAre;
using testing::IsEmpty;

class Settings : public SigningIn {
protected:
    // The browser callback holds this, so the addresses land in the list of the running test.
    // Cancelling is the default answer, so a test that links an account has to set its own
    // chooser.
    Settings() {
        IndicatorUI::CreateInstance();
        Device::SetBrowser([this](const std::string& address) { opened.push_back(address); });
        CancelSignIns();
    }

    static void CancelSignIns() {
        // An answer of nullopt is a player who cancels. That differs from an empty chooser, with
        // which the account buttons are not shown, and from one that never answers, which runs
        // into the time limit.
        ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen(std::nullopt); });
    }

    void Open() {
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(Start());
        SwitchAgeGateOff();
        // The result is dropped to take the calls of the start out of the count, so that a later
        // NewCalls tells just what was sent since.
        NewCalls();
        PopupManager::Instance().Show<PopupSetting>();
        Wait(1);
    }

    // For a player who has linked her town with her account.
    void OpenAsAnna() {
        Open();
        // This chooser stays in place after the helper returns, so a later touch on an account
        // button would get anna again. A test that wants another answer has to set the chooser
        // anew.
        ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen("anna"); });
        Touch("btnGMail");
        Wait(1);
        AnswerPolicy(true);
        Press("BTN_confirm");
    }

    // Needs a call that was held with Fault::HOLD beforehand. The logout must still be waiting a
    // second after the yes, with the player's id in place, and must finish within three seconds
    // once the answer is let go.
    void ExpectLogoutAfterHeldAnswer() {
        Touch("BTN_Logout");
        Press("BTN_yes");
        Wait(1);
        EXPECT_NE(QorVXP::SERVER_PID(), "");
        ReleaseHeld();
        EXPECT_TRUE(WaitUntil([] { return QorVXP::SERVER_PID().empty(); }, 3));
    }

    static bool IsOn(const std::string& name) {
        return Control(name)->GetComponent<PopupSettingToggleButton>()->IsOn();
    }
    static std::string TextOf(const std::string& name) { return Control(name)->GetComponent<Label>()->GetText(); }

    std::vector<std::string> opened;  // in the browser
};

// It lies as high as the terms, which are asked about while the title loads.
TEST_F(Settings, APageThatCannotExistHereSaysSo) {
    Open();
    PretendSignIn::Install();
    const auto waiting = SimpleLoading::Show();
    LegalPages::OpenTermsOfService();
    Wait(1);
    EXPECT_EQ(Shown(), Locale("PRETEND_PAGE_DESC"));
    EXPECT_FALSE(SimpleLoading::Covers(Top()));
    Picture("page_on_a_phone");
}

TEST_F(Settings, ASwitchChangesOnlyWithWhatIsStored) {
    Open();
    Touch("btnBGM");
    EXPECT_FALSE(IsOn("btnBGM"));
    EXPECT_FALSE(SoundManager::Instance().IsBGMOn());
    EXPECT_TRUE(SoundManager::Instance().IsSFXOn());
    Wait(2);

    // The server refuses, so the switch has to show on once the alert is answered; off would
    // contradict what is stored.
    Order("register/pushtoken/disable", {Fault::ERROR, 9004});
    Touch("btnPush");
    EXPECT_EQ(Shown(), Locale("E_SERVER_NOT_ALLOWED"));
    Press("BTN_confirm");
    EXPECT_TRUE(IsOn("btnPush"));

    const auto push = Control("btnPush")->GetComponent<PopupSettingToggleButton>();
    Touch("btnPush");
    Wait(0.5);
    EXPECT_FALSE(push->IsOn());
    // The stored flag has the opposite sense of the switch: 1 stands for push messages turned off.
    EXPECT_EQ(ServerModel::Instance().user_data->push_disabled, "1");
    Wait(0.5);
    EXPECT_EQ(TextOf("TXT_desc"), Locale("DESC_PUSH_UNSUBSCRIBE"));
    Press("BTN_confirm");
    EXPECT_TRUE(Cast<PopupSetting>(Top()));
}

TEST_F(Settings, WhatNeedsTheNetworkSaysSoAndDoesNothing) {
    Open();
    Device::SetNetworkStatus("NOT_CONNECTED");
    for (const char* button : {"btnPush", "btnGMail", "BTN_Logout", "BTN_Unregister", "BTN_youtube", "BTN_Policy"}) {
        Touch(button);
        Wait(0.6);
        ASSERT_TRUE(Cast<PopupNetworkUnavailable>(Top())) << button;
        PopupManager::Instance().OnAndroidBackButton();  // which leaves the settings open
        Wait(0.6);
    }
    EXPECT_THAT(NewCalls(), IsEmpty());
    EXPECT_THAT(opened, IsEmpty());
}

TEST_F(Settings, TheNewsShowTheirOwnNoticesAndOpenOnlyWebPages) {
    // Doubled braces come out as single ones, so the row is one JSON object with its id, type,
    // title and link filled in. The dates from 2020 to 2099 keep the notice current.
    const auto row = [](int id, int type, const char* title, const char* link) {
        return Text::Format(R"({{"id": {0}, "enabled": 1, "type": {1}, "title": "{2}", "content": "NEWS_TIPS",
            "start": "2020-01-01 00:00:00", "end": "2099-01-01 00:00:00", "bt_link": "{3}"}})",
                            id, type, title, link);
    };
    // Each row is a case of its own: type 1 must not be listed here, type 0 is listed but its file
    // address must not be opened, and type 2 is listed and its https page opens.
    ServeTable("notice", "[" + row(1, 1, "NEWS_WELCOME_TITLE", "https://map.example") + "," +
                             row(2, 0, "NEWS_ACCOUNT_TITLE", "file:///bin/http") + "," +
                             row(3, 2, "NEWS_TIPS_TITLE", "https://tips.example") + "]");
    Open();
    Touch("btnNews");
    EXPECT_FALSE(Control("btnBGM"));
    EXPECT_FALSE(Control("NoNews"));

    std::vector<std::string> titles;
    for (const auto& label : Top()->gameObject->GetComponentsInChildren<Label>(false)) {
        // The window's own heading is a TXT_title too, so it is left out by its text.
        if (label->gameObject->name != "TXT_title" || label->GetText() == Locale("SETTING_TITLE")) continue;
        titles.push_back(label->GetText());
        Tap(WindowPoint(label->transform->Position()));
    }
    EXPECT_THAT(titles, testing::UnorderedElementsAre(Locale("NEWS_ACCOUNT_TITLE"), Locale("NEWS_TIPS_TITLE")));
    EXPECT_THAT(opened, ElementsAre("https://tips.example"));
}

TEST_F(Settings, ARowOfTheNewsShowsThePictureOfItsOwnNoticeAndKeepsIt) {
    std::string pictures[2];  // told apart by their widths, which are the ids of their notices
    for (const int width : {1, 2}) pictures[width - 1] = Texture::Create(width, 1)->EncodePng();
    // The comparison gives 0 or 1 and serves as the index: GET /2 gets pictures[1], which is 2
    // pixels wide, and GET /1 gets pictures[0].
    LocalServer icons{[&](const std::string& request) {
        return "HTTP/1.1 200 OK\r\n\r\n" + pictures[request.starts_with("GET /2")];
    }};
    const auto row = [&](int id) {
        return Text::Format(R"({{"id": {0}, "enabled": 1, "type": 0, "title": "NEWS_TIPS_TITLE", "content": "NEWS_TIPS",
            "start": "2020-01-01 00:00:00", "end": "2099-01-01 00:00:00", "image_icon": "{1}"}})",
                            id, icons.Address("/" + Text::From(id)));
    };
    ServeTable("notice", "[" + row(1) + "," + row(2) + "]");
    Open();
    UrlImageLoader::Instance().Init("", nullptr, nullptr, 100'000, 100'000, 0, 10);  // keeps only what is shown

    const auto settings = Cast<PopupSetting>(Top());
    settings->OnTopToggleEvent("news");
    const auto cells = settings->gameObject->GetComponentsInChildren<SettingNoticeCell>(false);
    ASSERT_EQ(cells.size(), 2u);
    cells[0]->Reset(2);  // as by scrolling, before any picture has come
    cells[1]->Reset(1);
    Wait(1);

    // Read in the order of the cells, 2 and 1 are the notices last given to them. A picture that
    // came for a cell's earlier notice and was kept would show up as a wrong width.
    std::vector<int> widths;
    for (const auto& image : settings->gameObject->GetComponentsInChildren<Image>(false))
        if (image->gameObject->name == "IMG_icon" && image->sprite && image->sprite->GetTexture())
            widths.push_back(image->sprite->GetTexture()->Width());
    EXPECT_THAT(widths, ElementsAre(2, 1));
}

TEST_F(Settings, VersionsThatTheStoreHasYetToReviewHaveNoCoupons) {
    // This row is what hides the button; without it the coupon is there, as the next test sees.
    ServeTable("systems", R"([{"key": "coupon_version_google", "value": "0.0.1"}])");
    Open();
    EXPECT_FALSE(Control("BTN_coupon"));
}

TEST_F(Settings, PagesGoToTheBrowserAndTheIdToTheClipboard) {
    Open();
    EXPECT_TRUE(Control("BTN_coupon"));
    for (const char* button : {"BTN_Policy", "BTN_PARLOPolicy", "BTN_youtube"}) {
        Touch(button);
        Wait(0.6);
    }
    EXPECT_THAT(opened,
                ElementsAre("https://www.sweet-kitchen.example/en/terms", "https://accounts.parlo.example/en/terms",
                            "https://www.sweet-kitchen.example/videos"));
    VellicorNativeExtension::Instance().Initialize("", [](int, const Json&) {});
    Touch("BTN_copyId");
    EXPECT_EQ(Device::Clipboard(), QorVXP::SERVER_PID());
}

TEST_F(Settings, TheCreditsRollThroughTheirPagesAndClose) {
    // In the raw string the two backslashes and the n reach the game as a backslash and an n,
    // which the credits must turn into a line break. A name of none leaves its pair out, so there
    // is no TXT_job_3.
    ServeTable("setting_creator", R"([
        {"id": 1, "job1": "Oven\\nand stove", "name1": "Anna", "job2": "Salt", "name2": "Ben", "job3": "Sugar", "name3": "none"},
        {"id": 2, "job1": "Thanks", "name1": "Dear [user_name]"}])");
    Open();
    SNS::Instance()->me->nickname = "Bartholomew Bun";
    Touch("BTN_credits");
    Wait(2.5);
    EXPECT_EQ(TextOf("TXT_job_1"), "Oven\nand stove");
    EXPECT_EQ(TextOf("TXT_name_2"), "Ben");
    EXPECT_FALSE(Control("TXT_job_3"));
    // The nickname of 15 characters is cut to its first 10, Bartholome, and three dots. The second
    // page has one pair, so TXT_job_2 must be gone with the first page.
    EXPECT_TRUE(WaitUntil([] { return TextOf("TXT_name_1") == "Dear Bartholome..."; }, 4));
    EXPECT_FALSE(Control("TXT_job_2"));
    EXPECT_TRUE(WaitUntil([] { return !PopupManager::Instance().GetPopup<PopupCreator>(); }, 6));
}

TEST_F(Settings, ThePrivacyRequestNamesThePlayerAsTheServerReadsIt) {
    Open();
    SNS::Instance()->me->nickname = "A&B";
    // The address falls into three parts: the data after ?_data=, then _t=v1_ with the number of
    // the key in KeyTable, then _c= with a check. The test undoes the first part with Base64 and a
    // second Xor by the same key. In the plain text the ampersand of the name must be %26, or B
    // would read as another parameter.
    const auto parts = Text::Split(SupportPages::PrivacyRequestAddress(), '&');
    ASSERT_EQ(parts.size(), 3u);
    const std::string key = RequestForm::KeyTable().at(size_t(std::stoi(Text::Replace(parts[1], "_t=v1_", ""))));
    const std::string plain = RequestForm::Xor(key, *Crypto::FromBase64(Text::Split(parts[0], "?_data=").at(1)));
    EXPECT_THAT(plain, testing::EndsWith("&user_id=" + ServerModel::Instance().user_id() + "&nickname=A%26B"));
    EXPECT_EQ(parts[2], "_c=" + Crypto::Md5Hex(plain).substr(0, 8));
}

TEST_F(Settings, WithoutThePlatformHelpIsAPageOfOurOwnAndAccountsAreHidden) {
    ParloSDK::SetAccountChooser({});
    Open();
    for (const char* button : {"btnGMail", "btnFacebook", "btnParlo", "BTN_community", "BTN_coupon"})
        EXPECT_FALSE(Control(button)) << button;
    Touch("BTN_Support");
    Wait(0.6);
    EXPECT_THAT(opened, ElementsAre("https://www.sweet-kitchen.example/en/help"));
}

TEST_F(Settings, WhoDeclinesToUploadStaysInHisGameAndKeepsHisAccount) {
    OpenAsAnna();
    const std::string player = QorVXP::SERVER_PID();
    // Leaves a change that has yet to be uploaded, so the logout cannot finish without the server.
    Server::Instance().userflag_update({}, "UNSENT", "True", false);
    for (const char* status : {"NOT_CONNECTED", "WIFI"}) {
        const bool isOffline = status == std::string("NOT_CONNECTED");
        Touch("BTN_Logout");
        // The connection goes only after the touch: offline, BTN_Logout would bring up the network
        // notice at once and the question would not be asked. In the second round the network is
        // there, but the upload itself gets a 503.
        if (isOffline) Device::SetNetworkStatus(status);
        else Order("offline/validate/log", {Fault::STATUS, 503});
        Press("BTN_yes");
        Wait(1);
        ASSERT_TRUE(Cast<PopupNetworkUnavailable>(Top())) << status;
        Press("BTN_close");
        Wait(1);
        EXPECT_TRUE(Cast<PopupSetting>(Top()));
        EXPECT_TRUE(SNS::Instance()->isLogin());
        EXPECT_EQ(QorVXP::SERVER_PID(), player);
        EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::google_plus);
        Device::SetNetworkStatus("WIFI");
    }
    Touch("BTN_Logout");
    Press("BTN_yes");
    EXPECT_TRUE(WaitUntil([] { return QorVXP::SERVER_PID().empty(); }, 3));
}

// As after a silence, when all that has waited goes out by itself. Nothing is left for the logout's own upload.
TEST_F(Settings, ALogoutGoesOnWhenAnotherUploadHasTakenEverything) {
    Open();
    Server::Instance().userflag_update({}, "UNSENT", "True", false);
    // Ordered before the upload begins, which then takes the waiting change with it and stays
    // unanswered until ReleaseHeld.
    Order("offline/hb/log", {Fault::HOLD});
    UploadOfflineLog();
    ExpectLogoutAfterHeldAnswer();
}

// The title deletes it with the player's files.
TEST_F(Settings, ALogoutWaitsForACallThatTheServerHasNotAnswered) {
    static const KeptCalls NAMES("test/name", [](const Json&, bool) {});
    Open();
    Order("userprofile/update", {Fault::HOLD});
    NAMES.Send("Anna", Server::Instance().userProfile_update({}, "Anna", true));
    ExpectLogoutAfterHeldAnswer();
}

TEST_F(Settings, WhoseCallTheServerFailsAtMaySignOutWithoutIt) {
    static const KeptCalls NAMES("test/name", [](const Json&, bool) {});
    Open();
    const Fault failure{Fault::STATUS, 500};
    Order("userprofile/update", failure);
    NAMES.Send("Anna", Server::Instance().userProfile_update({}, "Anna", true));
    // No comes first and must leave the player signed in, which the check at the head of the
    // second round sees; yes then signs out though the call has failed each time. The fault is
    // ordered again in each round, for the attempt that the logout makes.
    for (const char* answer : {"BTN_no", "BTN_yes"}) {
        Wait(1);
        EXPECT_NE(QorVXP::SERVER_PID(), "");
        Touch("BTN_Logout");
        Order("userprofile/update", failure);
        Press("BTN_yes");
        Wait(1);
        EXPECT_EQ(Shown(), Locale("CONFIRM_LOGOUT_WITHOUT_REWARDS"));
        Press(answer);
    }
    EXPECT_TRUE(WaitUntil([] { return QorVXP::SERVER_PID().empty(); }, 3));
}

TEST_F(Settings, AnAccountThatComesAfterTheSettingsAreClosedIsSignedOutAgain) {
    Open();
    ParloSDK::Chosen late;
    // Keeps the callback instead of answering. After 16 seconds the game has given up and shown
    // its alert, and late plays the platform answering after all.
    ParloSDK::SetAccountChooser([&](Module, ParloSDK::Chosen chosen) { late = chosen; });
    Touch("btnGMail");
    Wait(16);
    Press("BTN_confirm");
    Touch("BTN_close");
    Wait(1);
    late("anna");
    Wait(1);
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
    EXPECT_NE(QorVXP::SERVER_PID(), "");
}

TEST_F(Settings, WhatFollowsAnAlertWaitsForIt) {
    OpenAsAnna();
    const std::string anna = QorVXP::SERVER_PID();

    Relaunch("second");
    ParloSDK::Chosen late;
    ParloSDK::SetAccountChooser([&](Module, ParloSDK::Chosen chosen) { late = chosen; });
    Open();
    Touch("btnGMail");
    Wait(16);
    EXPECT_EQ(Shown(), Locale("POPUP_FACEBOOK_CONNECT_FAIL"));
    // The account arrives while the alert of the failure is still open. Its terms can be answered,
    // but the news of the link has to stay behind that alert until it is confirmed.
    late("anna");
    Wait(1);
    AnswerPolicy(true);
    EXPECT_EQ(Shown(), Locale("POPUP_FACEBOOK_CONNECT_FAIL"));
    Press("BTN_confirm");
    EXPECT_THAT(Shown(), testing::StartsWith(Locale("ACCOUNT_LINKED")));
    Press("BTN_confirm");
    EXPECT_EQ(QorVXP::SERVER_PID(), anna);
}

// The platform has signed their own account out for the one whose terms they refuse. As a guest they would come back to
// another town, or to none.
TEST_F(Settings, WhoRefusesTheTermsOfAnotherAccountIsToldAtSigningOutWhereTheirTownIs) {
    // Leaves the message after linking open, so the caller presses confirm where the test goes on
    // in the same run. The inner lambda copies just the pointer to the name, which must therefore
    // outlive the chooser, as a literal does.
    const auto link = [](const char* account, const char* control, bool agrees) {
        ParloSDK::SetAccountChooser([=](Module, ParloSDK::Chosen chosen) { chosen(account); });
        Touch(control);
        Wait(1);
        AnswerPolicy(agrees);
    };
    Open();
    link("anna", "btnGMail", true);
    Relaunch("second");
    ParloSDK::SetAccountChooser([](Module, const ParloSDK::Chosen&) {});  // else there are no switches
    Open();
    // With no account linked here yet, the question is the ordinary one. The same touch at the end
    // must give a different text.
    Touch("BTN_Logout");
    EXPECT_EQ(Shown(), Locale("CONFIRM_LOGOUT"));
    Press("BTN_no");
    Wait(1);
    link("bert", "btnFacebook", true);
    Press("BTN_confirm");
    Wait(1);
    link("anna", "btnGMail", false);

    Relaunch();
    Open();
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
    Touch("BTN_Logout");
    EXPECT_EQ(Shown(), Locale("SUCCESS_LOGOUT_KAKAO_RESTART_GAME"));
}

TEST_F(Settings, ACouponWaitsForTheCharacterOfAGuest) {
    ServeTable("systems", R"([{"key": "parlo_enable_version", "value": "0.0.1"}])");
    Open();
    // Zero means that the guest has no character yet. The touch on the coupon button must bring
    // one and stay on the settings.
    ASSERT_EQ(QorParloSDK::NICKNAME_NO(), 0) << "the title has signed the guest out again";
    Touch("BTN_coupon");
    Wait(1);
    EXPECT_TRUE(Cast<PopupSetting>(Top()));
    EXPECT_NE(QorParloSDK::NICKNAME_NO(), 0);
}

TEST_F(Settings, ACancelledOrUnansweredSignInLeavesAGuestWhoCanGoOn) {
    Open();
    for (const bool isSilent : {false, true}) {
        // In the first round the chooser from the constructor cancels and a second is enough; in
        // the second nothing answers, and the wait must outlast the game's own limit. Both have to
        // end in the same alert, with the loading gone.
        if (isSilent) ParloSDK::StaySilent(Api::LOGIN);
        Touch("btnGMail");
        Wait(isSilent ? 16 : 1);
        EXPECT_EQ(Shown(), Locale("POPUP_FACEBOOK_CONNECT_FAIL"));
        EXPECT_FALSE(SimpleLoading::IsShowing());
        Press("BTN_confirm");
        EXPECT_FALSE(IsOn("btnGMail"));
    }
    EXPECT_THAT(NewCalls(), IsEmpty());
}

// A tap on the linked account signs out. One on another kind only looks for another account, and is cancelled here.
TEST_F(Settings, OnlyATapOnTheLinkedAccountSignsOutAndUploadsTheProgressFirst) {
    OpenAsAnna();
    const std::string player = QorVXP::SERVER_PID(), user = ServerModel::Instance().user_id();
    // OpenAsAnna has left a chooser that answers anna; the touch on btnParlo needs one that
    // cancels.
    CancelSignIns();
    Touch("btnParlo");
    Wait(1);
    Press("BTN_confirm");
    EXPECT_TRUE(IsOn("btnGMail"));
    EXPECT_EQ(QorVXP::SERVER_PID(), player);

    Server::Instance().userflag_update({}, "UNSENT", "True", false);
    Touch("btnGMail");
    Press("BTN_no");
    EXPECT_TRUE(IsOn("btnGMail"));
    Touch("btnGMail");
    Press("BTN_yes");
    ASSERT_TRUE(WaitUntil([] { return QorVXP::SERVER_PID().empty(); }, 3));
    EXPECT_EQ(LastArguments("offline/validate/log").Get("user_id"), user);
    EXPECT_THAT(LastArguments("offline/validate/log").Get("data"), testing::HasSubstr("UNSENT"));
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
}

TEST_F(Settings, ARefusedDeletionLeavesThePlatformsAccountAlone) {
    Open();
    Order("register/un", {Fault::ERROR, 9004});
    Touch("BTN_Unregister");
    EXPECT_EQ(Shown(), Locale("WARNING_UNREGISTER"));
    Press("BTN_yes");
    EXPECT_EQ(Shown(), Locale("WARNING_UNREGISTER_FINAL"));
    Press("BTN_yes");
    EXPECT_EQ(Shown(), Locale("E_SERVER_NOT_ALLOWED"));
    // A refusal by the server must end the deletion before UNREGISTER is called on the platform.
    EXPECT_FALSE(ParloSDK::LastParameters(Api::UNREGISTER));
    EXPECT_NE(QorVXP::SERVER_PID(), "");
}
