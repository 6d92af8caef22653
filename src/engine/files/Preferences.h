#pragma once

#include <string>
#include <string_view>

// Small settings by key. Each change is on disk when the call returns, and is cheap enough for many a second.
// A key holds one value; reading it as another kind gives the fallback.
namespace Preferences {

int GetInt(std::string_view key, int fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = "");

void SetInt(std::string_view key, int value);
void SetText(std::string_view key, std::string_view value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

}  // namespace Preferences
