#pragma once

#include <cstdint>
#include <string_view>

#include "localserver/Goods.h"

namespace Local {

class Call;

// The table "gains" tells what each player got or gave (a count below 0), when, and for what: a call, or an action on
// the device such as "action/1017". It answers a player who misses something, and the journey and tools/failures check
// it.
namespace Gains {

void Note(Call& call, std::string_view reason, const Goods& goods);
void Count(Call& call, std::string_view what, std::int64_t count);  // what an event keeps no sum of: "beans:3"

// Which of the player's devices has a reward to show: the one whose call has brought it, however late it hears of that.
void NoteReward(Call& call);
// None: it has come by letter, and that call shows nothing. "letters:1" under the call's name tells of it, and
// "late_letters:1" of one for points that came later still.
void NoteLetter(Call& call, std::string_view claim, bool isForLatePoints);
bool IsRewardOfThisDevice(Call& call);  // the last one that this call has paid

}  // namespace Gains

}  // namespace Local
