#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Fields;
class Json;

namespace ServerStatics {

// A prize that can be drawn in a campaign.
struct EventGifts {
    using List = std::vector<std::shared_ptr<EventGifts>>;

    std::string code, campaign;
    int enabled = 0, private_info = 0, type = 0, msg_type = 0, ui_order = 0;
    std::string name;      // as the winner sees it
    std::string msg_name;  // the text of its message
    std::string reward_type_name, table;
    int weight = 0, decr_user_weight = 0, condition_val = 0, budget = 0, budget_per_day = 0;
    std::string item_ids;   // "NONE" for none
    std::string expire_at;  // UTC; "0" or empty for never
    std::string delevery_company;
    std::string extra_info;  // the address of its picture

    static std::shared_ptr<EventGifts> GetByCode(std::string_view giftCode);
    static std::shared_ptr<EventGifts> GetByCampaign(std::string_view campaignName);  // the first, enabled or not
    static List GetEventGiftsListByCampaign(std::string_view campaignName);           // the enabled ones
    static List GetEnabledEvents();

    bool isEnabled() const { return enabled != 0; }
    bool isIncludedPrivateInfo() const { return private_info != 0; }
    bool hasReward() const;
    std::string GetMessage() const;  // "" for none
    bool IsExpried() const;
    const char* Nonsense() const;

    const std::string& GetKey() const { return code; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    bool Expires() const { return !expire_at.empty() && expire_at != "0"; }
};

}  // namespace ServerStatics
