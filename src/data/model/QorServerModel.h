/*
 * Holds the player's state as plain fields, one for each reply key, and gives three ways to work
 * on them: reset, take one member of a reply, or show everything to a visitor. Apply only changes
 * the field itself; ServerModel, which builds on this class, sets the time and the error, tells
 * listeners and asks for the cache to be saved. Records are held by shared pointers, so whoever
 * took one before a reply goes on seeing the old values. Take it from the model again after each
 * reply to see the new ones.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

// Named only, so that including this header doesn't bring in the JSON and file code.
class Fields;
class FileMap;
class Json;

namespace ServerDatas {

// A shared pointer can hold a type that is only declared. Whoever reads a member of a record
// includes that record's own header, as ServerModel.cpp does with records/Episode.h.
struct AdUserInfo;
struct AgreePerDevice;
struct AgreePerUser;
struct Album;
struct Attend;
struct BurritoTeamInfo;
struct BurritoUserInfo;
struct CashTree;
struct CashshopInfo;
struct CashshopTargetedOffer;
struct Character;
struct Coffee;
struct CoffeeInfo;
struct CouponResult;
struct Episode;
struct EpisodeHvn;
struct EvMissionStat;
struct EventCampaign;
struct EventCampaignStat;
struct EventGiftCoupon;
struct EventGiftStat;
struct EventProgress;
struct EventWorldInfo;
struct EventWorldReward;
struct ExistAttr;
struct ExistItem;
struct ExistStage;
struct ExistUser;
struct Friend;
struct FriendRanking;
struct FriendScore;
struct FriendStage;
struct GameRsc;
struct GameStatus;
struct Gamefriend;
struct GroupCoffeeInfo;
struct GroupHeroInfo;
struct GroupPunchInfo;
struct GroupRaceInfo;
struct HalloweenInfo;
struct HeroInfo;
struct HigherPriceOfRecently;
struct InviteReward;
struct InviteRewardId;
struct Item;
struct Jukebox;
struct LuckyboxReward;
struct Maintenance;
struct Message;
struct MessageStat;
struct MissionStat;
struct Monitor;
struct MyTeamInfo;
struct MyTeamUserInfo;
struct MycardResult;
struct OfferReward;
struct OfflineHistory;
struct PackageStatus;
struct ParloCharacterInfo;
struct ParloFriend;
struct ParloFriendResult;
struct ParloMemberInfo;
struct ParloResult;
struct ParloUserAttr;
struct PaymentLogWeek;
struct PaymentStatsDaily;
struct PaymentStatsMonthly;
struct PaymentStatsTotal;
struct PlatformType;
struct PlayerRemoveResp;
struct PunchInfo;
struct QuestInfo;
struct QuillonInfo;
struct Ranking;
struct ReportResult;
struct Reward;
struct RouletteInterval;
struct RouletteReward;
struct RoyaleFriendRanking;
struct RoyalePrivateInfo;
struct RoyaleRaceInfo;
struct RoyaleSectionInfo;
struct SeasonRank;
struct ServerPlatformInfo;
struct SlotInfo;
struct Stage;
struct StageClearAllReward;
struct StageInfo;
struct StructureSkins;
struct StructureStat;
struct TaroCard;
struct TaroInfo;
struct TeamChatInfo;
struct TeamHelpInfo;
struct TeamInfo;
struct TeamNotice;
struct TeamRankInfo;
struct TeamUserInfo;
struct Todo;
struct TreasureRewardStatus;
struct TubeInfo;
struct TubeTierInfo;
struct TubeUserInfo;
struct TutorialRewardStatus;
struct UserAttr;
struct UserData;
struct UserEvent;
struct UserEventGift;
struct UserEventRaffleResult;
struct UserFlag;
struct UserInfo;
struct UserPlatform;
struct UserProfile;
struct UserRaceInfo;
struct VxpPlatform;
struct WendelReward;
struct Error;

}  // namespace ServerDatas

// What the game server has told of the player, under the names that its replies use; changes that the game makes
// before the server hears of them are in here too. This is what the cache file keeps.
//
// Each record says in its own source file which of the fields it fills (ReplyKey.h). Others hold their records too: a
// reply never changes one, it brings a new one in its place. Any record can be none: a reply may say so.
class QorServerModel {
    // Check for null before use. After Clear there is an empty record here, but a reply may still
    // leave none, which is why currentStage() falls back to 0.
    template <class T> using Record = std::shared_ptr<T>;
    // The key is the name that the entry has in the reply's object. An entry that is no object is
    // skipped, and what was under that key stays.
    template <class T> using Set = OrderedMap<std::string, std::shared_ptr<T>>;
    // Entries that are no objects are left out, so a list can be shorter than the array that was
    // sent, and positions needn't match.
    template <class T> using List = std::vector<std::shared_ptr<T>>;
    using Answer = std::optional<std::string>;

public:
    // Runs Clear, so records start out empty rather than null. This reaches only the keys
    // registered by then, so don't build a model during static initialization.
    QorServerModel();
    ~QorServerModel();
    // Declaring the moves rules out copies. A copy would share its records with the first model,
    // and a change to a record in one would show in the other.
    QorServerModel(QorServerModel&& other) noexcept;
    QorServerModel& operator=(QorServerModel&& other) noexcept;

    void Clear();  // empty records, sets and lists; no texts, and false

    // Takes one member of a reply. Entries of a set are added or replaced, never removed; a list is replaced as a
    // whole. False when there is no such field.
    bool Apply(std::string_view key, const Json& value);

    // Shows the visitor each field under its name: the time, error and AutoSave first, then the
    // reply keys in order of name, then the game's own. The visitor gets the fields themselves and
    // may write to them.
    void Describe(Fields& field);

    // A double holds whole milliseconds exactly up to 2^53, while a 32-bit int would overflow. A
    // reply without a time leaves it as it was, and ServerModel::UpdateStm may move it forward to
    // the device's clock.
    double _stm = 0;                            // the server's time of its latest reply, ms since 1970; or 0
    // Null when the last reply brought no error. ParseServerResponse resets it before it reads the
    // members.
    std::shared_ptr<ServerDatas::Error> error;  // of the last reply or failed request
    bool AutoSave = false;                      // the cache file is written after each reply

    // From here on a name that ends in _set is a Set and one that ends in _list is a List. Fields
    // that share a record type are still separate: a reply with item_list doesn't touch item_set.
    Set<ServerDatas::AdUserInfo> ad_user_info_set;
    Record<ServerDatas::AgreePerDevice> agree_per_device;
    Record<ServerDatas::AgreePerUser> agree_per_user;
    Set<ServerDatas::Album> album_set;
    Record<ServerDatas::Attend> attend;
    Set<ServerDatas::Attend> attend_set;
    Record<ServerDatas::BurritoTeamInfo> burrito_team_info;
    Record<ServerDatas::BurritoUserInfo> burrito_user_info;
    List<ServerDatas::BurritoUserInfo> burrito_user_info_list;
    Record<ServerDatas::CashTree> cash_tree;
    Record<ServerDatas::CashshopInfo> cashshop_info;
    Set<ServerDatas::CashshopTargetedOffer> cashshop_targeted_offer_set;
    // Keyed by the character's id as text, which is how the script query for a position finds its
    // cell.
    Set<ServerDatas::Character> character_set;
    List<ServerDatas::WendelReward> wendel_reward_list;
    Record<ServerDatas::Coffee> coffee;
    Record<ServerDatas::CoffeeInfo> coffee_info;
    List<ServerDatas::Coffee> coffee_list;
    Record<ServerDatas::CouponResult> coupon_result;
    Set<ServerDatas::Episode> episode_set;
    // Keyed by the number of a world as text. ServerModel::currentEpisode() reads the area from
    // the entry of the present world, and takes 1 when there is none.
    Set<ServerDatas::EpisodeHvn> episode_hvn_set;
    // Asked instead of the town's missions while the player is in an event world.
    Set<ServerDatas::EvMissionStat> ev_mission_stat_set;
    Record<ServerDatas::EventCampaign> event_campaign;
    List<ServerDatas::EventCampaign> event_campaign_list;
    Record<ServerDatas::EventCampaignStat> event_campaign_stat;
    Set<ServerDatas::EventCampaignStat> event_campaign_stat_set;
    List<ServerDatas::EventGiftCoupon> event_gift_coupon_list;
    Set<ServerDatas::EventGiftStat> event_gift_stat_set;
    Record<ServerDatas::EventProgress> event_progress;
    Set<ServerDatas::EventProgress> event_progress_set;
    Record<ServerDatas::EventWorldInfo> event_world_info;
    Set<ServerDatas::EventWorldReward> event_world_reward_set;
    Record<ServerDatas::ExistAttr> exist_attr;
    Set<ServerDatas::ExistItem> exist_item_set;
    Record<ServerDatas::ExistStage> exist_stage;
    Record<ServerDatas::ExistUser> exist_user;
    List<ServerDatas::FriendRanking> friend_ranking_list;
    // Two levels: the outer key leads to a set, and the inner key to the score. The reader goes
    // down both, and skips whatever is no object on either.
    OrderedMap<std::string, Set<ServerDatas::FriendScore>> friend_score_set_set;
    // Keyed by platform id. After a change, dispatch friend_set, since that copies the key into
    // each record and rebuilds friend_set_by_user_id.
    Set<ServerDatas::Friend> friend_set;
    Set<ServerDatas::FriendStage> friend_stage_set;
    Set<ServerDatas::GameRsc> game_rsc_set;
    Record<ServerDatas::GameStatus> game_status;
    Set<ServerDatas::Gamefriend> gamefriend_set;
    Set<ServerDatas::GroupCoffeeInfo> group_coffee_info_set;
    Set<ServerDatas::GroupHeroInfo> group_hero_info_set;
    Set<ServerDatas::GroupPunchInfo> group_punch_info_set;
    Set<ServerDatas::GroupRaceInfo> group_race_info_set;
    List<ServerDatas::VxpPlatform> vxp_platform_list;
    Record<ServerDatas::HalloweenInfo> halloween_info;
    Record<ServerDatas::HeroInfo> hero_info;
    Record<ServerDatas::HigherPriceOfRecently> higher_price_of_recently;
    Record<ServerDatas::InviteReward> invite_reward;
    List<ServerDatas::InviteRewardId> invite_reward_id_list;
    List<ServerDatas::Item> item_list;
    // Dispatching this key also publishes MessageGoods, as it does for user_attr. Code that
    // changes items directly has to dispatch it, or the displays stay as they were.
    Set<ServerDatas::Item> item_set;
    Record<ServerDatas::Jukebox> jukebox;
    Record<ServerDatas::LuckyboxReward> luckybox_reward;
    // Several can be listed at once. GetMaintenance() takes the first that is enabled, so the
    // order matters.
    List<ServerDatas::Maintenance> maintenance_list;
    Record<ServerDatas::Message> message;
    Set<ServerDatas::Message> message_set;
    Record<ServerDatas::MessageStat> message_stat;
    Set<ServerDatas::MissionStat> mission_stat_set;
    List<ServerDatas::Monitor> monitor_list;
    Record<ServerDatas::MyTeamInfo> my_team_info;
    Record<ServerDatas::MyTeamUserInfo> my_team_user_info;
    List<ServerDatas::MyTeamUserInfo> my_team_user_info_list;
    Record<ServerDatas::MycardResult> mycard_result;
    Set<ServerDatas::OfferReward> offer_reward_set;
    Record<ServerDatas::OfflineHistory> offline_history;
    List<ServerDatas::PackageStatus> package_status_list;
    List<ServerDatas::PaymentLogWeek> payment_log_week_list;
    Record<ServerDatas::PaymentStatsDaily> payment_stats_daily;
    Record<ServerDatas::PaymentStatsMonthly> payment_stats_monthly;
    Set<ServerDatas::PaymentStatsTotal> payment_stats_total_set;
    Record<ServerDatas::PlatformType> platform_type;
    Record<ServerDatas::PlayerRemoveResp> player_remove_resp;
    Record<ServerDatas::PunchInfo> punch_info;
    Record<ServerDatas::QuestInfo> quest_info;
    Record<ServerDatas::QuillonInfo> quillon_info;
    Record<ServerDatas::Ranking> ranking;
    List<ServerDatas::Ranking> ranking_list;
    Record<ServerDatas::ReportResult> report_result;
    List<ServerDatas::Reward> reward_list;
    Record<ServerDatas::RouletteInterval> roulette_interval;
    Record<ServerDatas::RouletteReward> roulette_reward;
    List<ServerDatas::RoyaleFriendRanking> royale_friend_ranking_list;
    Record<ServerDatas::RoyalePrivateInfo> royale_private_info;
    Record<ServerDatas::RoyaleRaceInfo> royale_race_info;
    Set<ServerDatas::RoyaleRaceInfo> royale_race_info_set;
    Set<ServerDatas::RoyaleSectionInfo> royale_section_info_set;
    Set<ServerDatas::SeasonRank> season_rank_set;
    Record<ServerDatas::ServerPlatformInfo> server_platform_info;
    Set<ServerDatas::ServerPlatformInfo> server_platform_info_set;
    Set<ServerDatas::SlotInfo> slot_info_set;
    List<ServerDatas::StageClearAllReward> stage_clear_all_reward_list;
    // Source of currentStage(), and so of the script queries StageId and TotalStageId.
    Record<ServerDatas::StageInfo> stage_info;
    Set<ServerDatas::Stage> stage_set;
    List<ServerDatas::ParloCharacterInfo> parlo_character_info_list;
    List<ServerDatas::ParloFriend> parlo_friend_list;
    Record<ServerDatas::ParloFriendResult> parlo_friend_result;
    Record<ServerDatas::ParloMemberInfo> parlo_member_info;
    Set<ServerDatas::ParloMemberInfo> parlo_member_info_set;
    Record<ServerDatas::ParloResult> parlo_result;
    Record<ServerDatas::ParloUserAttr> parlo_user_attr;
    // Keyed by group. Each entry knows which skin its group is using, and that can be none.
    Set<ServerDatas::StructureSkins> structure_skins_set;
    Set<ServerDatas::StructureStat> structure_stat_set;
    Set<ServerDatas::TaroCard> taro_card_set;
    Record<ServerDatas::TaroInfo> taro_info;
    Set<ServerDatas::TeamChatInfo> team_chat_info_set;
    Set<ServerDatas::TeamHelpInfo> team_help_info_set;
    Record<ServerDatas::TeamInfo> team_info;
    List<ServerDatas::TeamInfo> team_info_list;
    Record<ServerDatas::TeamNotice> team_notice;
    Record<ServerDatas::TeamRankInfo> team_rank_info;
    List<ServerDatas::TeamRankInfo> team_rank_info_list;
    List<ServerDatas::TeamUserInfo> team_user_info_list;
    Record<ServerDatas::Todo> todo;
    Set<ServerDatas::TreasureRewardStatus> treasure_reward_status_set;
    Record<ServerDatas::TubeInfo> tube_info;
    Set<ServerDatas::TubeInfo> tube_info_set;
    Record<ServerDatas::TubeTierInfo> tube_tier_info;
    Record<ServerDatas::TubeUserInfo> tube_user_info;
    Set<ServerDatas::TutorialRewardStatus> tutorial_reward_status_set;
    // ParseServerResponse drops a user_attr that is no object before it gets here, so such a reply
    // leaves the record that was there.
    Record<ServerDatas::UserAttr> user_attr;
    Record<ServerDatas::UserData> user_data;
    Record<ServerDatas::UserEvent> user_event;
    List<ServerDatas::UserEventGift> user_event_gift_list;
    Record<ServerDatas::UserEventRaffleResult> user_event_raffle_result;
    Set<ServerDatas::UserEvent> user_event_set;
    Set<ServerDatas::UserFlag> user_flag_set;
    Record<ServerDatas::UserInfo> user_info;
    Record<ServerDatas::UserPlatform> user_platform;
    List<ServerDatas::UserPlatform> user_platform_list;
    Record<ServerDatas::UserProfile> user_profile;
    // Keyed by user id. A user without an entry counts as one whose profile may not be opened.
    Set<ServerDatas::UserProfile> user_profile_set;
    Record<ServerDatas::UserRaceInfo> user_race_info;

    // Answers of single calls, for whoever has made the call.
    Answer album_reward, fail_reason, left, new_count, notice, otp, payment_enc, payment_ticket, wendel_game_id;
    Answer team_last_ask_tm;  // ms since 1970
    // A reply changes only those that it names, so true may be left from an earlier call. To know
    // what the latest reply said, look in LastReply.
    bool attend_checkin = false, can_use = false, device_id_updated = false, registered = false,
         reward_destroyed = false, success = false, team_chat_force_clear = false;

    // The game's own.
    bool quitInitFlow = false;
    // Goes back to 0 with Clear, as the world's records are emptied then too.
    int pulledWorld = 0;                 // whose missions, buildings and residents are in here; WorldFiles.h
    // Described together with the state, so that the number and the changes it stands for are kept
    // side by side.
    std::int64_t offlineSaveNumber = 0;  // the offline log's last save, whose changes are all in here
    // An index, never to be filled by hand: UpdateFriendSet() empties and rebuilds it. Friends
    // without a user id are missing here, so it can be smaller than friend_set.
    Set<ServerDatas::Friend> friend_set_by_user_id;  // the records of friend_set
    std::shared_ptr<FileMap> _cachedFriendSet;
    // Set each time friend_set is dispatched, even if the reply brought the same friends again.
    bool _dirtyFriendSet = false;  // changed since its own cache file was read
};
