#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/IController.h"
#include "core/listeners/Handlers.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/EventGifts.h"
#include "data/statics/events/Events.h"
#include "engine/objects/Routine.h"
#include "storage/FileMap.h"

// The names of the campaigns that every edition has.
namespace EEventCampaign {
inline constexpr const char* LAUNCH = "launch";
inline constexpr const char* STAGE_CLEAR_1ST = "stage_clear_1st";
inline constexpr const char* STAGE_CLEAR_2ND = "stage_clear_2nd";
inline constexpr const char* STAGE_CLEAR_3RD = "stage_clear_3rd";
}  // namespace EEventCampaign

// Looks after the campaigns (the table "events") and the prizes that are drawn in them ("event_gifts"). They have
// nothing to do with the live events of EventHelper.
//
// The title asks the server which campaigns are open to the player. On each arrival the world map lets Co_ClaimRewards
// fetch what is due, announces GetRewardsByConditionType, and clears it. The server closes a campaign that has paid.
class EventController : public BaseController {
public:
    static constexpr int ALL_CONDITIONS = -1;

    using Campaign = std::shared_ptr<ServerStatics::Events>;
    using Campaigns = ServerStatics::Events::List;

    // One thing that a campaign has given.
    struct EventReward {
        enum Type { UNKNOWN = -1, CASH = 1, COINS, ITEM, ANIMAL_FRIEND, HEART, OFFLINE_GOODS = 1001 };
        static constexpr const char *EVENT_GIFTS = "event_gifts", *NONE = "NONE";

        EventReward(Campaign campaign, std::string_view itemText);  // "1:0:50", or one of the two above

        bool isLottery() const;
        std::string Goods() const;  // "" for drawn prizes, which come by post or are known only when they are drawn
        ServerModel::Messages GetRewardMessages() const;

        Campaign targetEvent;
        int rewardType = 0, rewardSubType = 0, rewardQuantity = 0;
        bool isEventGiftReward = false;
        ItemIdsData itemData;
        std::function<void()> receipt = {};  // for whoever announces it (server/UnseenRewards.h)
    };

    Handlers<const std::string&, int> ExpiredEventHandler;  // with the campaign's name and id
    Handlers<> ChangedHandler;

    void InitializeController() override;
    void FinalizeController() override;
    void OnEnterLobby() override;
    void OnLeaveLobby() override {}

    // The campaigns that run and are open to the player, as UpdateManualy last found them. A condition type that the
    // game doesn't know has none.
    void RequestEssentialServerModel(Json& batch) const;
    void UpdateManualy();
    void ForgetOpenCampaigns();  // without a network; the next claim asks which they are
    Campaigns GetEventsByConditionType(int type) const;
    std::vector<std::string> GetCampaignsByConditionType(int type) const;  // their names; takes ALL_CONDITIONS
    bool IsAvailable(int type) const { return !GetEventsByConditionType(type).empty(); }
    bool IsActivated(std::string_view name) const { return GetEventByCampaign(name) != nullptr; }
    Campaign GetEventByCampaign(std::string_view name) const;
    Campaign GetEventById(int id) const;

    // Claiming. The three evaluations add the calls for what is due, and note its rewards.
    static Routine Co_ClaimRewards(std::shared_ptr<EventController> controller);  // nothing while offline
    void UpdateTargetStageClearEvent(Json& batch);
    void UpdateStageClearEvent(Json& batch);
    void UpdateUnconditionalRewardEvent(Json& batch);
    void BoughtOnePlusOneItem(const std::string& marketItemId);
    void OnResponsed(bool success);

    // The rewards that were claimed and are still to be announced.
    int AddReward(int type, const Campaign& campaign, const std::optional<std::string>& itemText = {});  // their count
    std::vector<EventReward> GetRewardsByConditionType(int type) const;  // takes ALL_CONDITIONS
    void ClearRewards() { _latestRewards.Clear(); }
    void ClearRewards(const std::vector<int>& types);

    // Prizes.
    ServerStatics::EventGifts::List GetEventGiftByCampaign(std::string_view name) const;
    std::shared_ptr<ServerStatics::EventGifts> GetEventGiftByCode(std::string_view code) const;
    int GetLotteryCount() const;
    // Says where a prize is to be sent, and accepts its message, if one is named. False, and nothing is sent, when
    // neither the player's prizes nor that message know the prize.
    void UpdateShippingInfo(std::function<void(bool)> onComplete, const std::string& giftCode,
                            const std::string& shippingJson, const std::string& messageId);

    // A file for each player, in which campaigns may keep values of their own.
    static std::string GetDataFileName();  // also its pass phrase
    static std::string GetDataFilePath(const std::string& name);
    void LoadFromFile();
    void SaveToFile() const;

private:
    void ProcessReward(Json& batch, const Campaign& campaign);

    Campaigns _enabledEvents;
    ServerStatics::EventGifts::List _enabledEventGifts;
    std::string GoodsOfLatestRewards() const;

    OrderedMap<int, std::vector<EventReward>> _latestRewards;  // by condition type
    FileMap _storage;
    bool _areCampaignsForgotten = false;
};
