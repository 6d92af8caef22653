#pragma once

#include <string>

#include "account/platform/AccountType.h"
#include "engine/SingleValue.h"

// Who plays on this device: the player, their account at the publishing platform, and how far the link between the two
// has come. It is written as a whole, so a kill leaves what was or what is, and the title goes by nothing else.
struct WhoPlays {
    using AccountType = QorParlo::Model::AccountType;

    enum class ELink {
        SETTLED,     // the account is the player's; a guest's is the device's
        ASKED,       // they have asked for another one. Until it is settled, the next start leaves it again
        SIGNED_OUT,  // they have left theirs. The same, and the title says where to find it again
    };

    std::string player;      // their number at the game server; "" at a first start
    std::string nextPlayer;  // whom their account has brought in the middle of the game, for the next start
    std::string member;      // the number of the account that the platform has signed in last
    AccountType account = AccountType::guest;
    std::string facebookId, facebookName, facebookPicture;

    ELink link = ELink::SETTLED;
    std::string ownMember;  // until it is settled: the account that they had before
    AccountType ownAccount = AccountType::guest;

    static inline SingleValue<bool> isNew{false};  // the game server has made the player in this start

    static WhoPlays Now();
    void Store() const;

    // What happens to them, each stored at once.
    static void AskForAccount();  // before the platform is asked, since it remembers its answer by itself
    static void OnAccountAnswered(bool isSignedIn);  // for each time that it was asked
    static void Settle(const std::string& member);   // this account is theirs, if it is still the one that is signed in
    static void BecomePlayer(const std::string& player);  // with the account that is signed in
    static void LeaveAccount();                           // it stays unsettled until the platform has signed it out
    static void SignOut(bool hadAccount);                 // once the device has forgotten everything

    static bool HasAccount();                            // that leads back to their town, signed in or not
    static bool IsChoosing() { return _questions > 0; }  // the platform may yet sign in what they have asked for
    bool IsStrangersAccount() const;                     // signed in by the platform, and nobody has settled it

private:
    void SettleAccount();

    static inline SingleValue<int> _questions{0};       // that the platform hasn't answered
    static inline SingleValue<bool> _wasSettled{true};  // before the first of them
};
