#pragma once

#include <string>
#include <string_view>

#include "engine/files/Preferences.h"

// The player's account, as this device remembers it.
// Not built: signing in
class QorVXP {
public:
    static std::string VX_COUNTRY_ISO() { return Preferences::GetText("VX_COUNTRY_ISO", "US"); }
    static std::string CDN_COUNTRY_ISO() { return Preferences::GetText("CDN_COUNTRY_ISO", "US"); }
    static std::string CDN_URL() { return Preferences::GetText("CDN_URL"); }  // where downloads come from
    static void SetCDN_URL(std::string_view address) { Preferences::SetText("CDN_URL", address); }
    static int GLOBAL_TIME_OFFSET() { return Preferences::GetInt("GLOBAL_TIME_OFFSET"); }  // hours from UTC
    static std::string SERVER_PID() { return Preferences::GetText("SERVER_PID"); }  // "" before the first sign-in
    static std::string FACEBOOK_NAME() { return Preferences::GetText("FACEBOOK_NAME"); }
};
