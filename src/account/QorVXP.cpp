/*
 * Reads and writes who the player is and what this device remembers about them. The identity is
 * one WhoPlays record: getters load it anew through WhoPlays::Now(), and setters load it, change
 * it and store it whole, so no copy is held here that could grow stale. The other values have
 * device keys of their own, some of them one for each SERVER_PID, so what they return changes as
 * soon as SetSERVER_PID has stored another player.
 */
#include "account/QorVXP.h"

#include "account/SNS.h"
#include "account/WhoPlays.h"
#include "app/StartOptions.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorPaymentSettings.h"
#include "engine/files/Crypto.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

// KeepAcrossScenes lets the instance outlast a change of scene. If its object does end, the next
// call makes a new one, and the progress of the sign-in starts again from the defaults.
QorVXP& QorVXP::singleton() {
    static Ref<QorVXP> hub;  // ends with its object
    if (!hub) {
        const auto object = GameObject::Create("QorVXP");
        object->KeepAcrossScenes();
        hub = object->AddComponent<QorVXP>();
    }
    return *hub;
}

// The accounts

namespace {

// Stores the whole record for one changed field. Fields that must change together need a single
// load and Store of their own, as in SetSERVER_PID, or a half-changed record would be kept in
// between.
template <class Value> void ChangeWhoPlays(Value WhoPlays::*field, Value value) {
    WhoPlays who = WhoPlays::Now();
    who.*field = std::move(value);
    who.Store();
}

}  // namespace

static constexpr DeviceValue<std::string> GUEST_ID{"QOR_GUEST_ID"}, COUNTRY{"VX_COUNTRY_ISO"},
    CDN_COUNTRY{"CDN_COUNTRY_ISO"};
static constexpr DeviceValue<std::string> LANGUAGE{"OS_LANGUAGE"}, CDN_ADDRESS{"CDN_URL"};
static constexpr DeviceValue<int> TIME_OFFSET{"GLOBAL_TIME_OFFSET"};
static constexpr DeviceValue<bool> USES_GAME_SERVICES{"QOR.GameCenterLogin"};

std::string QorVXP::SERVER_PID() { return WhoPlays::Now().player; }
// Both fields go into one Store, so the new player is never kept beside an older nextPlayer.
void QorVXP::SetSERVER_PID(std::string_view id) {
    WhoPlays who = WhoPlays::Now();
    who.player = id;
    who.nextPlayer = "";
    who.Store();
}
void QorVXP::SetNextSERVER_PID(std::string_view id) { ChangeWhoPlays(&WhoPlays::nextPlayer, std::string(id)); }
std::string QorVXP::QOR_GUEST_ID() { return GUEST_ID.Get(); }
void QorVXP::SetQOR_GUEST_ID(std::string_view id) { GUEST_ID.Set(std::string(id)); }
std::string QorVXP::PARLO_MEMBER_NO() { return WhoPlays::Now().member; }
void QorVXP::SetPARLO_MEMBER_NO(std::string_view number) { ChangeWhoPlays(&WhoPlays::member, std::string(number)); }
QorVXP::AccountType QorVXP::ACCOUNT_TYPE() { return WhoPlays::Now().account; }
void QorVXP::SetACCOUNT_TYPE(AccountType type) { ChangeWhoPlays(&WhoPlays::account, type); }

// "QOR" and the 32 hex digits of the hash make 35 characters. Only for MYCARD and GALAXY is the
// market appended, so there the same device has a different guest; all other markets share the
// plain id.
std::string QorVXP::GenerateQorGuestID() {
    using MARKET = QorPaymentSettings::MARKET;
    const std::string id = "QOR" + Crypto::Md5Hex(QORCommon::DeviceUniqueIdentifier());
    const MARKET market = QorPaymentSettings::Market();
    return market == MARKET::MYCARD || market == MARKET::GALAXY ? Text::Format("{0}_{1}", id, market) : id;
}

// A guest is PARLO here, not QOR_GUEST. A value outside the enum's names falls through to NONE.
QorVXP::Platform QorVXP::PlatformOf(AccountType type) {
    switch (type) {
        case AccountType::guest: return Platform::PARLO;
        case AccountType::parlo: return Platform::PARLO_EMAIL;
        case AccountType::facebook: return Platform::FACEBOOK;
        case AccountType::google_plus: return Platform::PARLO_GOOGLE;
    }
    return Platform::NONE;
}

std::string QorVXP::FACEBOOK_ID() { return WhoPlays::Now().facebookId; }
void QorVXP::SetFACEBOOK_ID(std::string_view id) { ChangeWhoPlays(&WhoPlays::facebookId, std::string(id)); }
void QorVXP::SetFACEBOOK_NAME(std::string_view name) { ChangeWhoPlays(&WhoPlays::facebookName, std::string(name)); }

// Ten characters stay whole, while the eleven of "Christopher" become "Christophe...". The stored
// name is never cut.
std::string QorVXP::FACEBOOK_NAME() {
    const std::string name = WhoPlays::Now().facebookName;
    return Text::Length(name) <= LONGEST_NAME ? name : Text::Cut(name, 0, LONGEST_NAME) + "...";
}

bool QorVXP::IsFacebookConnected() { return !ExtensionMethod::IsNullOrEmpty(FACEBOOK_ID()); }

// The connection has no flag of its own: it follows from a stored FACEBOOK_ID, so there is nothing
// to store for true.
void QorVXP::SetIsFacebookConnected(bool isConnected) {
    if (isConnected) return;
    WhoPlays who = WhoPlays::Now();
    who.facebookId = who.facebookName = who.facebookPicture = "";
    who.Store();
}

void QorVXP::SetFACEBOOK_PICTURE(std::string_view address) {
    ChangeWhoPlays(&WhoPlays::facebookPicture, std::string(address));
}

// With a Facebook account its picture is returned even when that is empty. The result has no value
// only when neither that account nor SNS::me() is there.
std::optional<std::string> QorVXP::THUMBNAIL_URL() {
    if (IsFacebookConnected()) return WhoPlays::Now().facebookPicture;
    return SNS::me() ? std::optional(SNS::me()->thumbnail) : std::nullopt;
}

bool QorVXP::IS_GAMECETER_SIGN_IN() { return USES_GAME_SERVICES.Get(); }
void QorVXP::SetIS_GAMECETER_SIGN_IN(bool isAccepted) { USES_GAME_SERVICES.Set(isAccepted); }
bool QorVXP::IsGameCenterConnected() { return IS_GAMECETER_SIGN_IN() && GameServices::IsSignedIn(); }

// For each player

static constexpr DeviceValue<QorVXP::EPolicy> POLICY{"QOR.PolicyAgreement{0}"};
static constexpr DeviceValue<bool> IS_RESTRICTED{"QOR.RestrictionParloUser{0}"};

QorVXP::EPolicy QorVXP::POLICY_STATUS() { return POLICY.Of(SERVER_PID()).Get(); }
// Takes the id, so an answer can be kept for a player other than the current one; POLICY_STATUS
// reads only the current player's.
void QorVXP::SetPolicy(const std::string& serverPid, EPolicy policy) { POLICY.Of(serverPid).Set(policy); }
bool QorVXP::IS_RESTRICTION_PARLO_USER() { return IS_RESTRICTED.Of(SERVER_PID()).Get(); }
void QorVXP::SetIS_RESTRICTION_PARLO_USER(bool isRestricted) { IS_RESTRICTED.Of(SERVER_PID()).Set(isRestricted); }

// Where the player is

std::string QorVXP::VX_COUNTRY_ISO() { return COUNTRY.Get("US"); }
void QorVXP::SetVX_COUNTRY_ISO(std::string_view country) { COUNTRY.Set(std::string(country)); }
std::string QorVXP::CDN_COUNTRY_ISO() { return CDN_COUNTRY.Get("US"); }
void QorVXP::SetCDN_COUNTRY_ISO(std::string_view country) { CDN_COUNTRY.Set(std::string(country)); }
int QorVXP::GLOBAL_TIME_OFFSET() { return TIME_OFFSET.Get(); }
void QorVXP::SetGLOBAL_TIME_OFFSET(int hours) { TIME_OFFSET.Set(hours); }
std::string QorVXP::OS_LANGUAGE() { return LANGUAGE.Get(); }

void QorVXP::SetOS_LANGUAGE(std::string_view locale) {
    if (ExtensionMethod::IsNullOrEmpty(locale)) return;
    // Without either sign the search finds nothing and substr takes the whole text: "ko_KR" gives
    // "KO", and "en" gives "EN".
    const size_t end = locale.find(Text::Contains(locale, "_") ? '_' : '-');
    LANGUAGE.Set(Text::ToUpper(locale.substr(0, end)));
}

std::string QorVXP::CDN_URL() {
    const std::string& given = StartOptions::Given().server;
    // A given server goes before the stored address and leaves it unchanged. No separator is
    // added, so the slash has to come with the given address.
    return given.empty() ? CDN_ADDRESS.Get() : given + "content";
}

void QorVXP::SetCDN_URL(std::string_view address) { CDN_ADDRESS.Set(std::string(address)); }
