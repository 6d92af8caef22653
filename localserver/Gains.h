#pragma once

#include <string_view>

#include "localserver/Goods.h"

namespace Local {

class Call;

// The table "gains" tells what each player got, when, and for what: a call, or an action on the device such as
// "action/1017". It answers a player who misses something, and the journey checks it.
namespace Gains {

void Note(Call& call, std::string_view reason, const Goods& goods);

}  // namespace Gains

}  // namespace Local
