#pragma once

#include <memory>
#include <vector>

#include "app/IController.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/Events.h"
#include "stage/items/ItemIdsData.h"

// Looks after the campaigns and gift events.
// Not built: the live events
class EventController : public BaseController {
public:
    struct EventReward {
        std::shared_ptr<ServerStatics::Events> targetEvent;
        bool isEventGiftReward = false;
        int rewardQuantity = 0;
        ItemIdsData itemData;

        ServerModel::Messages GetRewardMessages() const {
            return ServerModel::Instance().GetMessagesByCampaign(targetEvent->campaign);
        }
    };

    std::vector<EventReward> GetRewardsByConditionType(int /*type*/) const { return {}; }  // -1: of all
    void BoughtOnePlusOneItem(const std::string& /*marketItemId*/) {}

    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override {}
    void OnLeaveLobby() override {}
};
