#include "events/EventHooks.h"

#include "engine/Log.h"
#include "stage/display/clear/InGameClearEffect.h"
#include "stage/display/grid/UIGridButtonBase.h"
#include "stage/events/InGameEventController.h"
#include "ui/popup/PanelBase.h"

// What an event does where it has nothing to do

namespace EventHelper {

void EventHooks::SendUnsent() {}
void EventHooks::AddPullCalls(Json&) {}
Routine EventHooks::Co_Pull() { co_return; }
void EventHooks::AddLateCalls(Json&, int) {}

bool EventHooks::HasBanner() const { return true; }
void EventHooks::OnRunningOnMap() {}
void EventHooks::OnNewDay() {}
void EventHooks::DressMap(::WorldMapUI&, UIBanner&) {}
bool EventHooks::LeadsBeyondLastStage() { return false; }
bool EventHooks::OnTownPopup(const std::type_info&, const std::string&) { return false; }
std::function<void()> EventHooks::PayForLook(const std::string& skinId, int) {
    Log::Error("[SkinChange] Event Type Error: " + skinId);
    return {};
}

void EventHooks::OnJoinTeam(int) {}
void EventHooks::OnLeaveTeam() {}
void EventHooks::OnHeartsPosted(bool, int, Json&) {}
void EventHooks::CreditPoints(int, const std::string&, int) {}
void EventHooks::OnMissionBought(int, const std::string&, int) {}

void EventHooks::PlanNotifications() const {}
bool EventHooks::IsAnnounced() const { return true; }

void EventHooks::OnAdvertClosed(int) {}
void EventHooks::OnAdvertSeen(int) {}
Routine EventHooks::Co_TakeAdvertReward(int, std::string) { co_return; }

void EventHooks::AddPreparingCalls(Json&) {}
bool EventHooks::HasBookmark() const { return IsActive(); }
void EventHooks::OnStartPopup(PopupInGameStart&) {}
void EventHooks::OnStartPopupShown(PopupInGameStart&) {}
Ref<PanelBase> EventHooks::MakeSidePanel(PopupInGameStart&) { return nullptr; }
Routine EventHooks::Co_ExplainAtStart(Ref<PopupInGameStart>) { co_return; }
bool EventHooks::HasStartMusic() const { return false; }
void EventHooks::OnStartPopupLeft() {}
void EventHooks::AddStartCalls(Json&) {}

int EventHooks::MarkForStages() const { return 0; }
bool EventHooks::ActsInStage() const { return false; }
Owned<InGameEventController> EventHooks::MakeStageController() const { return nullptr; }
int EventHooks::StageBackground() const { return 0; }
Routine EventHooks::Co_OpenStage(Ref<InGameInitialMotionHandler>) { co_return; }
Routine EventHooks::Co_EnterStage(Ref<InGameInitialMotionHandler>) { co_return; }
void EventHooks::OnStageStarted() {}
void EventHooks::OnStagePlayable(Json&) {}
EGridButtonID EventHooks::StageButton() const { return EGridButtonID::NONE; }
int EventHooks::BoosterCount(int, int usual) const { return usual; }

void EventHooks::AddToStageRecord(Json&) const {}

int EventHooks::CashAtClear(int cash) const { return cash; }
const char* EventHooks::TobbleAtClear() const { return nullptr; }
Routine EventHooks::Co_CelebrateClear(Ref<InGameClearEffect>) { co_return; }
bool EventHooks::WarnBeforeLeaving(PopupInGameExit&) { return false; }
void EventHooks::OnFailPopup(PopupInGameFail&) {}
bool EventHooks::IsStageAtStake() const { return false; }
bool EventHooks::WarnAfterLosing(PopupInGameFail&) { return false; }

}  // namespace EventHelper
