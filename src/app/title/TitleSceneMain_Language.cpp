#include "account/QorVXP.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Bundle.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/values/Text.h"
#include "locale/FontChanger.h"
#include "locale/LanguagePack.h"
#include "locale/LanguageV3Extension.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"

// The title's steps that choose the language and bring its texts, fonts and logo

namespace {

using ServerStatics::LocaleUrl;

constexpr const char* DEFAULT_LANGUAGE = "English";
constexpr const char* DEFAULT_LANGUAGE_TITLE_RESOURCE_PATH = "Fonts/En/title";
constexpr const char* DEFAULT_LANGUAGE_CONTENTS_RESOURCE_PATH = "Fonts/En/contents";
constexpr int FONT_ATTEMPTS = 3;

// For a language that devices have no number for.
int ExtraLanguage() {
    if (GameConfig::HasUserExtraLanguage()) return GameConfig::GetUserExtraLanguage();
    const std::string spoken = Text::ToUpper(QorVXP::OS_LANGUAGE());
    if (spoken.empty()) return 0;
    const auto row = RowFilter::First(Statics::Instance().language_v3, [&](const ServerStatics::LanguageV3& language) {
        return Text::Contains(Text::ToUpper(language.country_key), spoken) && language.CheckClientVersion();
    });
    return row ? GameConfig::ExtraLanguageNamed(row->country_name) : 0;
}

// The player's choice, or else the device's language: "Korean".
std::string WantedLanguage() {
    const int language =
        GameConfig::HasUserSystemLanguage() ? GameConfig::GetUserSystemLanguage() : GameConfig::DeviceLanguage();
    return GameConfig::GetUserLanguageString(language, language == GameConfig::UNKNOWN_LANGUAGE ? ExtraLanguage() : 0);
}

// Without the file the built-in texts are loaded, and they have to do while there is no network.
bool LoadTextsAndNeedDownload(const std::string& address) {
    return !LocaleUrl::LoadFromLocal(address) && !address.empty() && NetworkHelper::IsOnline();
}

std::string TextOfFailure(std::string_view failure) {
    return ProjectExtensions::Locale(Text::Contains(failure, "403") ? "E_ERROR_403" : "ASSETBUNDLE_DOWNLOAD_IS_FAILED");
}

}  // namespace

// A language that needs no fonts of its own is taken from the device at once, so that the first screen has it too.
Routine TitleSceneMain::Co_PrepareLanguage() {
    const std::string wanted = WantedLanguage();
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, wanted);
    const bool isAtHand = row && wanted != DEFAULT_LANGUAGE && row->country_name == wanted &&
                          ExtensionMethod::IsNullOrEmpty(row->assetbundle_path);
    if (GameConfig::HasUserSystemLanguage() || isAtHand) {
        co_await PROC_UPDATE_LANGUAGE();
        co_return;
    }
    const std::string address = Statics::Instance().locale->GetUrl(DEFAULT_LANGUAGE);
    if (LoadTextsAndNeedDownload(address)) co_await LoadLocaleFromRemote(address);
    SetDefaultLanguage();
}

Routine TitleSceneMain::PROC_UPDATE_LANGUAGE() {
    Statics& statics = Statics::Instance();
    const std::string wanted = WantedLanguage();
    const auto row = LanguageV3Extension::Get(statics.language_v3, wanted);
    GameConfig::SetUserLanguage(row ? row->country_name : DEFAULT_LANGUAGE);  // chooses among the built-in texts

    const auto waiting = SimpleLoading::Show();
    if (!statics.locale) statics.locale.emplace();
    const std::string address = statics.locale->GetUrl(wanted);  // "" until the first login
    if (LoadTextsAndNeedDownload(address)) co_await LoadLocaleFromRemote(address);

    if (row && !ExtensionMethod::IsNullOrEmpty(row->assetbundle_path)) co_await Co_LoadFonts(row->assetbundle_path);
    else SetDefaultLanguage();

    if (row && !ExtensionMethod::IsNullOrEmpty(row->title_bi))
        if (const auto logo = Resources::Load<Sprite>(row->title_bi)) {
            _bi->sprite = logo;
            _bi->SetNativeSize();
        }
}

// After a second failure the built-in texts have to do until the next start, and at once where a network sends
// something else in their place, since it would do so again.
Routine TitleSceneMain::LoadLocaleFromRemote(std::string address) {
    using enum LanguagePack::EAnswer;
    constexpr int ATTEMPTS = 2;
    for (int attempt = 1; attempt <= ATTEMPTS; ++attempt) {
        LanguagePack::Texts texts;
        const auto waiting = SimpleLoading::Show();
        co_await LanguagePack::Co_FetchTexts(address, &texts);
        waiting.Release();

        if (texts.answer == ARRIVED) LocaleUrl::SetLocale(address, texts.file);
        else if (attempt == ATTEMPTS) Log::Warning("The texts can't be downloaded");
        if (texts.answer == ARRIVED || attempt == ATTEMPTS) co_return;
        if (texts.answer == STALLED) co_await TitleWaits::Co_NetworkUnavailable(false);
        else co_await TitleWaits::Co_Alert(TextOfFailure(texts.file), true);
        if (texts.answer == NO_PACK) co_return;
    }
}

// Without its fonts a language can't be shown, and the game turns to English.
Routine TitleSceneMain::Co_LoadFonts(std::string bundlePath) {
    Owned<Bundle> fonts;
    for (int attempt = 0; !fonts && attempt < FONT_ATTEMPTS; ++attempt) {
        if (attempt > 0) co_await TitleWaits::Co_NetworkUnavailable(false);
        bool isReached;
        co_await LanguagePack::Co_FetchFonts(bundlePath, &fonts, &isReached);
    }

    if (fonts) {
        SetLanguage(*fonts);
        FontChanger::SetFontAssetBundle(std::move(fonts));
        co_return;
    }
    Log::Warning("[LOCALE] There are no fonts at " + bundlePath);
    GameConfig::SetUserLanguage(DEFAULT_LANGUAGE);
    LocaleUrl::LoadFromLocal(Statics::Instance().locale->GetUrl());
    SetDefaultLanguage();
}

void TitleSceneMain::SetDefaultLanguage() {
    FontChanger::SetFont("Title", Font::Load(DEFAULT_LANGUAGE_TITLE_RESOURCE_PATH));
    FontChanger::SetFont("Contents", Font::Load(DEFAULT_LANGUAGE_CONTENTS_RESOURCE_PATH));
    FontChanger::ChangeAllFonts();
}

void TitleSceneMain::SetLanguage(Bundle& fonts) {
    for (const char* key : {"Title", "Contents"}) FontChanger::SetFont(key, fonts.Load<Font>(key));
    FontChanger::ChangeAllFonts();
}
