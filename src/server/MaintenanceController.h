#pragma once

#include <memory>
#include <string>

#include "app/IController.h"
#include "data/model/records/Maintenance.h"
#include "engine/values/DateTime.h"

// Tells the player that the game server is closed: at the start, and when they come back to the world map after a
// while.
class MaintenanceController : public BaseController, public IFocusUpdatable {
public:
    using EStatus = ServerDatas::Maintenance::EStatus;

    // True when it is closed now, and the alert is shown.
    bool CheckMaintenance();
    bool Process(EStatus status, const std::string& messageKey, DateTime startTime, DateTime endTime);

    void OnEnterFocus(float secondsAway) override;
    void OnLeaveFocus() override {}
    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override {}
    void OnLeaveLobby() override {}

private:
    static constexpr float SECONDS_AWAY_FOR_CHECK = 600;

    std::weak_ptr<const std::string> _unread;  // the last notice, while its alert is open or waits behind another
};
