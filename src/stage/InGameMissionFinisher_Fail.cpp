#include "stage/InGameMissionFinisher_Fail.h"

#include <memory>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "events/punch/Punch.h"
#include "events/taco_racing/TacoRacing.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "shop/offers/InduceItemPurchaseController.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/LostHeart.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "storage/LocalDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/script/WorldMapScriptEventManager.h"

void InGameMissionFinisher_Fail::FailGame(bool keepPlayable, std::function<void()> onKeepPlaying) {
    _keepPlayingCallback = std::move(onKeepPlaying);
    InGameItemManager::it().CancelClickPangEffect();
    if (GameConfig::INGAME_MAP_EDITOR) return Log::Info("Mission Fail");
    if (!GameConfig::INGAME_TESTER) {
        WorldMapScriptEventManager::AddEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_FAILED);
        if (!InGameStarter::IsHighLevel()) AnalyticsManager::Level_N_Fail(MissionManager::it().TrimmedStageId());
    }
    OpenPopupStageFail(keepPlayable, "");
}

void InGameMissionFinisher_Fail::OpenPopupStageFail(bool keepPlayable, std::string eventsAtRisk) {
    if (EveryoneTubeManager::it().IsPlaying()) {
        LayerManager::it().InGameUI()->EveryoneTubeUI()->StartRoutine(Co_OpenEveryoneTubeContinuePopup(keepPlayable));
        return;
    }
    using enum PopupInGameFail::EParam;
    PopupManager::Instance().Reserve<PopupInGameFail>(
        {{B_KEY_KEEP_PLAYABLE, keepPlayable}, {S_RE_OPEN_EVENT_TYPE, std::move(eventsAtRisk)}},
        [self = Ref(this), keepPlayable](const Parameters& answer) {
            if (self) self->OnAnswer(answer, keepPlayable);
        });
}

Routine InGameMissionFinisher_Fail::Co_OpenEveryoneTubeContinuePopup(bool keepPlayable) {
    static constexpr double LONGEST_WAIT = 3;  // seconds
    co_await LayerManager::it().EffectLayer()->WaitForFlyingSmallLikes();
    co_await Until([ranking = LayerManager::it().InGameUI()->EveryoneTubeUI(), since = Time::scene] {
        return !ranking->IsTableUpdating() || Time::scene - since >= LONGEST_WAIT;
    });

    const int continues = InGameItemManager::it().GetItemUsedCount(InGameItemManager::PLUS_TURN);
    if (continues >= ExtensionMethod::Get(Statics::Instance().systems, "tube_max_continue_count", 5)) {
        OnClickedExitOnFailPopup(PopupInGameFail::PARAM_KEY_CLICK_NO, false);
        co_return;
    }
    using enum PopupInGameEveryoneTubeFail::EParam;
    PopupManager::Instance().Reserve<PopupInGameEveryoneTubeFail>(
        {{B_KEY_KEEP_PLAYABLE, keepPlayable}, {I_STAGE_ID, MissionManager::it().TrimmedStageId()}},
        [self = Ref(this), keepPlayable](const Parameters& answer) {
            if (self) self->OnAnswer(answer, keepPlayable);
        });
}

void InGameMissionFinisher_Fail::OnAnswer(const Parameters& parameters, bool keepPlayable) {
    using Popup = PopupInGameFail;
    const auto answer = parameters.Get<std::string>(Popup::PARAM_KEY_CLICK_BUTTON, Popup::PARAM_KEY_CLICK_NO);
    if (answer == Popup::PARAM_KEY_CLICK_YES) OnClickedContinueOnFailPopup();
    else OnClickedExitOnFailPopup(answer, keepPlayable);
}

void InGameMissionFinisher_Fail::OnClickedContinueOnFailPopup() {
    InGameController::Instance().TurnCounter()->UpdateTurnByPlayOn();
    if (EveryoneTubeManager::it().IsPlaying())
        EveryoneTubeManager::it().ContinueGameAtFail(InGameTurnCounter::PLUS_TURN_COUNT_PLAY_ON);
    InGameDataManager::it().AddUsedItemCount(InGameItemManager::PLUS_TURN, 1);
    OnStageFailPopupClosed(EMissionResult::PLAY_ON);
}

// The event's present run, unless the player has ticked that they know what they would lose.
static std::shared_ptr<ServerStatics::PermanentEvent> RunToRemindOf(const EventHelper::EventBase& event) {
    const auto runs = event.Get(true, false);
    if (runs.empty()) return nullptr;
    const std::string key = Text::Format("{0}_{1}", PopupInGameFail::LOCAL_DATA_KEY_CHECKED, runs.front()->subevent_id);
    return LocalDataManager::Instance().GetUserData<bool>(key) ? nullptr : runs.front();
}

static std::string EventsAtRisk() {
    using namespace EventHelper;
    std::vector<std::string> ids;
    if (RunToRemindOf(TacoRacing::It()) && InGameDataManager::it().GetCreatedTacoCount(true) >= 1)
        ids.push_back(std::to_string(TacoRacing::EVENT_ID));
    if (const auto run = RunToRemindOf(Punch::It()); run && Punch::It().GetProgressData(run->subevent_id) >= 1)
        ids.push_back(std::to_string(Punch::EVENT_ID));
    return Text::Join(ids, ",");
}

void InGameMissionFinisher_Fail::OnClickedExitOnFailPopup(const std::string& answer, bool keepPlayable) {
    const bool isAskedTwice = answer == PopupInGameFail::PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE;
    if (keepPlayable && !isAskedTwice && !EveryoneTubeManager::it().IsPlaying() && !GameConfig::INGAME_TESTER)
        if (const std::string events = EventsAtRisk(); !events.empty()) return OpenPopupStageFail(true, events);
    OnStageFailPopupClosed(EMissionResult::FAIL);
}

void InGameMissionFinisher_Fail::OnStageFailPopupClosed(EMissionResult result) {
    if (result == EMissionResult::PLAY_ON) return _keepPlayingCallback();
    SimpleLoading::Show();
    InGameDataManager::it().OnStageFailed(EMissionResult::FAIL, [self = Ref(this)] {
        SimpleLoading::Hide();
        if (self) self->OnFailureRecorded();
    });
}

void InGameMissionFinisher_Fail::OnFailureRecorded() {
    const auto offer = std::make_shared<InduceItemPurchaseController>();
    if (!offer->SetItem()) return ProcessFailStep();
    offer->OpenPopup([self = Ref(this), offer] {
        if (self) self->ProcessFailStep();
    });
}

void InGameMissionFinisher_Fail::ProcessFailStep() {
    InGameMissionFinisher::RequestUsedAxItemCall([self = Ref(this)] {
        if (self) self->LeaveStage();
    });
}

void InGameMissionFinisher_Fail::LeaveStage() {
    if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().ProcessGameResult();
    const ServerModel& player = ServerModel::Instance();
    const bool isEndless = player.infinityHeartChecker->IsPlaying();
    const auto goOn = [hasHeart = isEndless || player.heartSimulator->HeartCount() > 0] {
        if (!InGameController::IsRunning()) return;
        if (hasHeart) InGameController::Instance().MissionFinisher()->OpenStageRestartPopup({}, false);
        else InGameController::Instance().Flow()->MoveToWorldMap(false, false);
    };
    if (isEndless) goOn();
    else LostHeart::Show(goOn);
}
