/*
 * Runs the machine beside a stage popup. Setup asks the subclass for a Plan that fits the power,
 * loads the machine and starts two routines: one plays the entrance and then the loop, the other
 * counts down the time and hides the panel at the end. A tap on the machine plays the same plan
 * again.
 */
#include "events/punch/PunchMachinePanel.h"

#include "assets/WorldMapAssetBundleManager.h"
#include "core/platform/QORCommon.h"
#include "data/TimeManager.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Fields.h"
#include "events/punch/Punch.h"
#include "sound/SoundManager.h"

using EventHelper::Punch;

void PunchMachinePanel::Describe(Fields& field) { FIELDS(field, BTN_push, TXT_time, RT_root, machine); }

void PunchMachinePanel::Awake() {
    // Added to the position from the prefab; the sign of NotchOffset decides the side.
    if (QORCommon::IsNotchScreen())
        RT_root->SetAnchoredPosition(RT_root->AnchoredPosition() + Vector2{NotchOffset(), 0});
}

void PunchMachinePanel::Setup(int raceId) {
    // The plan is fixed here, so a later change of power shows only after another Setup.
    animationPlans = PlanFor(Punch::It().GetPower(raceId));
    machine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(Punch::It().AssetBundlePath(),
                                                                         "UI_SMASHHANDS_READY_SkeletonData"));
    // Fills the quarter of a second until the plan begins.
    machine->Play("idle1", true);
    _animation.Start(*this, AnimateProcess(0.25));
    timer.Start(*this, Co_CheckTime());
}

Routine PunchMachinePanel::AnimateProcess(float delay) {
    if (delay > 0) co_await Seconds(delay);
    // Without an entrance there is no sound of a blow either.
    if (animationPlans.entrance.empty()) {
        machine->Play(animationPlans.loop, true);
        co_return;
    }
    SoundManager::Instance().PlaySFX("Smash_Machine");
    // In PanelPunch power 2 plays "start2" once and then loops "idle3".
    machine->Play(animationPlans.entrance, false,
                  [this](const std::string&) { machine->Play(animationPlans.loop, true); });
}

Routine PunchMachinePanel::Co_CheckTime() {
    while (true) {
        // Asked anew each second, so a race that is gone ends the loop just as one whose time has
        // run out.
        const auto races = Punch::It().Running();
        const TimeSpan left = races.empty() ? TimeSpan() : races.front()->GetLeftTime();
        if (left <= TimeSpan()) break;
        TXT_time->SetText(TimeManager::GetRemainTimeString(left));
        co_await Seconds(1);
    }
    SetState(AnimationState::Hide, true);
}

void PunchMachinePanel::OnButtonEvent(Button& button) {
    // No delay here, unlike in Setup: the machine answers the tap at once.
    if (BTN_push == &button) _animation.Start(*this, AnimateProcess(0));
    else PanelBase::OnButtonEvent(button);
}
