/*
 * Plays the change of language, first through the whole game from the lobby, with failing
 * downloads, a new start from the title and a restart, then on the popup alone. Taps go to the
 * screen position of a named control, so the tests wait until the popup is on top, open and no
 * longer moving. The tests of the popup alone bring their own tables and, where something is
 * downloaded, a small server, and so decide what can be installed or offered.
 */
#include "FromTitle.h"
#include "account/QorVXP.h"
#include "account/settings/PopupSetting.h"
#include "core/GameConfig.h"
#include "data/Tables.h"
#include "data/statics/LocaleUrl.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Archive.h"
#include "engine/files/Files.h"
#include "engine/network/LocalServer.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/values/TypeName.h"
#include "locale/FontChanger.h"
#include "locale/LanguageSelectItem.h"
#include "locale/PopupSelectLanguage.h"
#include "locale/ProjectExtensions.h"
#include "payment/PaymentManager.h"
#include "server/Screens.h"
#include "tools/PretendStore.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupSimple.h"

namespace {

// The popup of this class, once it is on top and has opened.
template <class Popup> Ref<Popup> OpenOnTop() {
    const auto popup = Cast<Popup>(PopupManager::Instance().topPopup());
    return popup && popup->IsOpened() && !popup->IsAnimating() ? popup : nullptr;
}

class ChangeOfLanguage : public FromTitle {
protected:
    // Waits up to five seconds for the popup of this class and taps the first control with the
    // name. A failed ASSERT_TRUE or FAIL only leaves this function; the test that called it goes
    // on.
    template <class Popup> static void Touch(const std::string& name) {
        ASSERT_TRUE(WaitUntil([] { return bool(OpenOnTop<Popup>()); }, 5))
            << name << " of " << TypeName(typeid(Popup)) << " under " << Sight::TopPopup();
        const Ref<QorPopup> popup = OpenOnTop<Popup>();
        for (const auto& control : popup->gameObject->GetComponentsInChildren<RectTransform>(false)) {
            if (control->gameObject->name != name) continue;
            const Vector3 place = control->transform->Position();
            // With a camera the world position has to be projected to the screen. Without one its
            // x and y already serve as the place to tap.
            return Tap(popup->viewCamera() ? popup->viewCamera()->WorldToScreen(place) : Vector2(place.x, place.y));
        }
        FAIL() << "There is no " << name;
    }
};

TEST_F(ChangeOfLanguage, SurvivesFailedDownloadsTheTitleAndARestart) {
    StartInLobby();
    PretendStore::Install(PretendStore::EOutcome::BUY);
    // Ends after ten checks in a row without a popup, since the next one may come with a delay.
    // Each popup sets the count back to zero and gets a tap; the limit of 100 taps keeps a popup
    // that won't close from holding up the test forever.
    for (int quietSeconds = 0, taps = 0; quietSeconds < 10 && taps < 100; Wait(1)) {  // the story greets them first
        if (Sight::TopPopup().empty()) {
            ++quietSeconds;
        } else {
            quietSeconds = 0, ++taps;
            Tap({568, 100});
        }
    }
    PopupManager::Instance().Show<PopupSetting>();
    Touch<PopupSetting>("BTN_Language");
    Touch<PopupSelectLanguage>("Korean");
    // One download fails with a status and the next with unreadable content. Both times the
    // confirm leads to a PopupSimple, the language stays English, and the selection is still open
    // for the next try.
    for (const Fault& fault : {Fault{Fault::STATUS, 503}, Fault{Fault::GARBAGE}}) {
        Order("content/locale/", fault);
        Touch<PopupSelectLanguage>("BTN_confirm");
        Touch<PopupSimple>("BTN_confirm");
        EXPECT_EQ(GameConfig::GetUserLanguageString(), "English");
    }

    Touch<PopupSelectLanguage>("BTN_confirm");
    // Waits for the old scene to go first. Otherwise the next line could be satisfied by the
    // WorldMap that was there before the change.
    ASSERT_TRUE(WaitUntil([] { return Scene::Active().Name() != "WorldMap"; }));
    ASSERT_TRUE(Reaches("WorldMap"));
    EXPECT_EQ(ProjectExtensions::Locale("POPUP_SELECT_LANGUAGE_TITLE"), "언어");
    for (const auto& [id, product] : PaymentManager::Instance().ProductSet())
        EXPECT_EQ(product.price_currency_code, "KRW") << "the first shop has the prices already";
    // The loop above also passes when there are no products at all, so this makes sure that it has
    // checked something.
    EXPECT_FALSE(PaymentManager::Instance().ProductSet().IsEmpty());
    // After another start the Korean text must be there again without a new choice.
    StartGame();
    EXPECT_EQ(ProjectExtensions::Locale("POPUP_SELECT_LANGUAGE_TITLE"), "언어");
}

class LanguagePopup : public WithScreens<Tables> {
protected:
    static void Touch(const std::string& name) { Tap(WindowPoint(Control(name)->transform->Position())); }
};

TEST_F(LanguagePopup, MarksThePlayersLanguageAndClosesWhenItIsConfirmed) {
    GameConfig::SetUserLanguage("Korean");
    UseTexts("ko");
    PopupManager::Instance().Show<PopupSelectLanguage>();
    ASSERT_TRUE(WaitUntil([] { return bool(OpenOnTop<PopupSelectLanguage>()); }, 2));
    const auto popup = OpenOnTop<PopupSelectLanguage>();
    EXPECT_EQ(popup->SelectedItem(), "Korean");
    Picture("language_ko");
    Touch("English");
    EXPECT_EQ(popup->SelectedItem(), "English");
    // Goes back to the language that is in use already, so the confirm has nothing to change and
    // the popup closes.
    Touch("Korean");
    Touch("BTN_confirm");
    EXPECT_TRUE(WaitUntil([] { return !Top(); }, 2));
}

TEST_F(LanguagePopup, InstallsALanguageOnlyWithItsTextsAndFontsAndFetchesEachOnce) {
    const std::string face = *Files::ReadContent("fonts/Spare.ttf"), texts = *Files::ReadContent("statics/ko.json");
    const std::string fonts = *Archive::Pack({{"font", "Title", face}, {"font", "Contents", face}});
    // The test switches this while the server's handler reads it, hence the atomic.
    std::atomic<bool> hasFonts = false;
    // Texts are served from the beginning. Other paths get an error body until hasFonts is set,
    // but with status 200, so the failure has to be noticed by the content.
    LocalServer server([&](const std::string& request) {
        return "HTTP/1.1 200 OK\r\n\r\n" + (request.starts_with("GET /locale/") ? texts : hasFonts ? fonts : "<Error>");
    });
    QorVXP::SetCDN_URL(server.Address(""));
    statics.locale.emplace().DecodeFromJson(Json::Object().Set("ko", "locale/ko_v2.json"));
    Table("language_v3", R"([{"index": 1, "country_name": "Korean", "country_key": "ko", "assetbundle_path": "ko"}])");
    PopupManager::Instance().Show<PopupSelectLanguage>();
    ASSERT_TRUE(WaitUntil([] { return bool(OpenOnTop<PopupSelectLanguage>()); }, 2));
    const auto popup = OpenOnTop<PopupSelectLanguage>();
    popup->SelectItem("Korean");
    // Runs one installation under the given network and returns its result. The optional tells "no
    // answer yet" from a refusal: when empty it equals neither false nor true, so no button is
    // pressed and the result is false. After a refusal the alert is closed, so that it isn't in
    // the way of the next try.
    const auto installs = [popup](const char* network) {
        Device::SetNetworkStatus(network);
        std::optional<bool> isInstalled;
        popup->StartRoutine(popup->Co_InitializeLanguage([&](bool answer) { isInstalled = answer; }));
        EXPECT_TRUE(WaitUntil([&] { return isInstalled.has_value(); }, 2));
        EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }, 1));  // an alert may still be opening
        if (isInstalled == false) Press("BTN_confirm");
        return isInstalled == true;
    };

    // Without a network nothing can be fetched, and with one the fonts are still missing, so both
    // tries fail and English stays. Once the fonts have arrived, the last try succeeds without a
    // network, from what was kept.
    EXPECT_FALSE(installs("NOT_CONNECTED"));
    EXPECT_FALSE(installs("WIFI"));
    EXPECT_EQ(GameConfig::GetUserLanguageString(), "English");
    hasFonts = true;
    EXPECT_TRUE(installs("WIFI"));
    EXPECT_TRUE(installs("NOT_CONNECTED"));
    // The first try with a network asks for texts and fonts, the second for the fonts alone, and
    // the two tries without a network for nothing: 2 + 1 = 3.
    EXPECT_EQ(server.Requests().size(), 3u);  // the texts once, the fonts twice
    EXPECT_TRUE(FontChanger::GetFont("Title")->HasGlyph(U'é'));
    EXPECT_EQ(ProjectExtensions::Locale("POPUP_SELECT_LANGUAGE_TITLE"), "언어");
    FontChanger::UnloadFontAssetBundle(true);
}

TEST_F(LanguagePopup, LeavesOutALanguageThatTheServerHasSwitchedOff) {
    constexpr int THAI = 36;
    Table("systems", R"([{"key": "language_thai", "value": "0"}])");
    // The callback turns the last entry of the list into Thai, which the table above switches off
    // with the value 0. The control keeps the name Korean, so a missing "Korean" below means that
    // this entry is hidden.
    PopupManager::Instance().Show<PopupSelectLanguage>(nullptr, {}, [](QorPopup& popup) {
        popup.gameObject->GetComponentsInChildren<LanguageSelectItem>(true).back()->language = THAI;
    });
    ASSERT_TRUE(WaitUntil([] { return bool(OpenOnTop<PopupSelectLanguage>()); }, 2));
    Picture("language");
    EXPECT_TRUE(Control("English"));
    EXPECT_FALSE(Control("Korean"));
}

}  // namespace
