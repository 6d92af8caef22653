#pragma once

#include "core/Singleton.h"

// Tells those who look after the whole game where the player is: on the world map or in a stage.
// Not built: the controllers of the whole game
class AppControllers : public Singleton<AppControllers> {
public:
    Routine Co_EnteredLobby() { co_return; }  // the world map
    Routine Co_LeftLobby() { co_return; }
    Routine Co_StartGame() { co_return; }
    Routine Co_FailedGame() { co_return; }
    Routine Co_ClearGame() { co_return; }
};
