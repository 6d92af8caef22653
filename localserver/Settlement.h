#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "localserver/Rounds.h"

namespace Local {

class Call;

// The end of every round that the server pays for. For some hours a popup of the game claims what it owes. Whatever is
// left by then comes to the player as a letter with its gifts, once, however long they stay away. So a round stays open
// for each player until their first look at the inbox after those hours. Points and claims that a device has kept count
// until then; a claim that comes later brings nothing. Points that come later, as from a device that lay in a drawer,
// open the round again, and another letter brings what is still owed for them.
//
// An event says how its prize is found, under the call that claims it:
//
//   const Settlement REGATTA{{7, "regatta_reward_time"}, "regatta/reward", "POPUP_REGATTA_TITLE",
//                            [](Call& call, const Round& round) { ... }};
class Settlement {
public:
    struct Gift {
        std::string goods;  // "" for none
        const char* text;   // a key; "[rank]" in it is the place
        int place = 0;      // in a race
        bool isForLatePoints = false;
    };
    static constexpr const char* FOR_A_PLACE = "ROUND_LETTER_PLACE";
    static constexpr const char* FOR_A_BETTER_PLACE = "ROUND_LETTER_BETTER_PLACE";
    using Gifts = std::vector<Gift>;
    using Pay = std::function<Gifts(Call&, const Round&)>;  // notes that it is paid; asked again it gives none

    enum EWhen { AFTER_ITS_POPUP, AT_THE_END };  // AT_THE_END: its popup only opens while the round runs

    Settlement(Rounds::Rule rounds, const char* claim, const char* title, Pay pay, EWhen when = AFTER_ITS_POPUP);

    static const std::vector<const Settlement*>& All();
    static void Open(Call& call, const Round& round);  // the caller takes part in it
    // As it was when they joined, also when the schedule doesn't have it any more. None once it is settled.
    static std::optional<Round> OpenRound(Call& call, int event, std::int64_t number);
    static void SettleDue(Call& call);  // writes the caller's letters
    // For each call that brings points, before anything else.
    static void OpenForLatePoints(Call& call, const Rounds::Rule& rule);

    const Rounds::Rule rounds;
    const char* const claim;
    const char* const title;  // of the letter, a text key
    const Pay pay;
    const EWhen when;
};

}  // namespace Local
