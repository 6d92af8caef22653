#pragma once

#include <functional>

// The tables of the live events come with the login, and reach 60 days ahead. A game that stays open gets them anew
// once a day.
namespace EventCalendar {

// Drops the rows that aren't for this client and its player. Without a login they are those of the last start, which
// may be months old.
void Collect(bool isFromServer);
bool IsDue();  // they are of another day, and the server can be asked

// Asks for them unseen, and is due again soon when that fails.
void Renew(std::function<void()> onRenewed);

}  // namespace EventCalendar
