#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A campaign (ServerStatics::Events) that is open to the player.
struct EventCampaign {
    std::string campaign;

    void Describe(Fields& field);
};

// When the player entered one. It is kept, and no feature reads it.
struct UserEvent {
    std::string user_id, campaign, created;

    void Describe(Fields& field);
};

// How much a campaign has handed out, and to how many. No feature reads it either.
struct EventCampaignStat {
    std::string id, campaign, amount, user_cnt;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
