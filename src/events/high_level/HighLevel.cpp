#include "events/high_level/HighLevel.h"

#include "app/StreamingVideo.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/CoroutineRunner.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "data/statics/Stage.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/shared/LatePoints.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/hud/WorldMapUI.h"

namespace EventHelper {

std::shared_ptr<ServerDatas::Ranking> HighLevel::MyRanking() {
    const auto ranking = ServerModel::Instance().ranking;
    return ranking && !ranking->stage.empty() ? ranking : nullptr;
}

std::shared_ptr<ServerStatics::PermanentEvent> HighLevel::OpenSeason(bool uiOutOrEndTime) const {
    const auto seasons = Get(uiOutOrEndTime, false);
    if (seasons.empty()) return nullptr;
    const bool hasJoined = UserFlagExtension::HIGH_LEVEL_MY_SEASON.Get(-1) == seasons.front()->subevent_id;
    return ServerStatics::Stage::IsLastStage() || hasJoined ? seasons.front() : nullptr;
}

std::shared_ptr<ServerStatics::PermanentEvent> HighLevel::EnterSeason(bool uiOutOrEndTime) {
    if (const auto seasons = Get(uiOutOrEndTime, false); !seasons.empty())
        ServerModel::Instance().highLevelSeason = seasons.front()->subevent_id;
    return OpenSeason(uiOutOrEndTime);
}

bool HighLevel::IsAnnounced() const { return ServerStatics::Stage::IsLastStage() || OpenSeason(true); }

bool HighLevel::Owes(const ServerStatics::PermanentEvent& season) const {
    const auto ranking = MyRanking();
    return ranking && ExtensionMethod::IntValue(ranking->season) == season.subevent_id
               ? ExtensionMethod::IntValue(ranking->final_reward) == 0
               : !IsSettled(season.subevent_id);
}

static Routine Co_SendLevels(Json unsent) {
    if (unsent.Count() == 0) co_return;
    const WaitForAnswer tried;
    StagePoints::Send(tried.Receiver(), unsent);
    co_await tried.Wait();
}

Routine HighLevel::Co_Pull() {
    // A closed season's level that the server refuses comes back, and is dropped when the next season is asked for.
    Json late = Json::Array();
    LatePoints::AddLevel(late);
    co_await Co_SendLevels(late);
    const auto present = [this] {
        const auto seasons = RunningOrInRewardTime();
        return seasons.empty() ? 0 : seasons.front()->subevent_id;
    };
    const int season = present();
    co_await Co_PullSeason(season);
    // The last season has nothing for the player, and another one runs.
    if (const int next = present(); next != season) co_await Co_PullSeason(next);
}

Routine HighLevel::Co_PullSeason(int season) {
    if (season == 0) co_return;
    ServerModel::Instance().highLevelSeason = season;
    Json unsent = Json::Array();
    Server::Instance().ranking_check_backup(unsent, season);
    co_await Co_SendLevels(unsent);

    const WaitForAnswer answer;
    Server::Instance().ranking(answer.Receiver(), season, false);
    co_await answer.Wait();
    if (answer.IsYes()) NoteAnswer(season);
}

bool HighLevel::ForgetOtherSeason() {
    auto& ranking = ServerModel::Instance().ranking;
    const int season = ranking ? ExtensionMethod::IntValue(ranking->season) : 0;
    if (season == 0 || season == ServerModel::Instance().highLevelSeason) return false;
    NoteAnswer(season);
    ranking = nullptr;
    return true;
}

bool HighLevel::MovesOn() {
    const int season = ServerModel::Instance().highLevelSeason;
    NoteAnswer(season);
    EnterSeason(false);
    if (ServerModel::Instance().highLevelSeason == season) return false;
    RenewButton();
    return true;
}

// The map

void HighLevel::DressMap(::WorldMapUI& bars, UIBanner&) {
    if (RunningOrInRewardTime().empty()) ServerModel::Instance().highLevelSeason = 0;
    const auto season = EnterSeason(false);
    bars.CheckHighLevelStage(bool(season), season.get());
}

void HighLevel::RenewButton() {
    const auto season = EnterSeason(false);
    if (const Ref<::WorldMapUI> bars = WorldMapUI()) bars->CheckHighLevelStage(bool(season), season.get());
}

bool HighLevel::LeadsBeyondLastStage() {
    const auto season = EnterSeason(true);
    const Ref<::WorldMapUI> bars = WorldMapUI();
    if (season && bars) bars->CheckHighLevelStage(true, season.get());
    return bool(season);
}

bool HighLevel::WorldMapKickCondition_EndReward() const {
    const auto seasons = RunningOrInRewardTime();
    const auto ranking = MyRanking();
    if (!NetworkHelper::IsOnline() || !ServerModel::isFirstFlow || seasons.empty() || !ranking) return false;
    const TimeSpan left = seasons.front()->GetLeftTime();
    const bool isRewardTime = left < TimeSpan() && left + TimeSpan::FromHours(RewardTime()) >= TimeSpan();
    return isRewardTime && ExtensionMethod::IntValue(ranking->final_reward) == 0;
}

bool HighLevel::WorldMapKickCondition_Intro() const {
    const auto seasons = Running();
    const int season = ServerModel::Instance().highLevelSeason;
    if (!NetworkHelper::IsOnline() || seasons.empty() || season < 1) return false;
    return seasons.front()->GetLeftTime() > TimeSpan() && ServerStatics::Stage::IsLastStage() &&
           UserFlagExtension::HIGH_LEVEL_SEE_OPENING_VIDEO.Get() != season;
}

bool HighLevel::WorldMapKickCondition_RankUpOrEtc() const {
    return NetworkHelper::IsOnline() && IsActive() && InGameStarter::IsHighLevel() &&
           ServerModel::Instance().HasHeart();
}

Routine HighLevel::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const bool isReward = reason == FlowStatus::EndReward, isIntro = reason == FlowStatus::Intro;
    const auto seasons = RunningOrInRewardTime();
    // The season may have begun since the title, or its pictures have arrived.
    if (reason == FlowStatus::EssentialCheck && !seasons.empty()) {
        const int season = ServerModel::Instance().highLevelSeason = seasons.front()->subevent_id;
        // It may have ended since, and whoever wasn't in it has nothing to claim that would lead on to the next.
        const bool isUnasked = seasons.front()->GetLeftTime() < TimeSpan() && !MyRanking() && !IsSettled(season);
        if ((ForgetOtherSeason() || isUnasked) && NetworkHelper::IsOnline()) {
            co_await Co_Pull();
            RenewButton();
        }
    }
    if (!isReward && !isIntro && reason != FlowStatus::RankUpOrEtc) co_return;
    if (seasons.empty() || !NetworkHelper::IsOnline()) co_return;
    if (!isReward && skipProcess()) co_return;

    if (isIntro) {
        WaitForSignal seen;
        ShowVideo(seen);
        co_await seen.Wait();
    }
    const Ref<::WorldMapUI> bars = WorldMapUI();
    if (!bars) co_return;
    WaitForSignal closed;
    bars->OnHighLevel(closed, isReward);
    co_await closed.Wait();
}

// The film. It runs on an object of its own, since the map may go meanwhile.

void HighLevel::ShowVideo(std::function<void()> callback) {
    CoroutineRunner().Add(ShowVideoProcess(std::move(callback))).Run();
}

static void EndSeasonFilm() {
    SoundManager& sound = SoundManager::Instance();
    sound.ResumeAll();
    sound.PlayWithClipAtGroup(WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup());
    UserFlagExtension::HIGH_LEVEL_SEE_OPENING_VIDEO.Set(ServerModel::Instance().highLevelSeason);
}

Routine HighLevel::ShowVideoProcess(std::function<void()> callback) {
    if (const auto film = StreamingVideo::Create()) {
        film->SetSubtitle({{1.4f, 3.38f, "ZARUZUZID_INTRO_SUBTITLE_1"},
                           {3.4f, 4.53f, "ZARUZUZID_INTRO_SUBTITLE_2"},
                           {5.017f, 8.3f, "ZARUZUZID_INTRO_SUBTITLE_3"}});
        SoundManager::Instance().PauseAll();
        film->PlayVideo(StreamingVideo::VideoName_ZarUzuzid, EndSeasonFilm);
        co_await Until([film] { return !film || !film->IsVideoShowing; });
    }
    callback();
}

}  // namespace EventHelper
