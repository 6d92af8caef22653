#pragma once

#include "data/statics/Setting.h"
#include "events/shared/races/GroupRace.h"

namespace ServerDatas {
struct Message;
struct RoyaleRaceInfo;
struct RoyaleSectionInfo;
}  // namespace ServerDatas
namespace ServerStatics {
struct RoyaleReward;
}

namespace EventHelper {

// The lantern show, in which four teams outshine each other. Every block that a player removes shines: first for a goal
// of their own, and once that is reached, for their team. A stage that is lost shines too, but less.
class DiradAdizuz : public EventBaseSingleton<DiradAdizuz, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LAZER_ROYALE;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "lazer_royale",
                                      .rewardHours = Setting{"royale_reward_time", 48},
                                      .defaultPush = OverRankPush::None,
                                      .topPush = OverRankPush::Royale_Top,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_LAZER_ROYALE,
                                      .stageMusic = "BGM_Ingame_DiradAdizuz",
                                      .atOpening = 6,
                                      .inStage = 8};
    static constexpr int TEAMS = 4;

    // A stage
    static int PersonalMissionGoal();
    static int StagePoints(bool isCleared);  // of the blocks that were removed in it

    // The standing: the player within their team, and their team among the four. Rank is that of the team.
    std::shared_ptr<ServerDatas::RoyaleRaceInfo> Entry() const;  // null until they are in a team
    GroupRanking GetSortedUsers() const override;
    using Teams = std::vector<std::shared_ptr<ServerDatas::RoyaleSectionInfo>>;
    Teams GetTeams() const;  // the best first
    int Points() const override;
    int ClaimedRank() const override;  // within the team
    int RaceOfEntry() const override;
    int FindRank() const override;

    // The rewards: for the team's place ("group"), its leader ("leader") and the player's own goal ("private").
    static std::shared_ptr<ServerStatics::RoyaleReward> RewardFor(std::string_view type, int teamRank = 0);  // or null
    std::string PrizeOf(int teamRank) const override;
    const char* RewardReason() const override { return "royale/reward"; }
    std::string PrizeDue(int teamRank) const override;
    bool HasPrize() const override;
    ServerDatas::Batch ClaimOfReward(int raceId, int rank) const override;

    bool ActsInStage() const override { return IsActive(); }
    int StageBackground() const override;
    bool HasStartMusic() const override { return IsActive(); }

    // The map
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    Routine Co_ClickBanner(int raceId) override;  // to the popup of the team, or to that of the player's own goal
    RoutineHandle enteringTeam;                   // from reaching that goal to the team; the map waits for it
    bool WorldMapKickCondition_EndReward() const override;
    bool WorldMapKickCondition_Intro() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override;

    // Whoever leads their team wears its badge until the next show ends. The race id of that show; 0 for none.
    static int GetBadgeSeasonId();

    // Hearts from the team, of which a player may accept some each day. The oldest stay in the inbox, the others are
    // taken out of it, and their ids are added to those to be deleted.
    using Inbox = OrderedMap<std::string, std::shared_ptr<ServerDatas::Message>>;
    static void CheckMessagePolicy(Inbox& message_set, std::vector<std::string>& deleteMsgList);
    static int GetTodayRecievedMessage();
    static void CountMessage();

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int HurdleLevel() const override;
    bool Owes(const ServerStatics::PermanentEvent& show) const override;
    int& FoundRank() const override { return ServerModel::Instance().diradAdizuzTeamRank; }
    int PrevRank(int race) const override;
    void ShowPopup() const override;
    void AddPendingPoints(Json& calls, int version) override;

private:
    ClearReward Count(Json& calls, int show, bool isCleared);
    void AddPoints(Json& calls, int version, int points);

    int _countedPoints = 0;  // of this stage
};

}  // namespace EventHelper
