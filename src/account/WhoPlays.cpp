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

void WhoPlays::AskForAccount() {
    WhoPlays who = Now();
    if (!IsChoosing()) _wasSettled = who.link == ELink::SETTLED;
    _questions = _questions + 1;
    if (who.link != ELink::SETTLED) return;  // the one that was settled last is still theirs
    who.link = ELink::ASKED;
    who.ownMember = who.member;
    who.ownAccount = who.account;
    who.Store();
}

void WhoPlays::OnAccountAnswered(bool isSignedIn) {
    _questions = _questions - 1;
    if (!isSignedIn && !IsChoosing() && _wasSettled) Settle(Now().ownMember);
}

void WhoPlays::Settle(const std::string& member) {
    WhoPlays who = Now();
    if (who.member != member) return;
    who.SettleAccount();
    who.Store();
}

// This may come late, while they choose another account. That one is still open then.
void WhoPlays::SettleAccount() {
    link = IsChoosing() ? ELink::ASKED : ELink::SETTLED;
    ownMember = IsChoosing() ? member : "";
    ownAccount = IsChoosing() ? account : AccountType::guest;
}

void WhoPlays::BecomePlayer(const std::string& player) {
    WhoPlays who = Now();
    who.player = player;
    who.nextPlayer = "";
    who.SettleAccount();
    who.Store();
}

void WhoPlays::LeaveAccount() {
    const WhoPlays who = Now();
    WhoPlays{.player = who.player, .link = ELink::ASKED}.Store();
}

void WhoPlays::SignOut(bool hadAccount) { WhoPlays{.link = hadAccount ? ELink::SIGNED_OUT : ELink::ASKED}.Store(); }

// The server has listed their accounts in the title.
bool WhoPlays::HasAccount() {
    const WhoPlays who = Now();
    if ((who.link == ELink::SETTLED ? who.account : who.ownAccount) != AccountType::guest) return true;
    return std::ranges::any_of(ServerModel::Instance().vxp_platform_list, [](const auto& link) {
        using enum QorVXP::Platform;
        const auto platform = link ? FindEnum<QorVXP::Platform>(link->platform) : std::nullopt;
        return platform == FACEBOOK || platform == PARLO_GOOGLE || platform == PARLO_EMAIL;
    });
}

bool WhoPlays::IsStrangersAccount() const {
    return link != ELink::SETTLED && account != AccountType::guest && member != ownMember;
}
