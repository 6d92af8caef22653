/*
 * Plays the reward scene in a fixed order. Opening hides the parts, fills the row of icons from
 * the parameters and starts Co_Present, which lets the icons jump in, waits for a tap, sends them
 * off and leaves the popup. IsOwned decides how the counters behave: rewards that the player has
 * already are held back before the scene and released when it closes.
 */
#include "events/wendel/PopupWendelReward.h"

#include "data/model/records/WendelReward.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/RewardShow.h"

POPUP(PopupWendelReward, "WorldMap/Wendel", PopupAttribute::TOP_BAR);

void PopupWendelReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_WendelReward, RT_IconLayoutGroup, RT_itemStartPos, IMG_wendel_reward, TXT_wendel_reward,
           TXT_touchInput, _icon_ori, _effects, m_spine);
}

void PopupWendelReward::PrevOpen() {
    QorPopup::PrevOpen();
    SetTouchTextEnable(false);
    m_spine->gameObject->SetActive(false);
    OBJ_WendelReward->gameObject->SetActive(false);
    _icon_ori->gameObject->SetActive(false);
    for (const OrderData& effect : _effects) effect.Apply(*this);
    ShowEffects(false);
    if (!IsOwned()) return;
    // These rewards are part of the player's totals already, so without this the counters would
    // show the new sums before any icon has arrived.
    for (const ItemIdsData& reward : RewardShow::InOrder(GetParam<std::string>(EParam::S_REWARD_ITEM_IDS)))
        RewardShow::HoldBackCounter(*this, reward);
}

void PopupWendelReward::PostOpen() {
    QorPopup::PostOpen();
    RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
    FillIcons();
    // Has to follow FillIcons, because the layout depends on how many icons are in the row.
    if (GetParam<bool>(EParam::B_IS_FIND_WENDEL)) ShowFinderReward();
    StartRoutine(Co_Present());
}

// However it was left, no counter stays held back.
void PopupWendelReward::PrevClose() {
    QorPopup::PrevClose();
    if (!IsOwned()) return;
    for (const auto& icon : rewardIconList) RewardShow::UpdateCounter(icon->rewardData(), true, false);
}

void PopupWendelReward::PostClose() { _touchBlink.Kill(); }

void PopupWendelReward::FillIcons() {
    for (const ItemIdsData& reward : RewardShow::InOrder(GetParam<std::string>(EParam::S_REWARD_ITEM_IDS))) {
        const auto copy = GameObject::Clone(*_icon_ori->gameObject, RT_IconLayoutGroup->transform);
        const auto icon = rewardIconList.emplace_back(copy->GetComponent<AllClearRewardIcon>());
        icon->SetIcon(reward.ToString());
        icon->SetLayerOrder(sortingLayerName(), sortingOrder() + ICON_ORDER);
        // The template was switched off in PrevOpen, so the copy is switched on here, once its
        // picture and order are set.
        copy->SetActive(true);
    }
}

void PopupWendelReward::ShowFinderReward() {
    const ItemIdsData reward(FIND_WENDEL_REWARD());
    IMG_wendel_reward->sprite = reward.GetSpriteImage(true);
    TXT_wendel_reward->SetText(RewardShow::NameWithCount(reward));
    OBJ_WendelReward->gameObject->SetActive(true);
    // With no row of icons to share the space, the finder's reward moves to its anchor point.
    if (rewardIconList.empty()) OBJ_WendelReward->SetAnchoredPosition({});
    RT_IconLayoutGroup->SetAnchoredPosition({0, -40});
    // Three icons keep their full size; from the fourth on the whole row shrinks to 80 percent.
    if (rewardIconList.size() > MOST_FULL_SIZED) RT_IconLayoutGroup->transform->SetLocalScale(0.8f);
}

Routine PopupWendelReward::Co_Present() {
    m_spine->gameObject->SetActive(true);
    m_spine->Play("create1");
    m_spine->Queue("idle2", true);
    SoundManager::Instance().PlaySFX("UI_All_Clear_Touch");
    co_await RewardShow::Co_Jump(rewardIconList, RT_itemStartPos->Position());

    ShowEffects(true);
    SetTouchTextEnable(true);
    // Set only after the jump. An earlier tap clears a flag that is already false, so it neither
    // skips the jump nor counts for this wait.
    _waitsForTouch = true;
    co_await Until([this] { return !_waitsForTouch; });

    SetTouchTextEnable(false);
    ShowEffects(false);
    SoundManager::Instance().PlaySFX("UI_All_Clear_Reward");
    co_await RewardShow::Co_Send(rewardIconList, IsOwned());
    co_await Seconds(1);
    Exit();
}

void PopupWendelReward::ShowEffects(bool show) {
    for (const OrderData& effect : _effects)
        if (effect.TargetObject) effect.TargetObject->SetActive(show);
}

void PopupWendelReward::SetTouchTextEnable(bool b) { RewardShow::ShowHint(*TXT_touchInput, b, _touchBlink); }
