#pragma once

#include <memory>
#include <string>
#include <string_view>

class Fields;

namespace ServerStatics {
struct Events;
}

namespace ServerDatas {

// How far the player is in a campaign.
struct EventProgress {
    std::string user_id, campaign, state;
    std::string data;  // where stages are counted: the one from which the reward is due
    std::string updated;

    static std::shared_ptr<EventProgress> GetByCampaign(std::string_view name);
    std::shared_ptr<ServerStatics::Events> targetEvent() const;

    void SetData(std::string_view inData) { data = inData; }  // the server isn't told
    int GetDataAsInt() const;                                 // 0 when it is no number

    void Describe(Fields& field);
};

}  // namespace ServerDatas
