#pragma once

#include <string_view>

// Keeps an arrival on the map calm. Beside the story and what the player has won, one thing may open by itself at each
// arrival, and nothing twice a day. Whoever is refused asks again at a later arrival:
//
//   if (Invitations::Take("team")) co_await Co_ShowTutorial(E_TUTORIAL_TYPE::team);
namespace Invitations {

inline constexpr int FIRST_STAGE = 5;               // before it the town is enough to discover
inline constexpr std::string_view OFFER = "offer";  // whatever is sold asks by this name, so there is one a day

void BeginArrival();

bool IsFreeToday(std::string_view who);  // it could come, if not at this arrival then at the next
bool HasRoom();                          // nothing has opened at this arrival yet
bool Take(std::string_view who);         // true when it may open now, which it then has to
bool TakeRoom();                         // the same for one that may come again today

}  // namespace Invitations
