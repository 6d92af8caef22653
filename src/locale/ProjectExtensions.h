#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/values/Text.h"

// Texts for the player. Everything that is shown is looked up by its key at that moment:
//
//   title->SetText(ProjectExtensions::Locale("POPUP_TITLE_COMMON_NOTICE"));
//   price->SetText(ProjectExtensions::Locale("SHOP_PRICE", price));            "{0} coins"
namespace ProjectExtensions {

// The text in the player's language; the key itself while there is none.
std::string Locale(std::string_view key);
bool HasLocale(std::string_view key);

// With values in its places {0}, {1} and so on.
std::string LocaleWithValues(std::string_view key, std::span<const Text::Value> values);
template <class... Values>
    requires(sizeof...(Values) > 0)
std::string Locale(std::string_view key, const Values&... all) {
    const Text::Value values[] = {Text::Value(all)...};
    return LocaleWithValues(key, values);
}

// Korean particles follow the sound before them. Texts have a mark in their place, such as "사과[eul_reul]".
std::string ConvertPost(std::string_view text);
std::string ConvertPostPosition(std::string_view text);  // only the first kind of mark that the text has

// Names, messages and picture addresses of players, as the game server keeps them.
std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view text);
std::string EncryptSHA256(std::string_view text);  // can't be read again, only compared

}  // namespace ProjectExtensions
