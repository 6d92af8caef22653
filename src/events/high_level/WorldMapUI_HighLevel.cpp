#include <algorithm>

#include "account/SNS.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "engine/SingleValue.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/shared/LatePoints.h"
#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/entry/ArrivalPopups.h"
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

    // Nobody has asked for the visit after a stage, so it keeps no touches away. Whoever taps the button meanwhile
    // waits for that one, in the place of another.
    struct Wait {
        bool isAsked = !Unasked::IsNow();
        SimpleLoading::Hold touches = {};
    };
    static inline SingleValue<std::weak_ptr<Wait>> answersToCome{};

    Ref<WorldMapUI> bars;
    WorldMapUI::Callback onEnded;
    bool autoGetReward = false;
    bool isLedOn = false;  // from a season that has nothing more for the player
    std::shared_ptr<Wait> wait = std::make_shared<Wait>();

    static int NumberOf(const std::string& text) { return Text::ParseInt(text).value_or(0); }
    static void Remember(const PlayerFlag<int>& flag, int value) {
        if (flag.Get() != value) flag.Set(value);
    }

    void End() const {
        if (onEnded) onEnded();
    }
    ServerCallback Await(ServerCallback onAnswered) const;
    void EndWith(Parameters parameters, std::function<void()> remember) const;
    static Routine Co_OpenOnFreeMap(RankingVisit visit, Parameters parameters, std::function<void()> remember);
    void Open(Parameters parameters, const std::function<void()>& remember) const;

    void Begin() const;
    void OnHighLevelProcess() const;
    void ShowUnranked(bool isNew) const;
    void ShowRank(const ServerDatas::Ranking& ranking, bool isNew) const;
};

ServerCallback RankingVisit::Await(ServerCallback onAnswered) const {
    answersToCome = wait;
    if (wait->isAsked) wait->touches = SimpleLoading::Show();
    return [*this, onAnswered](bool isSuccess) {
        answersToCome = {};
        wait->touches.Release();
        onAnswered(isSuccess);
    };
}

void RankingVisit::EndWith(Parameters parameters, std::function<void()> remember) const {
    if (wait->isAsked) Open(parameters, remember);
    else if (bars) bars->StartRoutine(Co_OpenOnFreeMap(*this, parameters, remember));
}

static bool IsOpen() { return bool(PopupManager::Instance().GetPopup<PopupHighLevel>()); }

Routine RankingVisit::Co_OpenOnFreeMap(RankingVisit visit, Parameters parameters, std::function<void()> remember) {
    co_await Until([] { return IsOpen() || !ArrivalPopups::IsMapBusy(); });
    visit.Open(parameters, remember);
}

void RankingVisit::Open(Parameters parameters, const std::function<void()>& remember) const {
    if (IsOpen()) return End();
    remember();
    PopupManager::Instance().Show<PopupHighLevel>(parameters, [*this](const Parameters&) { End(); });
}

void RankingVisit::Begin() const {
    EventHelper::HighLevel& event = EventHelper::HighLevel::It();
    event.PreCheck(false);  // the last season may have ended since the arrival, or been settled
    LatePoints::Send();     // asking for the next season drops a closed one's level
    event.EnterSeason(false);
    event.ForgetOtherSeason();
    if (event.WorldMapKickCondition_Intro()) event.ShowVideo([*this] { OnHighLevelProcess(); });
    else OnHighLevelProcess();
}

void RankingVisit::OnHighLevelProcess() const {
    const Unasked::Answer whose(!wait->isAsked);  // also after the film
    if (!onEnded && !isLedOn) SoundManager::Instance().PlaySFX("UI_Icyicon");
    ServerModel& player = ServerModel::Instance();
    player.season_rank_set.Clear();

    Server& server = Server::Instance();
    Json calls = Json::Array();
    server.ranking_check_backup(calls, player.highLevelSeason);
    calls.Add(server.userflag({}, true));
    calls.Add(server.ranking({}, player.highLevelSeason, true));
    const auto onAnswered = Await([*this](bool isSuccess) {
        if (isSuccess && EventHelper::HighLevel::It().MovesOn())
            return RankingVisit{bars, onEnded, autoGetReward, true, wait}.Begin();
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
    EndWith(parameters, [isNew] {
        if (isNew)
            for (const auto& flag : {CLEARED_STAGES, POINT, RANK}) Remember(flag, 0);
    });
}

void RankingVisit::ShowRank(const ServerDatas::Ranking& ranking, bool isNew) const {
    using enum PopupHighLevel::E_PARAM;
    const int season = ServerModel::Instance().highLevelSeason, before = RANK.Get(), rank = NumberOf(ranking.rank);
    const Parameters parameters = {{prev_rank, before},
                                   {cur_rank, rank},
                                   {prev_point, POINT.Get()},
                                   {prev_clear_stage, isNew ? CLEARED_STAGES.Get() : 0},
                                   {auto_get_reward, autoGetReward}};
    const auto remember = [=, point = NumberOf(ranking.point)] {
        if (isNew) Remember(CLEARED_STAGES, 0);
        Remember(SEASON, season);
        Remember(POINT, point);
        if (rank > 0) Remember(RANK, rank);
    };

    // Whoever has climbed also sees those they have left behind.
    Server& server = Server::Instance();
    Json calls = Json::Array();
    if (rank > 0) {
        const bool hasClimbed = rank < before;
        const int start2 = hasClimbed ? std::max(1, before - NEIGHBOURS) : 0;
        const int end2 = hasClimbed ? before + NEIGHBOURS : 0;
        calls.Add(
            server.ranking_list({}, season, std::max(1, rank - NEIGHBOURS), rank + NEIGHBOURS, start2, end2, true));
    }
    server.batch(Await([*this, parameters, remember](bool) { EndWith(parameters, remember); }), calls);
}

}  // namespace

void WorldMapUI::CheckHighLevelStage(bool bShow, const ServerStatics::PermanentEvent* e) {
    if (SNS::Instance()) _rightBottomUI->CheckHighLevel(bShow, e);
}

void WorldMapUI::OnHighLevel(Callback inCallBack, bool autoGetReward) {
    const RankingVisit visit{this, std::move(inCallBack), autoGetReward};
    if (!SNS::Instance() || SimpleLoading::IsShowing() || PopupManager::Instance().GetPopup<PopupHighLevel>())
        return visit.End();
    const std::weak_ptr<RankingVisit::Wait> onItsWay = RankingVisit::answersToCome;
    if (const auto wait = onItsWay.lock()) {
        *wait = {.isAsked = true, .touches = SimpleLoading::Show()};
        return visit.End();
    }
    if (!NetworkHelper::IsOnline())
        return OfflineNotice::Tell(
            WhileThere(*this, [this, visit] { OnHighLevel(visit.onEnded, visit.autoGetReward); }),
            ProjectExtensions::Locale("RANKING_OFFLINE"), [visit] { visit.End(); });
    visit.Begin();
}
