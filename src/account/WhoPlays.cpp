/*
 * Loads and stores the record of who plays, and moves its link from one state to the next. Each
 * change reads the whole record, alters a copy and writes it back in one go, so the stored keys
 * are the only state that passes between calls. GoTo keeps the earlier account beside the current
 * one while the link is open, and OfStart and HasAccount rely on that.
 */
#include "account/WhoPlays.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/VxpPlatform.h"
#include "engine/files/JointPreferences.h"
#include "engine/files/Preferences.h"

// Players' devices know these keys.
static constexpr const char* PLAYER = "SERVER_PID";
static constexpr const char* NEXT_PLAYER = "NEXT_SERVER_PID";
static constexpr const char* MEMBER = "PARLO_MEMBER_NO";
static constexpr const char* ACCOUNT = "ACCOUNT_TYPE";
static constexpr const char* FACEBOOK_ID = "FACEBOOK_ID";
static constexpr const char* FACEBOOK_NAME = "FACEBOOK_NAME";
static constexpr const char* FACEBOOK_PICTURE = "FACEBOOK_PICTURE";
static constexpr const char* LINK = "ACCOUNT_LINK";
static constexpr const char* OWN_MEMBER = "ACCOUNT_LINK_OWN_MEMBER";
static constexpr const char* OWN_ACCOUNT = "ACCOUNT_LINK_OWN_TYPE";

WhoPlays WhoPlays::Now() {
    using Preferences::GetInt, Preferences::GetText;
    return {.player = GetText(PLAYER),
            .nextPlayer = GetText(NEXT_PLAYER),
            .member = GetText(MEMBER),
            .account = AccountType(GetInt(ACCOUNT)),
            .facebookId = GetText(FACEBOOK_ID),
            .facebookName = GetText(FACEBOOK_NAME),
            .facebookPicture = GetText(FACEBOOK_PICTURE),
            .link = ELink(GetInt(LINK)),
            .ownMember = GetText(OWN_MEMBER),
            .ownAccount = AccountType(GetInt(OWN_ACCOUNT))};
}

// Every field is written, so a record built from defaults also erases whatever it doesn't name.
void WhoPlays::Store() const {
    Preferences::SetTogether({{PLAYER, player},
                              {NEXT_PLAYER, nextPlayer},
                              {MEMBER, member},
                              {ACCOUNT, int(account)},
                              {FACEBOOK_ID, facebookId},
                              {FACEBOOK_NAME, facebookName},
                              {FACEBOOK_PICTURE, facebookPicture},
                              {LINK, int(link)},
                              {OWN_MEMBER, ownMember},
                              {OWN_ACCOUNT, int(ownAccount)}});
}

// The platform may answer late, while they choose another account. That one is still open then.
void WhoPlays::GoTo(ELink next) {
    // Leaving SETTLED for ASKED remembers the present account as their own, and asking again
    // doesn't overwrite it. If member 7 asks and the platform signs in 9, ownMember stays 7 and
    // OfStart reports START_ANOTHER. Settling forgets the old account, unless a question is still
    // open: then the present account becomes their own and the link stays ASKED.
    const bool isOpen = next == ELink::SETTLED && IsChoosing();
    if (isOpen || (next == ELink::ASKED && link == ELink::SETTLED)) {
        ownMember = member;
        ownAccount = account;
    } else if (next == ELink::SETTLED) {
        ownMember = "";
        ownAccount = AccountType::guest;
    }
    link = isOpen ? ELink::ASKED : next;
}

WhoPlays::EAnswer WhoPlays::OfStart() const {
    if (account == AccountType::guest) return EAnswer::START_GUEST;
    // While the link is settled there is no earlier account to compare with, so whatever is signed
    // in counts as theirs.
    return link == ELink::SETTLED || member == ownMember ? EAnswer::START_OWN : EAnswer::START_ANOTHER;
}

void WhoPlays::BecomePlayer(const std::string& player) {
    ServerModel::Instance().AutoSave = false;  // it still is the old player's, and the new one would get it offline
    WhoPlays who = Now();
    who.player = player;
    who.nextPlayer = "";
    // Runs on the record just read, so the signed-in account stays and becomes the new player's.
    who.GoTo(ELink::SETTLED);
    who.Store();
}

void WhoPlays::LeaveAccount() {
    const WhoPlays who = Now();
    // Only the player survives. With ownMember empty, an account that the platform still signs in
    // at the next start counts as another one and is left again.
    WhoPlays{.player = who.player, .link = ELink::ASKED}.Store();
}

void WhoPlays::OnAccountLeft() {
    WhoPlays who = Now();
    if (!who.member.empty()) return;  // another one has come meanwhile
    who.GoTo(ELink::SETTLED);
    who.Store();
}

void WhoPlays::SignOut(bool hadAccount) { WhoPlays{.link = hadAccount ? ELink::SIGNED_OUT : ELink::ASKED}.Store(); }

// The server has listed their accounts in the title.
bool WhoPlays::HasAccount() {
    const WhoPlays who = Now();
    // Until the link is settled, the signed-in account may not be theirs, so the earlier one is
    // asked about.
    if ((who.link == ELink::SETTLED ? who.account : who.ownAccount) != AccountType::guest) return true;
    // Empty entries and unknown names give nullopt, which matches none of the three platforms.
    return std::ranges::any_of(ServerModel::Instance().vxp_platform_list, [](const auto& link) {
        using enum QorVXP::Platform;
        const auto platform = link ? FindEnum<QorVXP::Platform>(link->platform) : std::nullopt;
        return platform == FACEBOOK || platform == PARLO_GOOGLE || platform == PARLO_EMAIL;
    });
}
