#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/model/QorServerModel.h"
#include "data/model/ServerModelListeners.h"
#include "engine/SingleValue.h"
#include "engine/values/DateTime.h"

class HeartSimulator;
class InfinityHeartChecker;
class InfinityItemChecker;
class TamsinSupportChecker;
class TimeSimulator;

namespace ServerDatas {
enum class EMessageType : int;
struct RewardInfo;
}  // namespace ServerDatas

namespace ServerStatics {
enum class EWorldBannerId : int;
struct Mission;
struct WorldStructure;
}  // namespace ServerStatics

// What the game remembers besides, until it loads the player's state from the cache. The events write their own part.
struct ServerModelSession {
    OrderedMap<std::string, OrderedMap<std::string, std::shared_ptr<ServerDatas::RewardInfo>>> reward_info_set_set;
    std::shared_ptr<ServerDatas::RewardInfo> last_reward;

    int tacoRaceRank = 0, punchRank = 0, heroRank = 0, diradAdizuzRank = 0, diradAdizuzTeamRank = 0;
    int highLevelSeason = 0, royaleSeason = 0, royaleBadgeSeason = 0;  // 0 for none

    bool isBeginnerTutorialFlow = false;
    bool isChangeWorldFlow = false;
    ServerStatics::EWorldBannerId reservationBanner{};  // a banner to be shown; 0 for none

    // The whole tables; those of Statics are cut down to the present world.
    OrderedMap<std::string, std::shared_ptr<ServerStatics::Mission>> total_mission;
    OrderedMap<std::string, std::shared_ptr<ServerStatics::WorldStructure>> total_structure;

    bool needUpdateCachetime = false;
};

// The player's state as the game server last told it. Every reply goes through ParseServerResponse; whoever shows a
// part of the state listens for its key.
//
//   ServerModel& model = ServerModel::Instance();
//   if (model.user_attr) Show(model.user_attr->cash);
//   model.AddEventListener(*this, ServerModel::EEventListenerKey::user_attr);
class ServerModel : public QorServerModel, public ServerModelListeners, public ServerModelSession {
public:
    static constexpr int NOERROR = -1;

    static ServerModel& Instance();
    ServerModel();
    ~ServerModel();

    void Init(bool clear);  // starts the clocks anew and forgets all listeners
    void Clear();           // forgets the player and stops the clocks

    // Applies a reply and tells the listeners. False when it brings nothing of the player's state.
    bool ParseServerResponse(std::string_view text);
    void Dispatch(EEventListenerKey key);
    void Dispatch(std::string_view key);

    std::string user_id() const;
    int currentStage() const;
    int currentEpisode() const;     // of the present world
    bool AreHeartsEndless() const;  // for a time
    bool HasHeart() const;          // for a stage: one, or endless ones
    int latestErrorCode() const;    // NOERROR when the last reply had none
    std::string latestErrorMessage() const;

    std::shared_ptr<ServerDatas::Maintenance> GetMaintenance() const;  // that counts, or null
    std::shared_ptr<ServerDatas::UserEventGift> GetUserEventGift(std::string_view giftCode) const;
    bool IsAllowedProfileOpen(std::string_view userId) const;
    bool IsAllowedProfileOpen() const { return IsAllowedProfileOpen(user_id()); }  // the player's own
    using Messages = std::vector<std::shared_ptr<ServerDatas::Message>>;
    Messages GetMessagesByType(ServerDatas::EMessageType type) const;
    Messages GetMessagesByCampaign(std::string_view campaign) const;
    bool CheckedHighLevelRank() const { return highLevelSeason > 0 && !friend_ranking_list.empty(); }
    bool CheckedRoyaleRank() const { return royaleSeason > 0 && !royale_friend_ranking_list.empty(); }

    void UpdateFriendSet();  // after friend_set was changed: friend_set_by_user_id follows it
    void ClearItemSet() { item_set.Clear(); }

    // The server's time now, in UTC and in the player's zone.
    DateTime serverTime() const;
    DateTime localServerTime() const;
    DateTime GetServerTime(bool isLocalTime) const { return isLocalTime ? localServerTime() : serverTime(); }
    bool UpdateStm();  // moves a cached server time up to the device's clock, unless it is ahead
    void RefreshInfinityItemData();

    std::shared_ptr<TimeSimulator> timeSimulator;
    std::shared_ptr<HeartSimulator> heartSimulator;
    void SetTimeSimulator(std::shared_ptr<TimeSimulator> clock);
    void SetHeartSimulator(std::shared_ptr<HeartSimulator> clock);

    std::shared_ptr<InfinityHeartChecker> infinityHeartChecker;
    std::shared_ptr<::TamsinSupportChecker> TamsinSupportChecker;
    std::shared_ptr<::InfinityItemChecker> InfinityItemChecker;

    // The cache file, from which the next start goes on. It is encrypted under the player's number at the game server,
    // and counts only once a start has come to its end: SetUpdateComplete.
    static std::string FilePath();
    bool SaveAsFile();           // writes on another thread
    static bool FinishSaving();  // waits for it; false when it failed, and the old file is still there
    bool LoadFromFile();
    static void DeleteCacheFile();
    void SetUpdateComplete();  // from now on each reply is saved

    // The friends have a cache file of their own, which holds for some minutes.
    static std::string GetFriendSetPath(std::string_view userId);
    void CacheFriendSet();
    bool LoadFriendSetFromFile();
    void AllowUpdateTime() { needUpdateCachetime = true; }  // the next one counts from now
    void SetDirtyFriendSet(bool isDirty) { _dirtyFriendSet = isDirty; }

    static inline SingleValue<bool> isFirstFlow{true};  // the world map wasn't shown yet
};
