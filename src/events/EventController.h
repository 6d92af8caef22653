#pragma once

#include "app/IController.h"

// Looks after the campaigns and gift events.
// Not built: the live events
class EventController : public BaseController {
public:
    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override {}
    void OnLeaveLobby() override {}
};
