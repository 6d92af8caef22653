#include <algorithm>

#include "account/SNS.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/WorldMapBottomRightUI.h"
#include "world/hud/WorldMapUI.h"

namespace {

// One visit of the ranking. User flags remember what the player saw the last time, so that the popup can show how they
// have moved since.
struct RankingVisit {
    static constexpr const auto &RANK = UserFlagExtension::HIGH_LEVEL_MY_RANK,
                                &POINT = UserFlagExtension::HIGH_LEVEL_MY_POINT,
                                &CLEARED_STAGES = UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE,
                                &SEASON = UserFlagExtension::HIGH_LEVEL_MY_SEASON;
    static constexpr int NEIGHBOURS = 9;  // ranks listed above and below the player's

    WorldMapUI::Callback onEnded;
    bool autoGetReward = false;
    bool isLedOn = false;  // from a season that has nothing more for the player

    static int NumberOf(const std::string& text) { return Text::ParseInt(text).value_or(0); }
    static void Remember(const PlayerFlag<int>& flag, int value) {
        if (flag.Get() != value) flag.Set(value);
    }

    void End() const {
        if (onEnded) onEnded();
    }
    template <class Popup> void EndWith(Parameters parameters) const {
        if (PopupManager::Instance().GetPopup<Popup>()) return End();
        PopupManager::Instance().Show<Popup>(parameters, [*this](const Parameters&) { End(); });
    }

    void Begin() const;
    void OnHighLevelProcess() const;
    void ShowUnranked(bool isNew) const;
    void ShowRank(const ServerDatas::Ranking& ranking, bool isNew) const;
};

void RankingVisit::Begin() const {
    EventHelper::HighLevel& event = EventHelper::HighLevel::It();
    event.PreCheck(false);  // the last season may have ended since the arrival, or been settled
    event.EnterSeason(false);
    event.ForgetOtherSeason();
    if (event.WorldMapKickCondition_Intro()) event.ShowVideo([*this] { OnHighLevelProcess(); });
    else OnHighLevelProcess();
}

void RankingVisit::OnHighLevelProcess() const {
    if (!onEnded && !isLedOn) SoundManager::Instance().PlaySFX("UI_Icyicon");
    ServerModel& player = ServerModel::Instance();
    player.season_rank_set.Clear();

    Server& server = Server::Instance();
    Json calls = Json::Array();
    server.ranking_check_backup(calls, player.highLevelSeason);
    calls.Add(server.userflag({}, true));
    calls.Add(server.ranking({}, player.highLevelSeason, true));
    const auto onAnswered = SimpleLoading::ShowUntil([*this](bool isSuccess) {
        if (isSuccess && EventHelper::HighLevel::It().MovesOn())
            return RankingVisit{onEnded, autoGetReward, true}.Begin();
        const auto ranking = ServerModel::Instance().ranking;
        if (ranking && !ranking->rank.empty()) ShowRank(*ranking, isSuccess);
        else ShowUnranked(isSuccess);
    });
    StagePoints::Send(onAnswered, calls);
}

// What has changed since the last time waits for a visit at which the server answers.
void RankingVisit::ShowUnranked(bool isNew) const {
    using enum PopupHighLevel::E_PARAM;
    const Parameters parameters = {{prev_rank, RANK.Get()}, {cur_rank, 0}};
    if (isNew)
        for (const auto& flag : {CLEARED_STAGES, POINT, RANK}) Remember(flag, 0);
    EndWith<PopupHighLevel>(parameters);
}

void RankingVisit::ShowRank(const ServerDatas::Ranking& ranking, bool isNew) const {
    using enum PopupHighLevel::E_PARAM;
    const int season = ServerModel::Instance().highLevelSeason, before = RANK.Get(), rank = NumberOf(ranking.rank);
    const Parameters parameters = {{prev_rank, before},
                                   {cur_rank, rank},
                                   {prev_point, POINT.Get()},
                                   {prev_clear_stage, isNew ? CLEARED_STAGES.Get() : 0},
                                   {auto_get_reward, autoGetReward}};
    if (isNew) Remember(CLEARED_STAGES, 0);
    Remember(SEASON, season);
    Remember(POINT, NumberOf(ranking.point));

    // Whoever has climbed also sees those they have left behind.
    Server& server = Server::Instance();
    Json calls = Json::Array();
    if (rank > 0) {
        Remember(RANK, rank);
        const bool hasClimbed = rank < before;
        const int start2 = hasClimbed ? std::max(1, before - NEIGHBOURS) : 0;
        const int end2 = hasClimbed ? before + NEIGHBOURS : 0;
        calls.Add(
            server.ranking_list({}, season, std::max(1, rank - NEIGHBOURS), rank + NEIGHBOURS, start2, end2, true));
    }
    const auto onAnswered =
        SimpleLoading::ShowUntil([*this, parameters](bool) { EndWith<PopupHighLevel>(parameters); });
    server.batch(onAnswered, calls);
}

}  // namespace

void WorldMapUI::CheckHighLevelStage(bool bShow, const ServerStatics::PermanentEvent* e) {
    if (SNS::Instance()) _rightBottomUI->CheckHighLevel(bShow, e);
}

void WorldMapUI::OnHighLevel(Callback inCallBack, bool autoGetReward) {
    const RankingVisit visit{std::move(inCallBack), autoGetReward};
    if (!SNS::Instance() || SimpleLoading::IsShowing() || PopupManager::Instance().GetPopup<PopupHighLevel>())
        return visit.End();
    if (!NetworkHelper::IsOnline())
        return OfflineNotice::Tell(
            WhileThere(*this, [this, visit] { OnHighLevel(visit.onEnded, visit.autoGetReward); }),
            ProjectExtensions::Locale("RANKING_OFFLINE"), [visit] { visit.End(); });
    visit.Begin();
}
