/*
 * Draws the level-up gauge and hands over the rewards that it has reached. Setup starts two
 * routines: Co_Setup builds grid and boxes, raises the water from the stored count to the present
 * one and then grants the rewards in turn, while Co_CheckTime shows the time left and removes the
 * panel at the end of the round. They share _isProcessing, which keeps the panel alive until the
 * rewards are done. Boxes, grid and water are all measured against the height of
 * RT_gaugeBackground.
 */
#include "events/levelup/PanelLevelUp.h"

#include <algorithm>
#include <cmath>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/routines/WaitForSignal.h"
#include "data/ItemIdsData.h"
#include "data/TimeLeft.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/LevelupReward.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/levelup/LevelUp.h"
#include "events/levelup/PanelLevelUpReward.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/LocalDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/entry/ArrivalPopups.h"
#include "world/talk/PopupTalkBox.h"

COMPONENT(PanelLevelUp);

using EventHelper::LevelUp;

void PanelLevelUp::Describe(Fields& field) {
    FIELDS(field, IMG_water, IMG_grid, TXT_event, TXT_time, RT_root, RT_flask, RT_gaugeBackground, lamp, flaskFx,
           fireParticle, waterParticle);
}

void PanelLevelUp::Awake() {
    const Vector2 water = IMG_water->GetComponent<RectTransform>()->Size();
    // The water image is taller than the gauge by the part that lies below its zero mark. With 540
    // for the water and 500 for the gauge the minimum is 40, and the maximum comes out as 500, the
    // gauge's own height.
    waterMinHeight = water.y - RT_gaugeBackground->Size().y;
    waterMaxHeight = water.y - waterMinHeight;
    waterWidth = water.x;
    if (QORCommon::IsNotchScreen())
        RT_root->SetAnchoredPosition(RT_root->AnchoredPosition() - Vector2(GameConfig::NOTCH_SCREEN_X_DELTA, 0));
}

// The panel may go while Co_Setup still covers the touches, so the hold is given up here too.
void PanelLevelUp::OnDestroy() { CoverTouches(false); }

void PanelLevelUp::Setup(int round) {
    PlayIdle(*lamp, "UI_TAMSIN_HOMEWORK_LAMP_SkeletonData");
    PlayIdle(*flaskFx, "UI_TAMSIN_HOMEWORK_FLASKFX_SkeletonData");
    conditionVal = round;
    campaignKey = LevelUp::It().GetCampaignKey(round);
    for (const auto& particle : {fireParticle, waterParticle}) {
        // Particles sort on their own, so they are given the popup's layer and an order just above
        // it.
        particle->SetSortingLayer(ParentPopup->sortingLayerName());
        particle->sortingOrder = ParentPopup->sortingOrder() + sortOrderParticle;
    }
    StartRoutine(Co_Setup());
    timer.Start(*this, Co_CheckTime());
}

void PanelLevelUp::PlayIdle(Skeleton& figure, const char* dataName) const {
    figure.SetData(BundleAsset<SkeletonData>(LevelUp::FACTS.bundle, dataName));
    figure.Play("idle", true);
}

Routine PanelLevelUp::Co_Setup() {
    _isProcessing = true;
    CoverTouches(true);
    LevelUp::It().ServerAPI_info(conditionVal);

    // The list is only appended to, which is why Setup may run just once for a panel.
    for (const auto& [id, mission] : Statics::Instance().levelup_reward) _missions.push_back(mission);
    const auto missionTotal = float(LevelUp::FullCount());
    // The height of one stage: a gauge of 500 and a full count of 20 give 25, so the box for stage
    // 5 stands at 125.
    const float unitSize = RT_gaugeBackground->Size().y / missionTotal;
    MakeGrid(unitSize);
    const Goals goals = MakeBoxes(unitSize);

    const int prevClearCount = LocalDataManager::Instance().GetUserData<int>(campaignKey);
    const int newClearCount = LevelUp::It().GetProgressData(conditionVal);
    // A duration of 0 draws the old count at once, without the burning lamp. From 3 to 4 of 20 the
    // water then rises from 0.15 to 0.2.
    co_await Co_SetProgress(float(prevClearCount) / missionTotal, 0);
    if (newClearCount != prevClearCount) {
        co_await Seconds(1);
        co_await Co_SetProgress(float(newClearCount) / missionTotal, 0.5f);
    }
    // Touches are free again before the reward popups come, but IsBusy stays true until the end of
    // the routine.
    CoverTouches(false);

    co_await Co_SetReward(newClearCount, goals);
    // Stored last: if the panel goes before this, the next one still finds the old count and plays
    // the rise again.
    LocalDataManager::Instance().SetUserData<int>(campaignKey, newClearCount, true);
    _isProcessing = false;
}

void PanelLevelUp::CoverTouches(bool areCovered) {
    // Assigning an empty Hold replaces the one from Show, and so ends the cover.
    _touchesWait = areCovered ? SimpleLoading::Show() : SimpleLoading::Hold();
}

void PanelLevelUp::MakeGrid(float unitSize) {
    for (int k = 1; k <= LevelUp::FullCount(); ++k)
        GameObject::Clone(*IMG_grid->gameObject, RT_gaugeBackground->transform)
            ->GetComponent<RectTransform>()
            ->SetAnchoredPosition({0, float(k) * unitSize});
    // Hidden only after the loop, so that the copies are made from an active original.
    IMG_grid->gameObject->SetActive(false);
}

PanelLevelUp::Goals PanelLevelUp::MakeBoxes(float unitSize) {
    Goals goals;
    for (const auto& mission : _missions) {
        const auto box = PanelBase::Create<PanelLevelUpReward>(*this);
        // Moved from the panel to the gauge's background, so that its position counts from the
        // same zero as the grid lines.
        box->transform->SetParent(RT_gaugeBackground->transform);
        box->transform->SetLocalScale(1);
        box->GetComponent<RectTransform>()->SetAnchoredPosition({0, unitSize * float(mission->target_stage)});
        box->Setup(mission->target_stage, ItemIdsData::ParseItemIDs(mission->item_ids),
                   LevelUp::It().IsTaken(conditionVal, mission->id));
        goals[mission->id] = box;
    }
    return goals;
}

// The water

Routine PanelLevelUp::Co_SetProgress(float progress, float duration) {
    // A count above the last target would draw the water past the top of the tube.
    progress = std::min(progress, 1.f);
    waterParticle->gameObject->SetActive(progress > 0);
    // The lifetime grows with the water, so that the particles climb higher in a fuller tube: half
    // a gauge gives 1.25, which at a drift of 150 makes a way of 187.5.
    waterParticle->lifetime = {progress * waterParticleMaxLifeTime, progress * waterParticleMaxLifeTime};
    waterParticle->drift = {0, waterParticleMaxVelocity};
    // Co_Rise starts from current, so that field may take the new value only after it, at the end.
    if (progress != current && duration > 0) co_await Co_Rise(progress, duration);
    lamp->Play("idle", true);
    DrawWater(progress);
    current = progress;
}

Routine PanelLevelUp::Co_Rise(float progress, float duration) {
    WaitForSignal burnt;
    lamp->Play("burn", false, burnt);
    co_await Seconds(0.3);
    SoundManager::Instance().PlaySFX("Tamsin_tube");
    co_await Seconds(0.1);
    // The division is sound because the caller comes here only with a duration above 0. The loop
    // stops short of the goal: with steps of 0.2 and a duration of 0.5, the last share drawn is
    // 0.8 of the way, so the exact level is drawn after it.
    for (float t = 0; t < duration; t += float(Time::delta)) {
        DrawWater(std::lerp(current, progress, t / duration));
        co_await NextFrame();
    }
    DrawWater(progress);
    co_await burnt.Wait();
}

void PanelLevelUp::DrawWater(float progress) {
    // With a minimum of 40 and a maximum of 500, half a gauge is 290 high and a full one 540. An
    // empty one is 0, without the minimum, so that nothing shows.
    const float height = progress * waterMaxHeight + (progress > 0 ? waterMinHeight : 0);
    IMG_water->GetComponent<RectTransform>()->SetSize({waterWidth, height});
    IMG_water->gameObject->SetActive(height > waterEnableMin);
    // The flask's bottom fills first: a height of 14 scales it to 0.5 and moves it to -7, and from
    // 28 on it stays at 1 and -14. The water image joins in above 14.
    RT_flask->transform->SetLocalScale({1, std::clamp(height / (2 * waterEnableMin), 0.f, 1.f), 1});
    RT_flask->SetAnchoredPosition({RT_flask->AnchoredPosition().x, -std::min(height / 2, waterEnableMin)});
}

// The rewards. One that isn't granted stays closed, and is tried again before the next stage.

Routine PanelLevelUp::Co_SetReward(int clearCount, Goals goals) {
    using enum PopupSubtitleMissionAllClear::EParam;
    for (const auto& mission : _missions) {
        // The count is tested first, so the server is asked only for rewards that the gauge has
        // reached. A refusal skips just this box, not those after it.
        if (clearCount < mission->target_stage || !LevelUp::It().ServerAPI_reward(conditionVal, mission->id)) continue;
        const auto box = goals.at(mission->id);
        const auto reward = LevelUp::It().Unseen(conditionVal, mission->id);
        // Not awaited: the box opens half a second later, while the reward's popup is already
        // coming up.
        StartRoutine(Co_OpenBox(box));
        co_await ArrivalPopups::Co_Show<PopupSubtitleMissionAllClear>({{B_UPDATE_FROM_SERVER_DATA, true},
                                                                       {V_ITEM_APPEAR_POS, box->RewardPosition()},
                                                                       {B_SLOW_SPEED, true},
                                                                       {S_REWARD_ITEM_IDS, mission->item_ids},
                                                                       {ON_OPENED, reward.receipt}});
        // The goodbye depends on the last reward being granted now, so it isn't repeated in later
        // stages.
        if (mission == _missions.back()) {
            WaitForSignal told;
            ShowEventEndAction(told);
            co_await told.Wait();
        }
        // Done after each reward, so that the popup behind shows the new items before the next box
        // opens.
        SetRefreshReadyPopup();
    }
}

Routine PanelLevelUp::Co_OpenBox(Ref<PanelLevelUpReward> box) {
    co_await Seconds(0.5);
    box->SetRewarded();
}

void PanelLevelUp::SetRefreshReadyPopup() {
    const auto popup = Cast<PopupInGameStart>(ParentPopup);
    if (!popup) return;
    popup->CheckSupportTamsin();
    if (!popup->IsRestartPopup()) popup->RefreshItemCounts();
}

// After the last reward Tamsin says goodbye

void PanelLevelUp::ShowEventEndAction(std::function<void()> closeCallBak) {
    // Remembers which panels were hidden, so that OnEndTalk brings back these and no others.
    // Tamsin's own stay, this gauge among them.
    _hiddenPanels.clear();
    for (const Ref<PanelBase>& panel : ParentPopup->PanelList())
        if (panel && !panel->IsTamsins()) _hiddenPanels.push_back(panel);
    for (const Ref<PanelBase>& panel : _hiddenPanels) panel->SetState(AnimationState::Hide);

    // The gauge may be destroyed before the talk has opened. Then the talk is left at once,
    // because nobody would give it a line or end it.
    const PopupTalkBox::OpenedCallback begin = [self = Ref(this)](PopupTalkBox& talkBox) {
        if (self) self->BeginEndTalk(talkBox);
        else talkBox.Exit();
    };
    PopupManager::Instance().Show<PopupTalkBox>(
        {{PopupTalkBox::EParam::C_OPENED_CALLBACK, begin}, {PopupTalkBox::EParam::TALK_BUBBLE_SIZE, 150.f}},
        [closeCallBak](const Parameters&) {
            if (closeCallBak) closeCallBak();
        });
}

void PanelLevelUp::BeginEndTalk(PopupTalkBox& talkBox) {
    PopupTalkBox::Characters cast;
    cast.Set("NPC_TAMSIN", {.CharacterName = "NPC_TAMSIN", .AnimationName = "happy1", .Focusing = true});
    talkBox.PlayScript(cast, {}, "NPC_TAMSIN", "", "LEVEL_UP_TUTORIAL_END_1", "Char_Tamsin_Happy@sfx_ui", 0, 1);
    talkBox.OnEndDialogue.Add(*this, &PanelLevelUp::OnEndTalk);
}

void PanelLevelUp::OnEndTalk() {
    // Closing the talk runs the callback given to Show, which lets Co_SetReward go on.
    if (const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>()) talkBox->Exit();
    for (const Ref<PanelBase>& panel : _hiddenPanels)
        if (panel) panel->SetState(AnimationState::Show);
}

// The time left

Routine PanelLevelUp::Co_CheckTime() {
    const auto rounds = LevelUp::It().Get(false);
    if (!rounds.empty())
        co_await TimeLeft::Co_Tick(TXT_time, [round = rounds.front()] { return round->GetLeftTime(); });
    // A round that runs out during the rise or a reward doesn't take the panel away from Co_Setup.
    // Without any round this is reached at once.
    co_await Until([this] { return !_isProcessing; });
    SetState(AnimationState::Hide, true);
    co_await Seconds(1);  // it was hidden already, and would come back
    GameObject::Destroy(Ref<GameObject>(gameObject));
}
