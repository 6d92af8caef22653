#pragma once

#include <functional>

#include "engine/objects/Routine.h"

class Component;

// What is handed over when the player arrives on the world map. Each routine ends when its popups have closed, and at
// once when nothing is due.
namespace ArrivalRewards {

Routine Co_CheckUpdateRewards();          // once for each version of the game
Routine Co_CheckDailyRewards();           // once a day, by the event's clock
Routine Co_CheckNotice();                 // one of the world map's, each once a day
Routine Co_UpdateCachedFindWendelData();  // what a search for Wendel uncovered before the game was ended
Routine Co_ProcessRewards();              // what the campaigns have just granted
// What else was paid and hasn't been seen (server/UnseenRewards.h). A busy map leaves it to the next arrival.
Routine Co_ShowUnseen(std::function<bool()> isMapBusy);

Routine Co_PreLoadNoticeUrlImg(Ref<Component> map);  // only asks for the notices' pictures

}  // namespace ArrivalRewards
