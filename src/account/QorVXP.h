#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/QORBehaviour.h"
#include "engine/values/EnumNames.h"

// Knows who the player is. His identity is in the device's preferences and is read from there each time; how far the
// sign-in has come is in the one instance, which outlasts the return to the title.
// Not built: signing in
class QorVXP : public QORBehaviour {
public:
    enum class Platform { NONE, QOR_GUEST, FACEBOOK, PARLO, PARLO_GOOGLE, PARLO_EMAIL };  // sent by name
    enum class EPolicy { NONE, SHOWED, AGREED };
    enum class AccountType { guest = 0, parlo = 1, facebook = 2, google_plus = 9 };  // of the publishing platform

    static QorVXP& singleton();

    // The accounts. Each is "" until it is known.
    static std::string SERVER_PID();  // the game server's number for the player
    static void SetSERVER_PID(std::string_view id);
    static std::string QOR_GUEST_ID();
    static void SetQOR_GUEST_ID(std::string_view id);
    static std::string GenerateQorGuestID();  // always the same for one device and store
    static std::string PARLO_MEMBER_NO();
    static void SetPARLO_MEMBER_NO(std::string_view number);
    static AccountType ACCOUNT_TYPE();
    static void SetACCOUNT_TYPE(AccountType type);
    static Platform PlatformOf(AccountType type);

    static std::string FACEBOOK_ID();
    static void SetFACEBOOK_ID(std::string_view id);
    static std::string FACEBOOK_NAME();  // cut to ten characters and "..."
    static void SetFACEBOOK_NAME(std::string_view name);
    static bool IsFacebookConnected();
    static void SetIsFacebookConnected(bool isConnected);  // only false does something: it forgets the account
    static std::optional<std::string> THUMBNAIL_URL();     // the player's picture

    // The device's own game service.
    static bool IS_GAMECETER_SIGN_IN();
    static void SetIS_GAMECETER_SIGN_IN(bool isAccepted);
    static bool IsGameCenterConnected();  // accepted, and signed in now

    // Kept for each SERVER_PID.
    static EPolicy POLICY_STATUS();
    static void SetPOLICY_STATUS(EPolicy policy) { SetPolicy(SERVER_PID(), policy); }
    static void SetPolicy(const std::string& serverPid, EPolicy policy);
    static bool IS_RESTRICTION_PARLO_USER();
    static void SetIS_RESTRICTION_PARLO_USER(bool isRestricted);

    // Where the player is.
    static std::string VX_COUNTRY_ISO();  // "US"
    static void SetVX_COUNTRY_ISO(std::string_view country);
    static std::string CDN_COUNTRY_ISO();  // chooses the content network and the time limits
    static void SetCDN_COUNTRY_ISO(std::string_view country);
    static int GLOBAL_TIME_OFFSET();  // hours from UTC
    static void SetGLOBAL_TIME_OFFSET(int hours);
    static std::string OS_LANGUAGE();                     // "KO"
    static void SetOS_LANGUAGE(std::string_view locale);  // "ko_KR" or "ko-KR"
    static std::string CDN_URL();  // where downloads come from; a server given at the start has its own
    static void SetCDN_URL(std::string_view address);

    std::string FACEBOOK_ACCESS_TOKEN;  // never stored
    bool IS_SUCCESS_PARLO_SDK = false;
    bool IS_FINISHED_PARLO_SET_CHARACTER = false;
    bool IS_FINISHED_REFRESH_FACEBOOK_INFO = false;
    bool IsParloAsyncLogin = false;

private:
    static constexpr int LONGEST_NAME = 10;
    static constexpr const char* GRAPH_URL = "https://graph.social.example";
};

inline constexpr EnumName ACCOUNT_PLATFORM_NAMES[] = {
    {"NONE", QorVXP::Platform::NONE},
    {"QOR_GUEST", QorVXP::Platform::QOR_GUEST},
    {"FACEBOOK", QorVXP::Platform::FACEBOOK},
    {"PARLO", QorVXP::Platform::PARLO},
    {"PARLO_GOOGLE", QorVXP::Platform::PARLO_GOOGLE},
    {"PARLO_EMAIL", QorVXP::Platform::PARLO_EMAIL},
};
constexpr EnumNames NamesOf(QorVXP::Platform) { return ACCOUNT_PLATFORM_NAMES; }
