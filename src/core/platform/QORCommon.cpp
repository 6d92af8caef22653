/*
 * Answers questions about the store, versions, device, prices, dates and texts, many of them by
 * reading a setting and taking its text apart. Settings that differ by store get their key from
 * the current store and edition at each call, while the choice of small textures and the parsed
 * dates are kept in memory. Versions are compared in two ways: CheckVersion packs three parts into
 * one float, and CompareVersion goes through this client's parts one by one.
 */
#include "core/platform/QORCommon.h"

#include <algorithm>
#include <optional>
#include <regex>
#include <set>
#include <stdexcept>
#include <unordered_map>

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Setting.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

namespace {

constexpr int BASIC_FPS = 60;
constexpr float SCREEN_WIDTH = 1136, SCREEN_HEIGHT = 640;

struct Store {
    const char* id;
    const char* key;
    const char* suffix;  // of versions that are shown; stores with one also show the edition
};

const Store& CurrentStore() {
    // The market's number is the index, so the rows must keep the order of those numbers, and a
    // new market needs its row at the matching place.
    static constexpr Store STORES[] = {
        {"google", "a", ""},  // Apple's store has no build of its own
        {"google", "a", ""}, {"onestore", "o", ""}, {"mycard", "m", "_MC"}, {"galaxy", "g", "_GL"},
    };
    return STORES[int(QorPaymentSettings::Market())];
}

// Settings and helpers

// A setting that each store has for itself: "market_url_google", and in the European edition "market_url_google_eu".
struct SettingOfStore {
    const char* name;  // with {0} for the store and {1} for the edition

    std::string operator()() const {
        // The key stays in a local because the setting is given only a bare pointer to its
        // characters.
        const std::string own = Text::Format(name, QORCommon::currentMarketId(), QORCommon::buildGroupKey());
        return Setting(own.c_str(), "")();
    }
};
constexpr SettingOfStore MARKET_URL{"market_url_{0}{1}"};                  // the game's page in the store
// There is no {1} here, so both editions of a store read the same entry.
constexpr SettingOfStore MARKET_VERSION{"{0}_market_version"};             // the newest version in the store
constexpr SettingOfStore PRICE_CODES{"current_price_code_list_{0}{1}"};    // the currencies of the store's prices
constexpr SettingOfStore SHARING_COUNT{"daily_sns_sharing_count_{0}{1}"};  // the shared pictures that pay on a day
constexpr Setting SNS_INC_COUNTRY{"sns_inc_country", "ALL"};               // the countries where shared pictures pay
constexpr Setting SNS_DEC_COUNTRY{"sns_dec_country", "NONE"};              // the countries where they don't
// Pictures a second on single devices: "PHONE 1=30|PHONE 2=45"
constexpr Setting FPS_OF_MODELS{"device_models_for_fps", ""};
// Megabytes of memory on single devices: "PHONE 1=300|PHONE 2=450"
constexpr Setting GC_LIMIT_OF_MODELS{"device_models_for_gc_limit", ""};
constexpr Setting SD_MODELS{"device_models_for_sd_texture", ""};  // the devices that draw small pictures
constexpr Setting NOTCH_MODELS{"notch_screen_devices", ""};       // the devices whose screen has a notch

// The number of this device, 0 when it isn't there.
int OfThisDevice(Setting<const char*> numbers) {
    for (const std::string& entry : Text::Split(numbers(), '|')) {
        const auto parts = Text::Split(entry, '=');
        // An entry that doesn't split into exactly two parts is passed over. The model must match
        // to the letter, and the first match wins: with "PHONE 1=30|PHONE 2=45", PHONE 2 gets 45.
        if (parts.size() == 2 && parts[0] == Device::Model()) return ExtensionMethod::IntValue(parts[1]);
    }
    return 0;
}

// Spaces go before the split, so "KR, US" gives the codes KR and US.
std::set<std::string> Countries(Setting<const char*> listed) {
    const auto codes = Text::Split(Text::Replace(listed(), " ", ""), ',');
    return {codes.begin(), codes.end()};
}

// For the suffix "_MC" in the European edition, "1.4.0" becomes "1.4.0_MC_EU". A store without a
// suffix shows the bare version in both editions.
std::string ForDisplay(const std::string& version) {
    const std::string suffix = CurrentStore().suffix;
    return suffix.empty() ? version : version + suffix + Text::ToUpper(QORCommon::buildGroupKey());
}

// Of any script. Each has its ten digits in a row.
bool IsDigit(char16_t unit) {
    // Each entry is the first of ten digits: 0x660 covers 0x660 to 0x669. The test sees one UTF-16
    // unit at a time, so a script whose digits need two units can't be listed here.
    static constexpr char16_t ZEROS[] = {0x30,  0x660,  0x6F0,  0x7C0,  0x966,  0x9E6, 0xA66, 0xAE6,
                                         0xB66, 0xBE6,  0xC66,  0xCE6,  0xD66,  0xDE6, 0xE50, 0xED0,
                                         0xF20, 0x1040, 0x1090, 0x17E0, 0x1810, 0xFF10};
    return std::ranges::any_of(ZEROS, [unit](char16_t zero) { return unit >= zero && unit < zero + 10; });
}

std::optional<bool> usesSmallTextures;

}  // namespace

// The store

std::string QORCommon::currentMarketId() { return CurrentStore().id; }
std::string QORCommon::marketKey() { return CurrentStore().key; }
std::string QORCommon::buildGroupKey() {
    return QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::EU ? "_eu" : "";
}
std::string QORCommon::marketUrl() { return MARKET_URL(); }
std::string QORCommon::priceCodes() { return PRICE_CODES(); }

// Versions

std::string QORCommon::CLIENT_VERSION_FOR_DISPLAY() { return ForDisplay(QorBuildSettings::CLIENT_VERSION()); }
std::string QORCommon::LatestMarketVersion() { return MARKET_VERSION(); }
std::string QORCommon::LatestMarketVersionForDisplay() { return ForDisplay(LatestMarketVersion()); }

// Three parts become one number in steps of 1000: "1.4.0" goes 1, 1004, 1004000. A fourth part is
// dropped. Parts must stay below 1000, or they run into the one before. A float holds whole
// numbers exactly up to 16777216, so the order is exact up to there.
float QORCommon::ChangeVersionToFloat(std::string_view version) {
    auto parts = Text::Split(version, '.');
    parts.resize(3);
    double number = 0;
    for (const std::string& part : parts) number = number * 1000 + ExtensionMethod::IntValue(part);
    return float(number);
}

// "1.4.0" against "1.3.9" is 1004000 - 1003009 = 991, so the answer is 1.
int QORCommon::CheckVersion(std::string_view current, std::string_view target) {
    const float difference = ChangeVersionToFloat(current) - ChangeVersionToFloat(target);
    return difference > 0 ? 1 : difference < 0 ? -1 : 0;
}

int QORCommon::CompareVersion(std::string_view target) {
    const auto own = Text::Split(QorBuildSettings::CLIENT_VERSION(), '.');
    // With nothing to compare, this client counts as newer. That is also the answer for a store
    // version that nobody has told yet.
    if (target.empty() || own.size() < 3) return 1;
    auto parts = Text::Split(target, '.');
    parts.resize(3);
    for (size_t i = 0; i < 3; ++i) {
        const int part = ExtensionMethod::IntValue(own[i]), other = ExtensionMethod::IntValue(parts[i]);
        // The first part that differs decides: 1.10.0 against 1.9.5 is 1, because 10 > 9 as
        // numbers, and the last parts are not looked at.
        if (part != other) return part < other ? -1 : 1;
    }
    return 0;
}

bool QORCommon::CheckEnableVersion(std::string_view current, std::string_view start, std::string_view end) {
    return CheckVersion(current, start) >= 0 && CheckVersion(current, end) <= 0;
}

bool QORCommon::CheckEnableVersionWithCheckSign(std::string_view current, std::string_view target,
                                                std::string_view sign) {
    // Equal versions pass ">", "=" and "<" alike. A sign that isn't in the list gives false, and
    // "*" passes whatever the order is.
    const int order = CheckVersion(current, target);
    return sign == "*" || (sign == ">>" && order > 0) || (sign == ">" && order >= 0) || (sign == "=" && order == 0) ||
           (sign == "<" && order <= 0) || (sign == "<<" && order < 0);
}

// The device, and shared pictures

std::string QORCommon::DeviceUniqueIdentifier() {
    std::string id = Device::UniqueId();
    // The parameter is unsigned because isalnum is undefined for negative values. Bytes above 127
    // go whatever the locale says, so no piece of a longer UTF-8 character is left.
    std::erase_if(id, [](unsigned char c) { return c > 127 || (!std::isalnum(c) && c != '-'); });
    return id;
}

int QORCommon::fps() {
    const int rate = OfThisDevice(FPS_OF_MODELS);
    // A device that isn't listed yields 0, and so gets the basic rate, as it does for a negative
    // number.
    return rate > 0 ? rate : BASIC_FPS;
}

bool QORCommon::IsSDMode() {
    // The list is read only while no answer is kept. A later change of the setting has no effect
    // until ResetSDModeChecker empties the answer.
    if (!usesSmallTextures) {
        const auto models = Text::Split(SD_MODELS(), '|');
        usesSmallTextures = std::ranges::find(models, Device::Model()) != models.end();
    }
    return *usesSmallTextures;
}

void QORCommon::ResetSDModeChecker() { usesSmallTextures.reset(); }

bool QORCommon::IsNotchScreen() {
    // Both sides are put in lower case, so case doesn't matter here, unlike in the lists for small
    // textures, frame rate and memory.
    const auto models = Text::Split(Text::ToLower(NOTCH_MODELS()), '|');
    return std::ranges::find(models, Text::ToLower(Device::Model())) != models.end();
}

// Widened before it is multiplied: 2048 megabytes are 2147483648 bytes, one more than a 32-bit int
// holds.
std::int64_t QORCommon::GcLimit() { return std::int64_t(OfThisDevice(GC_LIMIT_OF_MODELS)) * 1024 * 1024; }

int QORCommon::dailySNSSharingCount() {
    const std::string country = QorVXP::VX_COUNTRY_ISO();
    // The country must match the first list and not the second, so the second wins when both name
    // it.
    const bool counts = ExtensionMethod::CheckCountry(Countries(SNS_INC_COUNTRY), country) &&
                        !ExtensionMethod::CheckCountry(Countries(SNS_DEC_COUNTRY), country);
    return counts ? ExtensionMethod::IntValue(SHARING_COUNT()) : 0;
}

// Addresses and files

std::string QORCommon::streamingAssetPath() { return "file://" + Files::ContentFolder(); }
std::string QORCommon::streamingAssetBundlePath() { return streamingAssetPath() + "/AssetBundles/" + osKey; }
std::string QORCommon::cdnAssetbundlePath() { return QorVXP::CDN_URL() + "/assetbundles/" + osKey; }

std::string QORCommon::AppendCDNUrl(std::string_view path) {
    if (path.empty() || Text::Contains(path, "http://") || Text::Contains(path, "https://")) return std::string(path);
    // Exactly one slash ends up after "resource": "/a.png" and "a.png" both give "/resource/a.png"
    // behind the network's address.
    return Text::Format(path.starts_with('/') ? "{0}/resource{1}" : "{0}/resource/{1}", QorVXP::CDN_URL(), path);
}

std::string QORCommon::GetModelPath(std::string_view name) {
    const auto& user = ServerModel::Instance().user_info;
    // The player's id is hashed along with the name, so players who share a device have separate
    // files. Before sign-in the name stands alone. Changing this mix would leave files that are
    // already saved unfound.
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(std::string(name) + (user ? user->id : "")) + ".dat";
}

bool QORCommon::HasSavedModel(std::string_view name) { return Files::Exists(GetModelPath(name)); }

// Prices

QORCommon::Price QORCommon::SeperatePriceString(std::string_view price) {
    // Split into UTF-16 units, so that a sign such as "₩" is compared as one piece and not as
    // three bytes.
    const std::u16string units = Text::ToUnits(price);
    std::u16string number, symbol;
    for (const char16_t unit : units) {
        if (IsDigit(unit) || unit == ',' || unit == '.') number += unit;
        else if (unit != ' ') symbol += unit;
    }
    // "12,50 €" gives the number "12,50", the symbol "€" and false, since the first unit is a
    // digit. An empty text counts as having its symbol in front.
    return {.symbol = Text::FromUnits(symbol),
            .number = Text::FromUnits(number),
            .symbolInFront = units.empty() || !IsDigit(units[0])};
}

bool QORCommon::CheckCurrentPriceCodeEanbled(std::string_view codes, std::string_view code) {
    const auto all = Text::Split(codes, ',');
    // An empty list enables nothing, not even an empty code.
    return !codes.empty() &&
           std::ranges::any_of(all, [&](const std::string& one) { return Text::EqualsIgnoringCase(one, code); });
}

// Colour and resolution

Color QORCommon::ParseHtmlColor(std::string_view color, std::string_view otherwise) {
    // The fallback is set first, and its result is what the second call starts from.
    return ExtensionMethod::SetColor(ExtensionMethod::SetColor({}, otherwise), color);
}

void QORCommon::SetResolution(Camera& camera) {
    const float ratio = float(Screen::Width()) / float(Screen::Height());
    // The size is half the height that is seen. At 4:3 it becomes 568 / 1.333 = 426, and 426 *
    // 1.333 is again 568, half the design's width. From a ratio of 1.775 up, the camera keeps the
    // size it has.
    if (ratio < SCREEN_WIDTH / SCREEN_HEIGHT) camera.size = SCREEN_WIDTH / 2 / ratio;
}

// Dates

DateTime QORCommon::GetParseDate(std::string_view text) {
    static std::unordered_map<std::string, DateTime> dates;  // tables have few, and events ask all the time
    const std::string key(text);
    if (const auto known = dates.find(key); known != dates.end()) return known->second;
    const auto date = DateTime::Parse(text);
    // Thrown before anything is stored, so a bad text is parsed anew and throws at each call.
    if (!date) throw std::runtime_error("\"" + key + "\" is not a date");
    return dates[key] = *date;
}

bool QORCommon::CheckEnableDate(DateTime current, DateTime start, DateTime end) {
    return start <= current && current <= end;
}

bool QORCommon::IsVaildTime(DateTime current, DateTime start, DateTime end) {
    // Leaving the end out lets one period start at the moment the last one ends, without both
    // being on.
    return start <= current && current < end;
}

bool QORCommon::PassedResetTime(DateTime current, DateTime latest, std::string_view resetTime) {
    const DateTime reset = GetParseDate(Text::Format("{0:yyyy-MM-dd} {1}", latest, resetTime));
    // With a reset at 05:00, a latest time of 03:00 is followed by the reset on the same day, and
    // one of 06:00 by that of the next day. Exactly 05:00 counts as already reset, so it also
    // waits for the next day.
    return current >= (reset <= latest ? reset.AddDays(1) : reset);
}

std::string QORCommon::ToShortPeriodString(DateTime start, DateTime end, char delimiter) {
    // Within one year the second year is left out, as in "2019.12.5 ~ 12.20": the shorter format
    // skips argument {4}.
    const char* format = start.Year() == end.Year() ? "{0}.{1}.{2} {3} {5}.{6}" : "{0}.{1}.{2} {3} {4}.{5}.{6}";
    return Text::Format(format, start.Year(), start.Month(), start.Day(), delimiter, end.Year(), end.Month(),
                        end.Day());
}

// Texts

std::optional<QORCommon::ItemID> QORCommon::ExtractItemID(std::string_view text) {
    // Built once, since compiling a pattern is costly. The search takes the first match anywhere
    // in the text, so words around the numbers do no harm.
    static const std::regex ITEM_ID("([0-9]+):([0-9]+):([0-9]+)");
    std::cmatch found;
    if (!std::regex_search(text.begin(), text.end(), found, ITEM_ID)) return std::nullopt;
    return ItemID{ExtensionMethod::IntValue(found.str(1)), ExtensionMethod::IntValue(found.str(2)),
                  ExtensionMethod::LongValue(found.str(3))};
}

std::string QORCommon::Truncate(std::string_view text, int start, int length) {
    // The start only raises the limit; the cut begins at 0 in any case. With start 2 and length 8,
    // ten characters stay whole, and eleven become the first seven and "..".
    return Text::Length(text) > start + length ? Text::Cut(text, 0, length - 1) + ".." : std::string(text);
}

bool QORCommon::IsValidCharacter(char32_t character) {
    // These are whole Unicode blocks, wider than the ranges in IsKorean: 0x1100 and 0xD7A4 pass
    // here and not there.
    return character <= 0x7F || (character >= 0x1100 && character <= 0x11FF) ||
           (character >= 0x3130 && character <= 0x318F) || (character >= 0xAC00 && character <= 0xD7AF);
}

bool QORCommon::IsKorean(char32_t character) {
    return (character >= 0xAC00 && character <= 0xD7A3) || (character >= 0x3131 && character <= 0x318E);
}

// Gives back the particle alone, without the word; an empty word gives an empty text.
std::string QORCommon::Josa(std::string_view word, std::string_view particle) {
    if (ExtensionMethod::IsNullOrEmpty(word)) return "";
    const int last = Text::UnitAt(word, Text::Length(word) - 1);
    if (last < 0xAC00 || last > 0xD7A3) return std::string(particle);
    // "집" is 0xC9D1, which lies 7633 after 0xAC00; 7633 % 28 is 17, so "을" follows. "나" lies 1176
    // after it, the remainder is 0, and "를" follows.
    return GetJosa(particle, (last - 0xAC00) % 28 != 0);  // every 28th syllable has no consonant at its end
}

std::string QORCommon::GetJosa(std::string_view particle, bool followsConsonant) {
    struct Forms {
        std::string_view afterConsonant, afterVowel;
    };
    // The caller may pass either form of a pair. A particle that is in no pair comes back
    // unchanged.
    for (const Forms& forms : {Forms{"을", "를"}, Forms{"이", "가"}, Forms{"은", "는"}, Forms{"과", "와"}})
        if (particle == forms.afterConsonant || particle == forms.afterVowel)
            return std::string(followsConsonant ? forms.afterConsonant : forms.afterVowel);
    return std::string(particle);
}
