#pragma once

#include <string>

#include "account/platform/AccountType.h"
#include "engine/SingleValue.h"
#include "engine/values/EnumNames.h"

// Who plays on this device: the player, their account at the publishing platform, and how far the link between the two
// has come. It is written as a whole, so a kill leaves what was or what is, and the title goes by nothing else.
//
// Whoever gets an answer about the account hands it to Hear, whose one table (WhoPlays_Steps.cpp) says how it goes on.
struct WhoPlays {
    using AccountType = QorParlo::Model::AccountType;

    enum class ELink {
        SETTLED,     // the account is the player's; a guest's is the device's
        ASKED,       // the platform is asked for another one, or to sign one out. The next start leaves what it finds
        SIGNED_OUT,  // they have left theirs. The same, and the title says where to find it again
        CHOSEN,      // they have taken another one, which isn't linked yet. The next start asks what is still open
    };

    enum class EAnswer {
        CHOOSES,     // the player, for an account at the platform
        NO_ACCOUNT,  // the platform: they have closed its sheet, or it has failed
        ACCOUNT,     // it has signed in the one that they have chosen

        START_GUEST,    // the platform, which each start asks too: the device's guest,
        START_OWN,      // the account that is theirs,
        START_ANOTHER,  // or one that nobody has settled

        FREE,      // the game server: the account is nobody's yet,
        THEIRS,    // this player's,
        ANOTHERS,  // or leads to another town
        UNLINKED,  // the player's town has no account
        FAILED,    // it has not answered, or refuses
        LOST,      // it may have linked the account or not
        LINKED,

        AGREES,  // the player, to the terms
        REFUSES,
        MOVES,  // to the account's own town
    };

    enum class ERequest {
        NONE,
        ASK_WHOSE,    // the game server, which links nothing for it
        ASK_PLAYER,   // whether they agree to the terms
        ASK_TO_MOVE,  // the same, for the town of the account
        LINK,         // the account to the town, which loses the device's guest: in one batch
        LIST_ACCOUNTS,
        LINK_GUEST,
        MOVE,   // the device becomes the account's player
        LEAVE,  // the platform signs the account out, and the player goes on as a guest
        LEAVE_TO_TITLE,
        BEGIN_ANEW,  // at the title, which asks what is open
    };

    struct Step {
        ELink link;
        EAnswer answer;
        ELink next;
        ERequest request = ERequest::NONE;
        const char* notice = "";
    };

    std::string player;      // their number at the game server; "" at a first start
    std::string nextPlayer;  // whom their account has brought in the middle of the game, for the next start
    std::string member;      // the number of the account that the platform has signed in last
    AccountType account = AccountType::guest;
    std::string facebookId, facebookName, facebookPicture;

    ELink link = ELink::SETTLED;
    std::string ownMember;  // until it is settled: the account that they had before
    AccountType ownAccount = AccountType::guest;

    static WhoPlays Now();
    void Store() const;

    static Step Hear(EAnswer answer);  // has stored what comes of it before anybody is asked further
    static void OnPlatformAnswered() { _questions = _questions - 1; }  // for each time that they have chosen
    EAnswer OfStart() const;                                           // what the start's sign-in has brought

    // What happens to them beyond that, each stored at once.
    static void BecomePlayer(const std::string& player);  // with the account that is signed in
    static void LeaveAccount();                           // it stays unsettled until the platform has signed it out
    static void OnAccountLeft();
    static void SignOut(bool hadAccount);  // once the device has forgotten everything

    static bool HasAccount();                            // that leads back to their town, signed in or not
    static bool IsChoosing() { return _questions > 0; }  // the platform may yet sign in what they have asked for

private:
    void GoTo(ELink next);

    static inline SingleValue<int> _questions{0};       // that the platform hasn't answered
    static inline SingleValue<bool> _wasSettled{true};  // before the first of them
};

constexpr EnumNames NamesOf(WhoPlays::ELink) { return MembersOf<WhoPlays::ELink>(); }
constexpr EnumNames NamesOf(WhoPlays::EAnswer) { return MembersOf<WhoPlays::EAnswer>(); }
constexpr EnumNames NamesOf(WhoPlays::ERequest) { return MembersOf<WhoPlays::ERequest>(); }
