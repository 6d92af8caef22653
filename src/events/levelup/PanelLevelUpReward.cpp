/*
 * Shows one reward box on the gauge, closed or already ticked, and plays its opening. SetRewarded
 * only starts the animation; the events in it reach OnBoxEvent, which brings the particles and
 * then the tick. The info button swaps the whole gauge for a bubble with the contents until that
 * is done.
 */
#include "events/levelup/PanelLevelUpReward.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/levelup/PanelLevelUpBubble.h"

COMPONENT(PanelLevelUpReward);

static constexpr const char *OPENED = "item", *TICKED = "check";

void PanelLevelUpReward::Describe(Fields& field) {
    FIELDS(field, IMG_background, IMG_check, BTN_info, TXT_stage, box, rewardParticle);
}

void PanelLevelUpReward::Awake() {
    // The tick and the return to idle hang on this event alone, so the reward animation has to
    // contain it.
    box->RequireEvent(TICKED, "reward");
    box->OnEvent(*this, [this](const std::string& event) { OnBoxEvent(event); });
}

void PanelLevelUpReward::Setup(int stageCount, std::vector<ItemIdsData> inRewards, bool isRewarded) {
    rewards = std::move(inRewards);
    TXT_stage->SetText(Text::From(stageCount));
    IMG_check->gameObject->SetActive(isRewarded);
    rewardParticle->gameObject->SetActive(false);
    box->Play("idle1", true);
}

Vector3 PanelLevelUpReward::RewardPosition() const { return box->transform->Position(); }

void PanelLevelUpReward::SetRewarded() {
    IMG_check->gameObject->SetActive(false);
    box->Play("reward");
}

void PanelLevelUpReward::OnBoxEvent(const std::string& event) {
    if (event == OPENED) rewardParticle->gameObject->SetActive(true);
    if (event != TICKED) return;
    IMG_check->gameObject->SetActive(true);
    // Starts from nothing, so that the tween lets the tick grow to full size in a quarter of a
    // second.
    IMG_check->transform->SetLocalScale(0);
    Tween::Scale(*IMG_check->transform, {1, 1, 1}, 0.25);
    box->Play("idle1", true);
}

void PanelLevelUpReward::OnButtonEvent(Button& button) {
    PanelBase::OnButtonEvent(button);
    // While a bubble is there, further presses do nothing, so the gauge isn't hidden twice.
    if (BTN_info != &button || bubble) return;
    bubble = PanelBase::Create<PanelLevelUpBubble>(*this);
    bubble->Setup(rewards);
    ParentPanel->SetState(AnimationState::Hide);
    // The callback holds its own reference to the gauge and tests it, as the gauge may have been
    // removed in the meantime.
    bubble->SetState(AnimationState::Show, true, [gauge = ParentPanel] {
        if (gauge) gauge->SetState(AnimationState::Show);
    });
}
