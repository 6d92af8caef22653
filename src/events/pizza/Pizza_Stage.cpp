/*
 * Ties the pizza drone to the stage being played: its entrance, the warnings on leaving and
 * losing, the talk that explains it and the figures for statistics. The entrance and the stage
 * record depend on InGameEventManager, whereas the talk and the start call ask IsActive. Both
 * warnings use the same prefab, with the drone picture of the present level.
 */
#include "core/SortingLayerName.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/values/Text.h"
#include "events/high_level/InGameVivErediQuenbyObject.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "server/Server.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

// The drones around a stage

namespace EventHelper {

static constexpr const char* STAKE = "Prefabs/UI/Event/StakeDrone";

bool Pizza::ActsInStage() const { return RoundOfStage() || IsTested(); }

void Pizza::OnStagePlayable(Json&) {
    if (const auto round = RoundOfStage()) SetPowerDirty(*round);
}

// Polls the judge once a frame and starts Quenby's act only when the board is STABLE. A board that
// is stable at once costs no frame.
Routine Pizza::Co_EnterStage(Ref<InGameInitialMotionHandler> opening) {
    if (!InGameEventManager::it().IsPizzaEventRunning()) co_return;
    while (BlockStableJudgeManager::it().CheckStable(true) != EBlockStableJudgeResult::STABLE) co_await NextFrame();
    co_await InGameVivErediQuenbyObject::Co_Act(opening, InGameVivErediQuenbyObject::EAction::pizza);
}

// The result tells whether a warning was added. With no drone at stake the popup stays untouched.
bool Pizza::WarnBeforeLeaving(PopupInGameExit& popup) {
    if (!IsDroneAtStake()) return false;
    popup.Warn(STAKE)->GetComponent<Image>()->sprite = DronePicture(GetLevel());
    return true;
}

bool Pizza::WarnAfterLosing(PopupInGameFail& popup) {
    if (!IsDroneAtStake()) return false;
    const auto drone = popup.Warn(STAKE, ProjectExtensions::Locale("POPUP_INGAME_STAGE_FAIL_PIZZA_DRON"));
    drone->GetComponent<Image>()->sprite = DronePicture(GetLevel());
    return true;
}

// Quenby explains the drones once, and shows their popup.
Routine Pizza::Co_ExplainAtStart(Ref<PopupInGameStart> popup) {
    // A restart leaves without touching the flag, so the talk can still come at a later ordinary
    // start.
    if (popup->IsRestartPopup() || !IsActive()) co_return;
    if (UserFlagExtension::PIZZA_DRON_TUTORIAL.Get()) co_return;
    const auto begin = [](PopupTalkBox& talkBox) {
        talkBox.Say("CHAR_QUENBY", "PIZZA_DRON_TUTORIAL_1", "Char_Quenby_Common@sfx_ui");
        talkBox.OnEndDialogue.Add([] {
            // The talk box goes before the drone popup comes. It is looked up anew here, and if
            // there is none the drone popup is shown all the same.
            if (const auto open = PopupManager::Instance().GetPopup<PopupTalkBox>()) open->Exit();
            PopupManager::Instance().Show<PopupPizzaDron>();
        });
    };
    popup->Introduce({{PopupTalkBox::EParam::S_SORTING_LAYER, SortingLayerName::UPPER_POPUP}}, begin,
                     [] { UserFlagExtension::PIZZA_DRON_TUTORIAL.Set(true); });
}

void Pizza::AddStartCalls(Json& calls) {
    if (!IsActive()) return;
    // The step is sent as text here, while AddToStageRecord stores the value itself under "pizza".
    const Json gauge = Json::Object().Set("start", Text::From(StepInStatistics()));
    calls.Add(Server::Instance().logs_stats({}, "event/pizza", gauge, true));
}

void Pizza::AddToStageRecord(Json& events) const {
    if (InGameEventManager::it().IsPizzaEventRunning()) events.Set("pizza", StepInStatistics());
}

}  // namespace EventHelper
