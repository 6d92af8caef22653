#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/statics/events/ERewardType.h"
#include "engine/values/TimeSpan.h"

class Fields;
class Json;

namespace ServerDatas {
struct EventProgress;
}

// What a campaign rewards.
namespace EEventCondition {

inline constexpr int INAPPITEM_ONE_PLUS_ONE = 101, INAPP_CASH_BONUS = 102;
inline constexpr int CLEAR_N_STAGE = 701;  // reaching a stage
inline constexpr int CLEAR_STAGES = 702;   // so many more stages
inline constexpr int UNKNOWN_708 = 708, UNKNOWN_709 = 709, UNKNOWN_710 = 710;
inline constexpr int UNCONDITIONAL_REWARD = 712;

constexpr bool IsValid(int condition) {
    return condition == INAPPITEM_ONE_PLUS_ONE || condition == INAPP_CASH_BONUS || condition == CLEAR_N_STAGE ||
           condition == CLEAR_STAGES || condition == UNCONDITIONAL_REWARD;
}

}  // namespace EEventCondition

namespace ServerStatics {

// A campaign: a reward for a purchase or for clearing stages, between two dates in the player's time zone.
struct Events {
    static constexpr const char* EMPTY_CONTENT = "NONE";
    using List = std::vector<std::shared_ptr<Events>>;

    struct ItemReward {
        ERewardType rewardType{};
        int rewardSubType = 0, rewardQuantity = 0;

        void Update(std::string_view text);  // "3:20001:1"; any other number of parts changes nothing
    };

    int id = 0;
    std::string campaign;  // its name, in the player's progress, in messages and in EventGifts
    int enabled = 0;
    std::string market;         // "all" is none of them
    int condition_type = 0;     // an EEventCondition, or a number by which a pack, a story or a skin asks for it
    std::string condition_val;  // the product, or the number of stages
    int msg_type = 0;           // 0: a drawn prize is given at once; else it comes by message
    std::string reward_type_name;
    std::string title, msg_name;  // "NONE" for none
    int limit_per_day = 0;
    std::string item_ids;  // "NONE" for none, or "event_gifts" for a drawn prize
    int max_count = 0;
    std::string start;
    std::string ui_out;  // not shown any longer
    std::string end, min_version, max_version;

    static std::shared_ptr<Events> GetById(int eventId);
    static std::shared_ptr<Events> GetByCampaign(std::string_view name);
    static List GetEnabledEvents();  // those that run now
    static List GetEnabledEventList(int condition, bool eventEndTimeByUiOut);

    bool CheckEnabled() const;  // for this client, whatever the time
    bool isAllowed() const { return CheckEnabled(); }
    bool isEnabled() const { return enabled != 0; }
    bool isExpired_uiOut() const;  // also before its start
    bool isExpired_end() const;
    TimeSpan GetLeftTime() const;  // until ui_out; below 0 when it is expired
    const char* Nonsense() const;

    bool hasTitle() const { return title != EMPTY_CONTENT; }
    std::string GetTitle() const;  // "" for none
    std::string GetMessage() const;
    bool hasRewards() const;
    bool isEventGiftReward() const { return item_ids == "event_gifts"; }
    std::vector<ItemReward> GetItemRewards() const;  // none for a drawn prize
    std::shared_ptr<ServerDatas::EventProgress> GetProgress() const;
    int GetConditionValueAsInt() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerStatics
