#include "account/QorVXP.h"
#include "app/AppControllers.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/StreamingVideo.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "core/routines/WaitForAnswer.h"
#include "data/Invitations.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/messages/MessageStat.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldmapBanner.h"
#include "device/AnalyticsManager.h"
#include "device/AppReview.h"
#include "engine/Time.h"
#include "engine/drawing/TextureImage.h"
#include "engine/interface/Image.h"
#include "engine/objects/IsoTransform.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/Attribution.h"
#include "events/EventController.h"
#include "events/EventHelper.h"
#include "events/shared/LatePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "shop/PopupHeartShop.h"
#include "shop/TargetedOfferManager.h"
#include "shop/offers/SeasonOffer.h"
#include "social/MessageBoxManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/SimpleLoading.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/characters/BubbleController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/entry/ArrivalPopups.h"
#include "world/entry/ArrivalRewards.h"
#include "world/entry/SlowArrival.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/StartInGameButtons.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/MissionEventManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"

// The entry schedule: what happens, in which order, when the player arrives on the map

namespace {

// The bars slide in after the loading screen has gone, and would be blurred at first.
void PrepareSheetsOfBars() {
    const Ref<WorldMapManager> map = WorldMapManager::Instance();
    for (const auto& image : map->worldMapUI()->gameObject->GetComponentsInChildren<Image>())
        if (image->sprite) image->sprite->image->Prepare();
}

Routine Co_Uncover() {
    PrepareSheetsOfBars();
    WaitForSignal opening;
    LoadingManager::Instance().Hiding({}, opening);
    if (!ServerModel::Instance().mission_stat_set.IsEmpty()) co_await opening.Wait();
}

Routine Co_PlaySecondWorldFilm() {
    if (GameConfig::GetWorldInfo() != GameConfig::world_2) co_return;
    if (UserFlagExtension::S2_INTRO_VIEW.Get()) co_return;
    const auto film = StreamingVideo::Create();
    if (!film) co_return;
    film->SetSubtitle({{4.0f, 5.9f, "INTRO_S2_SUBTITLE_1"},
                       {6.5f, 8.45f, "INTRO_S2_SUBTITLE_2"},
                       {8.5f, 11.0f, "INTRO_S2_SUBTITLE_3"},
                       {12.6f, 14.7f, "INTRO_S2_SUBTITLE_4"},
                       {14.13f, 17.0f, "INTRO_S2_SUBTITLE_5"},
                       {23.8f, 25.03f, "INTRO_S2_SUBTITLE_6"}});
    SoundManager::Instance().PauseAll();
    film->PlayVideo(StreamingVideo::VideoName_Seson02IntroMovie, [] { UserFlagExtension::S2_INTRO_VIEW.Set(true); });
    co_await Until([film] { return !film || !film->IsVideoShowing; });
    SoundManager::Instance().ResumeAll();
}

// Support can put a player back to just before a mission. The game then starts anew from that state.
Routine TryToUpdateMissionByAdmin() {
    const std::string mission = UserFlagExtension::MISSION_UPDATED_BY_ADMIN.Get();
    if (ExtensionMethod::IsNullOrEmpty(mission)) co_return;  // it is "null" once it was done
    const auto waiting = SimpleLoading::Show();
    const WaitForAnswer isReset;
    MissionScriptEventManager::Instance().GotoMissionReady(isReset.Receiver(), mission, true);
    co_await isReset.Wait();
    if (isReset.IsYes()) AppManager::GoToTitle(false);
}

// Plays the mission that leads into a chapter.
Routine CheckConnectionEvent(std::function<void(bool)> onPlayed) {
    using ServerStatics::Mission;
    MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{false});
    const MissionEventManager& missions = MissionEventManager::Instance();
    WaitForSignal ended;

    if (GameConfig::IsEventWorld()) {
        const auto connections = missions.GetEventMissionList(Mission::CONNECTION);
        if (connections.empty()) co_return;
        MissionScriptEventManager::Instance().StartEventMission(ended, *connections.front());
    } else {
        const int area = ServerModel::Instance().currentEpisode();
        const auto connections = missions.GetMissionList(area, Mission::CONNECTION);
        if (connections.empty()) co_return;
        MissionScriptEventManager::Instance().StartMission(ended, area, connections.front()->id);
    }
    onPlayed(true);
    co_await ended.Wait();
}

Routine Co_PlayFinalRewardOfSeasonOffer() {
    if (!EventHelper::SeasonOffer::It().ForceMoveWorldForFinalReward) co_return;
    WaitForSignal played;
    EventHelper::SeasonOffer::It().RequestFinalRewardLuaScript(played);
    co_await played.Wait();
}

Routine Co_AskForReview() {
    WaitForSignal done;
    AppReview::ShowPopupReview(done);
    co_await done.Wait();
}

Routine Co_OpenHeartShopOnFail() {
    co_await Until([] { return !ArrivalPopups::IsMapBusy(); });
    if (InGameDataManager::it().LastGameResult() != 0 || ServerModel::Instance().HasHeart()) co_return;
    if (!Invitations::Take(Invitations::OFFER)) co_return;
    AnalyticsManager::HeartShop(AnalyticsManager::Path::FAIL);
    co_await ArrivalPopups::Co_Show<PopupHeartShop>();
}

Routine Co_OpenInGameInfoUpdated() {
    if (!std::exchange(InGameDataManager::it().StageClearInfoUpdated, false)) co_return;
    co_await ArrivalPopups::Co_Alert(ProjectExtensions::Locale("POPUP_TEXT_ABNORMAL_DESC"),
                                     ProjectExtensions::Locale("POPUP_TEXT_ABNORMAL_TITLE"), true);
}

// The player may be on their way to a stage, whose popup has lifted some of them.
Routine Co_PutCountersBack() {
    co_await Until([] { return PopupManager::Instance().hasNoPopup(); });
    MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
}

}  // namespace

// The schedule

Routine WorldMapManager::Co_Schedule() {
    using enum WorldMapScriptEventManager::EEnteranceEvent;
    const Unasked arrival;
    SlowArrival::mayOpenMap = false;
    ServerModel& model = ServerModel::Instance();
    // A run of the tube was part of the same visit.
    if (!InGameStarter::IsTube() || ServerModel::isFirstFlow) Invitations::BeginArrival();

    // Behind the loading screen.
    co_await Co_UpdateServerModel();
    Attempt::GiveBack();
    CheckTimeMissionBubble();
    co_await NextFrame();
    PlaceCamera();
    ResetCharacters();
    SoundManager::Instance().StopGroup(SoundManager::BGM);
    co_await Co_Uncover();
    co_await Co_PlaySecondWorldFilm();
    SoundManager::Instance().PlayWithClipAtGroup(WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup());

    // The story, and what is due.
    co_await TryToUpdateMissionByAdmin();
    if (LoadingManager::Instance().IsSceneLoading()) {
        model.quitInitFlow = true;
        co_return;
    }
    bool playedConnectionMission = false;
    co_await CheckConnectionEvent([&](bool hasPlayed) { playedConnectionMission = hasPlayed; });
    _worldMapUI->SetWorldMapUIEnable(true);  // shows nothing, but rewards can call up the counters that they fly to
    const bool isStageClear = _scriptEventManager->HasEnteranceEvent(STAGE_CLEAR);
    const bool isStageFailed = _scriptEventManager->HasEnteranceEvent(STAGE_FAILED);
    worldOpenByLevelScene = isStageClear || isStageFailed;
    if (!playedConnectionMission) co_await ArrivalRewards::Co_CheckNotice();
    co_await ArrivalRewards::Co_CheckUpdateRewards();
    co_await ArrivalRewards::Co_CheckDailyRewards();
    if (!playedConnectionMission) co_await _scriptEventManager->StartEnteranceEvent();
    if (ServerModel::isFirstFlow) co_await ArrivalRewards::Co_UpdateCachedFindWendelData();
    co_await Co_PlayFinalRewardOfSeasonOffer();
    if (isStageClear) co_await Co_AskForReview();
    _scriptEventManager->ClearAllEnteranceEvents();
    _scriptEventManager->StartIdleEvent();
    co_await NextFrame();
    _worldMapUI->SetSettingNoticeNewIcon();

    // Guidance.
    bool forceSkipForTutorial = false;
    co_await Co_StartTutorial([&](bool endsSchedule) { forceSkipForTutorial = endsSchedule; });
    if (forceSkipForTutorial) {
        MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
        model.isBeginnerTutorialFlow = ServerModel::isFirstFlow = false;
        model.quitInitFlow = true;
        co_return;
    }
    co_await Co_CheckOpenMissionPopup(isStageClear || model.isBeginnerTutorialFlow, false);
    model.isBeginnerTutorialFlow = false;

    // The controllers and the live events have their say. While the server keeps them waiting, the player goes on.
    SlowArrival::mayOpenMap = true;
    if (isStageClear) co_await AppControllers::Instance().Co_ClearGame();
    else if (isStageFailed) co_await AppControllers::Instance().Co_FailedGame();
    co_await AppControllers::Instance().Co_EnteredLobby();
    co_await Until([] { return PopupManager::Instance().hasNoPopup(); });
    co_await ArrivalRewards::Co_ProcessRewards();
    co_await Co_OpenHeartShopOnFail();
    co_await Co_OpenInGameInfoUpdated();
    co_await Co_EventsActionFlow();

    StartRoutine(Co_PutCountersBack());
    ServerModel::isFirstFlow = false;
    Attribution::LinkIdentity("SERVER_PID", QorVXP::SERVER_PID());
}

// Behind the loading screen

static constexpr double LONGEST_WAIT_FOR_SIGN = 1;  // seconds behind the loading screen

Routine WorldMapManager::Co_UpdateServerModel() {
    if (NetworkHelper::IsOnline()) {
        LatePoints::Send();
        const WaitForAnswer answer;
        Server::Instance().message_stat(answer.Receiver(), false);  // the letters' sign also hears of a late answer
        const double begun = Time::real;
        co_await Until([answer, begun] {
            return answer.HasCome() || ServerReach::KeepsWaiting() || Time::real - begun > LONGEST_WAIT_FOR_SIGN;
        });
    } else {
        ServerModel::Instance().message_stat = std::make_shared<ServerDatas::MessageStat>();
        if (const auto campaigns = AppControllers::Instance().Get<EventController>()) campaigns->ForgetOpenCampaigns();
    }
    MessageBoxManager::UpdateMessageNewIcon();
    StoredTimes::Correct();
    StopRoutine(MIDNIGHT_UPDATE_KEY);
    StartRoutine(Co_MidnightUpdate(), MIDNIGHT_UPDATE_KEY);
    co_await NextFrame();
}

void WorldMapManager::ResetCharacters(bool onFoot) {
    constexpr float SEEN = 0.5f;  // a page that has just closed leaves them at 0.9
    for (const auto& [id, character] : _characterManager->CharacterObjectList()) {
        const auto record = ServerModel::Instance().character_set.Get(id);
        if (!character || !character->gameObject->IsActive() || !record) continue;
        if (!character->fixedStatus) character->Stop();
        const Vector3 place = ExtensionMethod::ConvertToIsoPosition(record->Index());
        if ((place - character->isoTransform()->Position()).Length() < 1) continue;
        if (onFoot && !character->fixedStatus && character->CurrentAlpha() > SEEN) {
            character->FindPathAndMoveTo({place}, character->walkingAnimationName(), 0,
                                         CharacterObject::SPEED_ON_CAMERA, {}, {});
            continue;
        }
        character->isoTransform()->SetPosition(place);
        character->SetCurrentAlpha(0);  // fades in there
    }
}

// The list of missions

static bool HasAffordableMission() {
    const MissionEventManager& missions = MissionEventManager::Instance();
    return std::ranges::any_of(
        missions.GetMissionList(ServerModel::Instance().currentEpisode(), ServerStatics::Mission::NORMAL),
        [&](const auto& mission) { return missions.IsAffordable(*mission); });
}

// The list of missions opens by itself while the player's next stage is at most this one
static constexpr Setting AUTO_MISSION_POPUP_STAGE{"auto_mission_popup_stage", 0};

// In the first chapter the list opens by itself, and once more after a mission was played from it. While the player has
// no stars for any of it, they are shown the way to the next stage instead.
Routine WorldMapManager::Co_CheckOpenMissionPopup(bool checkCondition, bool isRecursive) {
    if (!checkCondition || GameConfig::GetWorldInfo() != GameConfig::world_1) co_return;
    const int lastStage = AUTO_MISSION_POPUP_STAGE();
    if (ServerModel::Instance().currentStage() > lastStage) co_return;
    if (ServerDatas::MissionStat::CheckMissionClearState("AREA01_ABORTWORK_FINISHED")) co_return;

    if (!HasAffordableMission()) {
        MessageBroker::Publish(StartInGameButtons::MessageHand{true});
        co_return;
    }
    bool hasPlayed = false;
    co_await ShowNormalMissionList([&](bool answer) { hasPlayed = answer; });
    if (hasPlayed && !isRecursive) co_await Co_CheckOpenMissionPopup(checkCondition, true);
}

Routine WorldMapManager::ShowNormalMissionList(std::function<void(bool)> callback) {
    ShowBars(false, true);
    co_await Co_AwaitMissionList(std::move(callback));
}

// The list may answer when this routine is gone, so the callback runs here.
Routine WorldMapManager::Co_AwaitMissionList(std::function<void(bool)> callback) {
    const WaitForAnswer hasPlayed;
    _worldMapUI->ShowNormalMissionList(hasPlayed.Receiver(), true);
    co_await hasPlayed.Wait();
    if (callback) callback(hasPlayed.IsYes());
}

// Live events and offers

Routine WorldMapManager::Co_EventsActionFlow() {
    IsForceSkipProcess = false;
    if (ADsWrapper::Instance().IsPlaying()) co_return;
    co_await Until([this] { return !IsSkipCondition(); });
    co_await Co_PlayScript("worldmap_fix", true);
    co_await EventHelper::Co_CheckEventFlow([this] {
        return IsSkipCondition() || ServerModel::Instance().isBeginnerTutorialFlow || IsReservedClickBanner();
    });
    IsForceSkipProcess = false;
}

Routine WorldMapManager::Co_PlayScript(std::string name, bool savesChanges) {
    WaitForSignal ended;
    if (_scriptEventManager->PlayScriptForce(ended, name, savesChanges, true, false)) co_await ended.Wait();
}

Routine WorldMapManager::Co_CheckNewCashShopOffer() {
    if (!worldOpenByLevelScene) co_return;
    const Unasked arrival;
    co_await Seconds(1);
    TargetedOfferManager::Instance().CheckNewOffer();
}

bool WorldMapManager::IsSkipCondition() const {
    const PopupManager& popups = PopupManager::Instance();
    return IsForceSkipProcess || _worldMapUI->IsShowingMissionUI() || IsSkinSelectionActive() ||
           LoadingManager::Instance().IsShowing() || popups.reservedPopupCount() > 0 ||
           popups.displayedPopupCount() > 0 || MissionScriptEventManager::Instance().playingEvent();
}

bool WorldMapManager::IsReservedClickBanner() const {
    return ServerModel::Instance().reservationBanner != ServerStatics::EWorldBannerId::NONE;
}

// Bubbles

void WorldMapManager::CheckTimeMissionBubble() {
    for (const auto& [id, record] : ServerModel::Instance().mission_stat_set)
        if (record->playingTimeMission() && Statics::Instance().mission.Get(id))
            _bubbleManager->ShowWorldObjectBubble({}, id);
}

void WorldMapManager::CloseTimeMissionBubble(std::string_view missionId) {
    _bubbleManager->CloseObjectBubble(missionId);
}

void WorldMapManager::CloseAllCharacterBubbles() {
    for (const auto& [id, row] : Statics::Instance().character) _bubbleManager->CloseCharacterBubble(id);
}
