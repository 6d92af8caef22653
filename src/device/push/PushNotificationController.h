#pragma once

#include "app/IController.h"

// Plans the notifications that the device shows while the player is away, once he has reached the lobby.
// Not built: notifications
class PushNotificationController : public BaseController {
public:
    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override {}
    void OnLeaveLobby() override {}
};
