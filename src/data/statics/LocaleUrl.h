#pragma once

#include <string>
#include <string_view>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

namespace ServerStatics {

// The texts of the game in the player's language, by key; and where the server has the file of each language. A new
// version of a file has a new address.
class LocaleUrl {
public:
    static std::string GetText(std::string_view key);  // the key itself while there is no such text
    static bool HasKey(std::string_view key);
    static const Json& GetLocale() { return s_locale; }

    void DecodeFromJson(const Json& addresses);                 // {"en": address, ...}
    std::string GetUrl() const;                                 // of the player's language
    std::string GetUrl(std::string_view language) const;        // "Korean"; the English one for others, or ""
    bool IsLatestVersion() const { return IsSaved(GetUrl()); }  // whether that file was downloaded already
    bool HasInLocal(std::string_view language) const { return IsSaved(GetUrl(language)); }

    // Uses the texts that were saved from this address, or else those that the game comes with. False when the latter
    // are for another file, so that it has yet to be downloaded.
    static bool LoadFromLocal(std::string_view address);

    // A downloaded file: {key: text, ...} or [{"key": key, "data": text}, ...]. False, and nothing changes, when it is
    // neither.
    static bool SetLocale(std::string_view address, std::string_view file);  // uses it, also when it can't be saved
    // For a later LoadFromLocal. These are false on a full disk too.
    static bool SaveToLocal(std::string_view address, std::string_view file);
    static bool SaveToLocal(std::string_view address);  // the texts in use

    static inline Json s_locale;

private:
    static std::string GetFileName(std::string_view address);
    static std::string GetPath(std::string_view address);
    static bool IsSaved(std::string_view address);
    static bool Save(std::string_view address, const Json& texts);

    OrderedMap<std::string, std::string> _urlDic;  // by language key, in lower case
};

}  // namespace ServerStatics
