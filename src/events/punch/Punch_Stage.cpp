/*
 * Brings the power of the race into a stage: the smashing hands at its start, Tobble at its clear,
 * and the machine or the gloves beside its popups. Co_EnterStage holds up the opening until the
 * hands are done. The methods for a lost stage read the power through PowerNow, which is 0 without
 * a race, while the panel before a stage takes the first race that is running.
 */
#include "core/routines/WaitForSignal.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/motion/Animator.h"
#include "engine/values/Text.h"
#include "events/punch/InGameSmashHandTobbleInitial.h"
#include "events/punch/PanelPunch.h"
#include "events/punch/PanelPunchSmall.h"
#include "events/punch/Punch.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "stage/InGameInitialMotionHandler.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"

// What Punch does around a stage

namespace EventHelper {

Routine Punch::Co_EnterStage(Ref<InGameInitialMotionHandler> opening) {
    constexpr int TESTED_LEVEL = 3;
    // A test plays the strongest opening, whatever the race and its power.
    const int level = IsTested() ? TESTED_LEVEL : PowerNow();
    if (level < 1) co_return;
    // Hints are cleared before the hands change the board, both in the finder and on the effect
    // layer.
    BlockBoardManager::it().HintFinder().ClearHint();
    LayerManager::it().EffectLayer()->StopHint();
    const auto tobble = InGameSmashHandTobbleInitial::Create();
    opening->Keep(tobble->gameObject);
    tobble->Init();
    WaitForSignal shown;
    tobble->Show(level, shown);
    // The signal was handed to Show as its onComplete, so the routine goes on only when the show
    // reports its end.
    co_await shown.Wait();
    // The object may have been destroyed during the wait.
    if (tobble) GameObject::Destroy(tobble->gameObject);
}

// The attempt is booked by now.
const char* Punch::TobbleAtClear() const {
    // Asks the attempt for its round, so the answer doesn't depend on the race that is running
    // now.
    return Attempt::RoundOf(EVENT_ID) ? "Prefabs/Ingame/UI/Event/SmashHands/SmashHandTobbleClearSkeleton" : nullptr;
}

// A lost stage

bool Punch::IsStageAtStake() const { return PowerNow() >= 1; }

void Punch::OnFailPopup(PopupInGameFail& popup) {
    if (!IsStageAtStake()) return;
    const auto panel = PanelBase::Create<PanelPunchSmall>(popup);
    // The race surely exists here: PowerNow gives at least 1 only when RoundOfStage has a value.
    panel->Setup(*RoundOfStage());
    panel->SetState(PanelBase::AnimationState::Show);
}

bool Punch::WarnAfterLosing(PopupInGameFail& popup) {
    // Needs a race but no power, so the warning also comes at power 0, where OnFailPopup shows no
    // panel.
    if (!RoundOfStage()) return false;
    const auto gloves = popup.Warn("Prefabs/UI/Event/StakeGloves",
                                   ProjectExtensions::Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_SMASH_HAND_EVENT"));
    const int power = PowerNow();
    // Each glove needs a higher power: at 2 the first of these shows and the second is hidden,
    // with the animation that ends in "idle2".
    gloves->transform->Find("IMG_smashHandLevel2")->gameObject->SetActive(power > 1);
    gloves->transform->Find("IMG_smashHandLevel3")->gameObject->SetActive(power > 2);
    gloves->GetComponent<Animator>()->Play(Text::Format("PopupInGameFailSmashHands_idle{0}", power));
    return true;
}

Ref<PanelBase> Punch::MakeSidePanel(PopupInGameStart& popup) {
    const auto races = Running();
    if (races.empty()) return nullptr;
    const auto panel = PanelBase::Create<PanelPunch>(popup);
    panel->Setup(races.front()->subevent_id);
    // Handed back without setting its state to Show; OnFailPopup does that for its own panel.
    return panel;
}

}  // namespace EventHelper
