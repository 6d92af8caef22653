/*
 * Finds the game's texts by key and manages the files they come from. An address from the server's
 * list is reduced to a file name, whose hash names the saved copy on this device. Loading tries
 * that copy, then a built-in file of the same name, then the built-in file of the player's
 * language. The texts in use are static and shared by all instances, while the addresses belong to
 * one instance. A lookup falls back to the built-in texts for keys that the loaded ones lack.
 */
#include "data/statics/LocaleUrl.h"

#include <optional>
#include <utility>

#include "core/GameConfig.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/MissingContent.h"
#include "engine/values/Text.h"
#include "locale/LanguageV3Extension.h"

static constexpr int FEWEST_TEXTS = 11;  // a saved file with less is a damaged one
static constexpr std::string_view FOLDER = "locale/";

static std::optional<std::string> BuiltIn(const std::string& name) {
    return Files::ReadContent("Statics/" + name, {".json"});
}

// Brings both shapes of a file to one object: [{"key": "OK", "data": "Yes"}] becomes {"OK":
// "Yes"}. Entries without a key are dropped. A file of neither shape gives an empty Json, which
// callers test as false.
static Json ReadTexts(std::string_view file) {
    const Json read = Json::Parse(file);
    if (!read.IsArray()) return read.IsObject() ? read : Json();
    Json texts = Json::Object();
    for (const Json entry : read.Items())
        if (const std::string key = entry["key"].AsText(); !key.empty()) texts.Set(key, entry["data"]);
    return texts;
}

namespace {

// Those that the game brings along.
class BuiltInTexts {
public:
    // In the player's language, of which there may be none.
    const Json& Own() {
        const std::string language = Text::ToLower(GameConfig::GetLanguageCountryKey());
        // The file is read again only when the language differs from that of the last call. A
        // language without a file replaces the former texts too, so none of another language
        // linger.
        if (std::exchange(_language, language) != language) _own = ReadTexts(BuiltIn(language).value_or(""));
        return _own;
    }
    // Read once and kept, since it backs up whichever language is chosen.
    const Json english = ReadTexts(BuiltIn("en").value_or(""));

private:
    std::string _language;
    Json _own;
};

// The first start after an update has the texts of the version before until the login is over.
Json FindText(std::string_view key) {
    // While s_locale is empty the search ends here, without trying the built-in texts. Once it is
    // loaded, a key that it lacks is looked up in the player's language and then in English.
    if (const Json& texts = ServerStatics::LocaleUrl::s_locale; !texts || texts.Has(key)) return texts[key];
    BuiltInTexts& builtIn = Single<BuiltInTexts>();
    return builtIn.Own().Has(key) ? builtIn.Own()[key] : builtIn.english[key];
}

// Alerts and toasts take a key or a finished text, and only a key can be missing.
bool LooksLikeKey(std::string_view text) {
    // "BUTTON_OK" passes by its underscore and "CANCEL" by being all capitals; "Loading" has
    // neither, and "OK" is too short.
    return text.size() > 3 && text[0] >= 'A' && text[0] <= 'Z' && text.find(' ') == text.npos &&
           (text.find('_') != text.npos || text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ") == text.npos);
}

}  // namespace

namespace ServerStatics {

std::string LocaleUrl::GetText(std::string_view key) {
    if (const Json text = FindText(key)) return text.AsText();
    // FindText gives nothing for any key until the texts are loaded, so English is asked here as
    // well. Otherwise an early lookup of a valid key would be reported as missing.
    if (LooksLikeKey(key) && !Single<BuiltInTexts>().english.Has(key))
        MissingContent::Report("no text \"" + std::string(key) + "\"");
    return std::string(key);
}

bool LocaleUrl::HasKey(std::string_view key) { return bool(FindText(key)); }

void LocaleUrl::DecodeFromJson(const Json& addresses) {
    // The new list replaces the old one whole, so a language that it leaves out loses its address.
    _urlDic.Clear();
    for (const auto& [language, address] : addresses.Members()) _urlDic.Set(Text::ToLower(language), address.AsText());
}

std::string LocaleUrl::GetUrl() const {
    return GameConfig::INGAME_TESTER ? _urlDic.Get("en") : GetUrl(GameConfig::GetUserLanguageString());
}

std::string LocaleUrl::GetUrl(std::string_view language) const {
    // "Korean" leads to the row whose country_key is "ko", and that key to the address. The keys
    // of _urlDic are in lower case, so country_key has to be as well. A language without a row or
    // an address gets the English one.
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, language);
    return _urlDic.Get(row ? row->country_key : "en", _urlDic.Get("en"));
}

// "https://cdn/locale/en_v3.json" is en_v3_json.
std::string LocaleUrl::GetFileName(std::string_view address) {
    // Without an address the name is the bare language key, so texts can still be saved and found
    // by language.
    if (address.empty()) return GameConfig::GetLanguageCountryKey();
    return Text::Replace(Text::Cut(address, Text::LastIndexOf(address, FOLDER) + int(FOLDER.size())), ".", "_");
}

// The name holds the file's version, so a new version gets a new path and IsSaved is false until
// it is stored. Addresses that differ only before the last "locale/" share one saved file.
std::string LocaleUrl::GetPath(std::string_view address) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(GetFileName(address));
}

bool LocaleUrl::IsSaved(std::string_view address) { return Files::Exists(GetPath(address)); }

bool LocaleUrl::LoadFromLocal(std::string_view address) {
    if (const auto saved = Files::Read(GetPath(address))) {
        const Json texts = Json::FromBinary(*saved);
        // A copy that fails this test is passed over, and the built-in files are tried as if
        // nothing had been saved.
        if (texts.IsObject() && texts.Count() >= FEWEST_TEXTS) {
            s_locale = texts;
            return true;
        }
    }
    if (const auto file = BuiltIn(GetFileName(address))) {
        s_locale = ReadTexts(*file);
        return s_locale.IsObject();
    }
    // These texts only bridge the time until the download, hence the false below. If there is no
    // such file either, the texts already in use stay.
    if (const auto file = BuiltIn(Text::ToLower(GameConfig::GetLanguageCountryKey()))) s_locale = ReadTexts(*file);
    return false;
}

bool LocaleUrl::SetLocale(std::string_view address, std::string_view file) {
    const Json texts = ReadTexts(file);
    if (!texts) return false;
    s_locale = texts;
    Save(address, texts);  // without it the next start downloads them again
    return true;
}

// Unlike SetLocale this leaves the texts in use alone, so a file of another language can be stored
// ahead of a switch.
bool LocaleUrl::SaveToLocal(std::string_view address, std::string_view file) {
    const Json texts = ReadTexts(file);
    return texts && Save(address, texts);
}

bool LocaleUrl::SaveToLocal(std::string_view address) { return s_locale && Save(address, s_locale); }

bool LocaleUrl::Save(std::string_view address, const Json& texts) {
    if (Files::Write(GetPath(address), texts.ToBinary(), Files::EWrite::FOR_GOOD)) return true;
    Log::Warning("[LOCALE] The texts can't be stored");
    return false;
}

}  // namespace ServerStatics
