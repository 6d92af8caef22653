/*
 * Asks the player of a lost stage whether to go on, and carries either answer through. FailGame
 * keeps the callback and opens a popup whose answer comes to OnAnswer; a yes adds turns and runs
 * the callback, while a no may lead to a second question about events at risk. After the final no,
 * the failure is recorded, an item may be offered, and used axes are reported before the stage is
 * left. Each of these steps starts from the callback of the one before, so their order holds even
 * when an answer takes time.
 */
#include "stage/InGameMissionFinisher_Fail.h"

#include <memory>

#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "shop/offers/InduceItemPurchaseController.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/display/LossVeil.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/LostHeart.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/script/WorldMapScriptEventManager.h"

void InGameMissionFinisher_Fail::FailGame(bool keepPlayable, std::function<void()> onKeepPlaying) {
    // Kept in a member because the answer comes later, perhaps only after a second question. Each
    // new failure replaces it.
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
        // The tube popup has to wait for effects and the ranking table, so a coroutine opens it,
        // run by the tube UI.
        LayerManager::it().InGameUI()->EveryoneTubeUI()->StartRoutine(Co_OpenEveryoneTubeContinuePopup(keepPlayable));
        return;
    }
    // Lifted in this class only when the player plays on; a question that is asked again just sets
    // it once more.
    LossVeil::Set(true);
    using enum PopupInGameFail::EParam;
    PopupManager::Instance().Reserve<PopupInGameFail>(
        {{B_KEY_KEEP_PLAYABLE, keepPlayable}, {S_RE_OPEN_EVENT_TYPE, std::move(eventsAtRisk)}},
        WhileThere(*this, [this, keepPlayable](const Parameters& answer) { OnAnswer(answer, keepPlayable); }));
}

Routine InGameMissionFinisher_Fail::Co_OpenEveryoneTubeContinuePopup(bool keepPlayable) {
    static constexpr double LONGEST_WAIT = 3;  // seconds
    co_await LayerManager::it().EffectLayer()->WaitForFlyingSmallLikes();
    // The clock starts here, after the small likes have landed, since the capture is made at this
    // point. A table still updating at 23 s is no longer waited for if the wait began at 20 s.
    co_await Until([ranking = LayerManager::it().InGameUI()->EveryoneTubeUI(), since = Time::scene] {
        return !ranking->IsTableUpdating() || Time::scene - since >= LONGEST_WAIT;
    });

    const int continues = InGameItemManager::it().GetItemUsedCount(PTEnums::INGAME_PLUS_TURN);
    // With a limit of 3, a player who has continued twice is still asked, and one who has
    // continued three times leaves without a popup. Passing false for keepPlayable rules out a
    // second question.
    if (continues >= TUBE_MAX_CONTINUE_COUNT()) {
        OnClickedExitOnFailPopup(PopupInGameFail::PARAM_KEY_CLICK_NO, false);
        co_return;
    }
    LossVeil::Set(true);
    using enum PopupInGameEveryoneTubeFail::EParam;
    PopupManager::Instance().Reserve<PopupInGameEveryoneTubeFail>(
        {{B_KEY_KEEP_PLAYABLE, keepPlayable}, {I_STAGE_ID, MissionManager::it().TrimmedStageId()}},
        WhileThere(*this, [this, keepPlayable](const Parameters& answer) { OnAnswer(answer, keepPlayable); }));
}

// The last goal may be met while the player is asked, which sweeps the popup away: a stage that is won isn't lost.
// Whoever could still go on and has said nothing is asked again.
void InGameMissionFinisher_Fail::OnAnswer(const Parameters& parameters, bool keepPlayable) {
    using Popup = PopupInGameFail;
    // Comes before the answer is read, so a clear in progress outweighs even a pressed button.
    if (InGameController::Instance().MissionChecker()->IsProcessingClear()) return;
    // Both popups report here, so the tube popup's answer is read with the keys of PopupInGameFail
    // too.
    const auto answer = parameters.Get<std::string>(Popup::PARAM_KEY_CLICK_BUTTON);
    if (answer.empty() && Attempt::IsWon()) return;  // swept away when the clear was shown
    // Must follow the check for a won stage, or the popup would open again over the celebration.
    // The list of events is handed on, so a second question comes back as the second one. An empty
    // answer that can't be played on falls through to the exit below.
    if (answer.empty() && keepPlayable)
        return OpenPopupStageFail(keepPlayable, parameters.Get<std::string>(Popup::EParam::S_RE_OPEN_EVENT_TYPE));
    if (answer == Popup::PARAM_KEY_CLICK_YES) OnClickedContinueOnFailPopup();
    else OnClickedExitOnFailPopup(answer, keepPlayable);
}

void InGameMissionFinisher_Fail::OnClickedContinueOnFailPopup() {
    // The turns are added before the callback runs, because that callback lets the mission checker
    // take up again.
    InGameController::Instance().TurnCounter()->UpdateTurnByPlayOn();
    if (EveryoneTubeManager::it().IsPlaying())
        EveryoneTubeManager::it().ContinueGameAtFail(InGameTurnCounter::PLUS_TURN_COUNT_PLAY_ON);
    InGameDataManager::it().AddUsedItemCount(PTEnums::INGAME_PLUS_TURN, 1);
    OnStageFailPopupClosed(EMissionResult::PLAY_ON);
}

// When the stage counts for the event, and unless the player has ticked that they know what they would lose.
static bool MayWarnOf(const EventHelper::EventBase& event) {
    // An event without a round for this stage gives no warning. The tick is kept for each round,
    // so ticking it in one round doesn't silence the next.
    const auto round = event.RoundOfStage();
    return round && !PopupInGameFail::IS_CHECKED.In(event.RoundOf(*round)).Get();
}

// Events 12 and 15 give "12,15". With no event to warn of, the text is empty and the caller asks
// no second question.
static std::string EventsAtRisk() {
    std::vector<std::string> ids;
    for (const EventHelper::EventBase* event : EventHelper::EventInstances())
        if (event->IsStageAtStake() && MayWarnOf(*event)) ids.push_back(std::to_string(event->EventId()));
    return Text::Join(ids, ",");
}

void InGameMissionFinisher_Fail::OnClickedExitOnFailPopup(const std::string& answer, bool keepPlayable) {
    // The second question has its own answer for no. Without this check, the same events would be
    // found again and the popup would reopen after each no.
    const bool isAskedTwice = answer == PopupInGameFail::PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE;
    if (keepPlayable && !isAskedTwice && !EveryoneTubeManager::it().IsPlaying() && !GameConfig::INGAME_TESTER)
        if (const std::string events = EventsAtRisk(); !events.empty()) return OpenPopupStageFail(true, events);
    OnStageFailPopupClosed(EMissionResult::FAIL);
}

void InGameMissionFinisher_Fail::OnStageFailPopupClosed(EMissionResult result) {
    if (result == EMissionResult::PLAY_ON) {
        LossVeil::Set(false);
        // The finisher wraps the caller's callback in its own, so there is something to call here
        // even when the caller gave none.
        return _keepPlayingCallback();
    }
    // Leaving waits until the failure is recorded, with the loading display shown meanwhile.
    const auto onRecorded = SimpleLoading::ShowUntil(WhileThere(*this, [this] { OnFailureRecorded(); }));
    InGameDataManager::it().OnStageFailed(EMissionResult::FAIL, onRecorded);
}

void InGameMissionFinisher_Fail::OnFailureRecorded() {
    const auto offer = std::make_shared<InduceItemPurchaseController>();
    if (!offer->SetItem()) return ProcessFailStep();
    // The callback holds the offer too, which keeps it alive after this method returns and until
    // the popup is done with it.
    offer->OpenPopup(WhileThere(*this, [this, offer] { ProcessFailStep(); }));
}

void InGameMissionFinisher_Fail::ProcessFailStep() {
    // The stage is left whether or not the report was taken.
    InGameMissionFinisher::RequestUsedAxItemCall(WhileThere(*this, [this](bool) { LeaveStage(); }));
}

void InGameMissionFinisher_Fail::LeaveStage() {
    if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().ProcessGameResult();
    // Whether a heart is left is read now, not when the lost heart has been shown, so the way out
    // is settled before that display.
    const auto goOn = [hasHeart = ServerModel::Instance().HasHeart()] {
        // The stage may have ended by the time the display calls back.
        if (!InGameController::IsRunning()) return;
        if (hasHeart) InGameController::Instance().MissionFinisher()->OpenStageRestartPopup({}, false);
        else InGameController::Instance().Flow()->MoveToWorldMap(false, false);
    };
    if (Attempt::HasPaidHeart()) LostHeart::Show(goOn);
    else goOn();
}
