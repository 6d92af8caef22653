/*
 * Marks one language in a grid and installs it on confirmation. The enabled image is the only
 * record of the choice, and SelectedItem reads it back. Co_InitializeLanguage first secures the
 * texts, then the fonts, and only then changes the shared fonts, the saved language and the loaded
 * texts, so a failed download leaves the language in use untouched. Its callback brings the result
 * to Confirm, which on success goes to the title. Meanwhile _isInstalling blocks this popup's
 * buttons and the back button.
 */
#include "locale/PopupSelectLanguage.h"

#include <algorithm>

#include "app/AppManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "engine/files/Bundle.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/FontChanger.h"
#include "locale/LanguagePack.h"
#include "locale/LanguageSelectItem.h"
#include "locale/LanguageV3Extension.h"
#include "locale/ProjectExtensions.h"
#include "payment/PaymentManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupSelectLanguage);

std::string PopupSelectLanguage::GetSavedUserLanguage() { return GameConfig::GetUserLanguageString(); }
void PopupSelectLanguage::SaveSelectedUserLanguage(int deviceLanguage) {
    GameConfig::SetUserLanguage(deviceLanguage, 0);
}

void PopupSelectLanguage::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_title, TXT_confirm, RT_grid, languageItems);
}

// Choosing

static constexpr Setting LANGUAGE_THAI{"language_thai", 1};            // 0: Thai can't be chosen
static constexpr Setting LANGUAGE_INDONESIA{"language_indonesia", 1};  // 0: Indonesian can't be chosen

void PopupSelectLanguage::PrevOpen() {
    QorPopup::PrevOpen();
    const auto grid = RT_grid->GetComponent<LayoutGroup>();
    grid->cell = CELL_SIZE;
    HideIfSwitchedOff(LANGUAGE_THAI, "Thai");
    HideIfSwitchedOff(LANGUAGE_INDONESIA, "Indonesian");
    // Counted after the hiding, so a removed language takes no column: two items give 2 columns,
    // seven give 3.
    grid->columns = std::min(COLUMNS, int(languageItems.size()));  // a few languages stand in the middle
    grid->Layout();
    SelectItem(GetSavedUserLanguage());
}

void PopupSelectLanguage::HideIfSwitchedOff(Setting<int> setting, std::string_view language) {
    if (setting() != 0) return;
    const auto item =
        std::ranges::find_if(languageItems, [&](const auto& one) { return one->GetLanguage() == language; });
    // Also the case when an earlier call has already taken it out.
    if (item == languageItems.end()) return;
    (*item)->transform->Parent()->gameObject->SetActive(false);
    // Out of the list, it can't be marked or chosen. If it was the player's own language, nothing
    // gets marked at opening and SelectedItem gives "English".
    languageItems.erase(item);
}

void PopupSelectLanguage::SelectItem(std::string_view language) {
    // The same pass clears the old mark and sets the new one; a name without an item leaves none.
    for (const auto& item : languageItems) item->imgSelected->SetEnabled(item->GetLanguage() == language);
}

void PopupSelectLanguage::UnselectAllItem() {
    for (const auto& item : languageItems) item->imgSelected->SetEnabled(false);
}

std::string PopupSelectLanguage::SelectedItem() const {
    for (const auto& item : languageItems)
        if (item->imgSelected->IsEnabled()) return item->GetLanguage();
    return "English";
}

void PopupSelectLanguage::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    // Keeps a second press from starting another installation beside the running one.
    if (_isInstalling) return;
    if (BTN_close == &button) Exit();
    else if (BTN_confirm == &button) Confirm();
}

// Closing would end the download and leave the loading layer up.
void PopupSelectLanguage::OnAndroidBackbutton() {
    if (!_isInstalling) QorPopup::OnAndroidBackbutton();
}

// In the money of that language, for the next shop.
static void AskForPrices() {
    const std::string market = PaymentManager::marketType();
    PaymentManager::Instance().GetProductInfo({}, ServerStatics::Payment::GetProductIdListByMarket(market), {});
}

void PopupSelectLanguage::Confirm() {
    const std::string language = SelectedItem();
    if (language == GetSavedUserLanguage()) return Exit();
    // Set before the start, so that a callback which comes at once has the last word.
    _isInstalling = true;
    StartRoutine(Co_InitializeLanguage([this, language](bool isInstalled) {
        // After a success the lock stays on until the title takes over; after a failure the player
        // can try again.
        _isInstalling = isInstalled;
        if (!isInstalled) return;
        // Needed here too, since the routine reports success with unreadable fonts but skips its
        // own saving. It precedes the request for prices, which depends on the language.
        GameConfig::SetUserLanguage(language);
        AskForPrices();
        AppManager::GoToTitle(false);
    }));
}

// Installing

Routine PopupSelectLanguage::Co_InitializeLanguage(std::function<void(bool)> callback) {
    constexpr const char* NO_CONNECTION = "POPUP_SELECT_LANGUAGE_NETWORK_CONNECTION_FAILED";
    const auto fail = [&callback](const char* textKey) {
        SimplePopup::Alert(ProjectExtensions::Locale(textKey));
        callback(false);
    };
    // Copied before the first wait, so a touch on another item during the download doesn't change
    // what is installed.
    const std::string language = SelectedItem();
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, language);
    // A copy that lasts through the waits; without a locale table it is an empty one.
    const auto packs = Statics::Instance().locale.value_or(ServerStatics::LocaleUrl());
    const auto waiting = SimpleLoading::Show();

    if (!packs.HasInLocal(language)) {
        auto result = ELoadingCallback::NONE;
        const auto keep = [&result](ELoadingCallback given) { result = given; };
        // Offline, the result stays NONE and is told as a failed connection, like a download that
        // broke off.
        if (NetworkHelper::IsOnline()) co_await LoadLocaleFromRemote(keep, packs.GetUrl(language));
        if (result != ELoadingCallback::SUCCESS)
            co_return fail(result == ELoadingCallback::DISK_FULL ? "INSUFFICIENT_STORAGE_SPACE" : NO_CONNECTION);
    }

    // Without a row or a bundle path the language uses the fonts below "Fonts/En/", and no bundle
    // is fetched.
    const bool hasOwnFonts = row && !ExtensionMethod::IsNullOrEmpty(row->assetbundle_path);
    Owned<Bundle> fonts;
    if (hasOwnFonts) {
        bool isReached = true;
        co_await LanguagePack::Co_FetchFonts(row->assetbundle_path, &fonts, &isReached);
        if (!isReached) co_return fail(NO_CONNECTION);
    }

    // When the fonts are unreadable the title fetches them again, and loads the texts.
    if (fonts || !hasOwnFonts) {
        // The key is a std::string so that it can be joined to the path: "Fonts/En/Title".
        for (const std::string key : {"Title", "Contents"})
            FontChanger::SetFont(key, fonts ? fonts->Load<Font>(key) : Font::Load("Fonts/En/" + key));
        // Only after both fonts are loaded, as the move empties the variable that the loop tests.
        if (fonts) FontChanger::SetFontAssetBundle(std::move(fonts));
        // Has to precede the loading: GetUrl without a name goes by the player's language, which
        // must be the new one by then.
        GameConfig::SetUserLanguage(language);
        ServerStatics::LocaleUrl::LoadFromLocal(packs.GetUrl());
    }
    callback(true);
}

Routine PopupSelectLanguage::LoadLocaleFromRemote(std::function<void(ELoadingCallback)> callback, std::string address) {
    LanguagePack::Texts texts;
    co_await LanguagePack::Co_FetchTexts(address, &texts);
    // A stall, an error and a wrong page all become one result, as the player gets the same
    // message for them.
    if (texts.answer != LanguagePack::EAnswer::ARRIVED) co_return callback(ELoadingCallback::NETWORK_CONNECTION_ERROR);
    // Whatever the cause, a failed save is reported as DISK_FULL and leads to the message about
    // storage space.
    const bool isSaved = ServerStatics::LocaleUrl::SaveToLocal(address, texts.file);
    callback(isSaved ? ELoadingCallback::SUCCESS : ELoadingCallback::DISK_FULL);
}
