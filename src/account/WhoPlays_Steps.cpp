#include <algorithm>
#include <iterator>

#include "account/WhoPlays.h"

// The one table of who plays: how it stands with the account, what somebody answers, how it stands then, and who is
// asked next. An answer without a row comes too late, and changes nothing.

using Link = WhoPlays::ELink;
using Answer = WhoPlays::EAnswer;
using Request = WhoPlays::ERequest;

static constexpr WhoPlays::Step STEPS[] = {
    // An account is theirs, or the device's guest
    {Link::SETTLED, Answer::CHOOSES, Link::ASKED},
    {Link::SETTLED, Answer::START_GUEST, Link::SETTLED, Request::LIST_ACCOUNTS},
    {Link::SETTLED, Answer::UNLINKED, Link::SETTLED, Request::LINK_GUEST},
    {Link::SETTLED, Answer::START_OWN, Link::SETTLED, Request::ASK_WHOSE},
    {Link::SETTLED, Answer::FREE, Link::SETTLED, Request::LINK},  // its town was erased, and they have begun anew
    {Link::SETTLED, Answer::ANOTHERS, Link::SETTLED, Request::MOVE},
    {Link::SETTLED, Answer::REFUSES, Link::ASKED, Request::LEAVE_TO_TITLE},

    // The platform is asked
    {Link::ASKED, Answer::CHOOSES, Link::ASKED},
    {Link::ASKED, Answer::NO_ACCOUNT, Link::SETTLED},
    {Link::ASKED, Answer::ACCOUNT, Link::CHOSEN, Request::ASK_WHOSE},
    {Link::ASKED, Answer::REFUSES, Link::ASKED, Request::LEAVE_TO_TITLE},
    {Link::ASKED, Answer::START_GUEST, Link::SETTLED, Request::LIST_ACCOUNTS},
    {Link::ASKED, Answer::UNLINKED, Link::ASKED, Request::LINK_GUEST},
    {Link::ASKED, Answer::START_OWN, Link::SETTLED, Request::ASK_WHOSE},
    {Link::ASKED, Answer::START_ANOTHER, Link::ASKED, Request::LEAVE},
    {Link::SIGNED_OUT, Answer::START_ANOTHER, Link::ASKED, Request::LEAVE},

    // The game server and the player are
    {Link::CHOSEN, Answer::ACCOUNT, Link::CHOSEN, Request::ASK_WHOSE},
    {Link::CHOSEN, Answer::FREE, Link::CHOSEN, Request::ASK_PLAYER},
    {Link::CHOSEN, Answer::THEIRS, Link::CHOSEN, Request::ASK_PLAYER},
    {Link::CHOSEN, Answer::ANOTHERS, Link::CHOSEN, Request::ASK_TO_MOVE},
    {Link::CHOSEN, Answer::AGREES, Link::CHOSEN, Request::LINK},
    {Link::CHOSEN, Answer::LINKED, Link::SETTLED, Request::NONE, "POPUP_FACEBOOK_CONNECT_SUCCESS"},
    {Link::CHOSEN, Answer::MOVES, Link::CHOSEN, Request::MOVE},
    {Link::CHOSEN, Answer::REFUSES, Link::ASKED, Request::LEAVE_TO_TITLE},
    {Link::CHOSEN, Answer::FAILED, Link::ASKED, Request::LEAVE_TO_TITLE, "E_NETWORK_ERROR"},
    {Link::CHOSEN, Answer::LOST, Link::CHOSEN, Request::BEGIN_ANEW, "E_NETWORK_ERROR"},
    {Link::CHOSEN, Answer::CHOOSES, Link::ASKED},  // yet another one
};

WhoPlays::Step WhoPlays::Hear(EAnswer answer) {
    WhoPlays who = Now();
    if (answer == EAnswer::CHOOSES) {
        if (!IsChoosing()) _wasSettled = who.link == ELink::SETTLED;
        _questions = _questions + 1;
        who.nextPlayer = "";  // another account may decide; for their own one the next start asks again
    } else if (answer == EAnswer::NO_ACCOUNT) {
        const bool isAsBefore = !IsChoosing() && _wasSettled && who.member == who.ownMember;
        if (!isAsBefore) return {who.link, answer, who.link};
    }
    const auto step =
        std::ranges::find_if(STEPS, [&](const Step& one) { return one.link == who.link && one.answer == answer; });
    if (step == std::end(STEPS)) return {who.link, answer, who.link};
    who.GoTo(step->next);
    who.Store();
    return *step;
}
