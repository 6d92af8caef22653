/*
 * Shows a feast's rewards along a gauge and hands them out, with a variant whose final reward
 * stands apart. PrevOpen fetches the round and calls Refresh, which sets the cells first and the
 * gauge after them. A tap on a cell comes back here through Take, which books the reward, shows
 * it, and only then lets the caller go on, usually with another Refresh. PopupWedding changes the
 * layout through virtual methods and adds its own path for the final reward.
 */
#include "events/skin_collect/PopupValentine.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/skin_collect/PrefabValentineCell.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "world/travel/PopupSeasonMove.h"

POPUP(PopupValentine, "Event/Valentine", PopupAttribute::NO_BARS);
POPUP(PopupWedding, "Event/Wedding", PopupAttribute::NO_BARS);

using EventHelper::SkinCollect;
using ProjectExtensions::Locale;

SkinCollect& PopupValentine::Event() const { return EventHelper::Valentine::It(); }
SkinCollect& PopupWedding::Event() const { return EventHelper::Wedding::It(); }

void PopupValentine::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_play, BTN_close, TXT_play, TXT_remainTime, TXT_title, TXT_next_goal, TXT_point, RT_gage,
           RT_LayoutGrid_Upper, RT_balloon, m_prefab, m_spine, TXT_says);
}

// 0 stands for no round, so callers needn't check the pointer themselves.
int PopupValentine::RaceID() const { return _event ? _event->subevent_id : 0; }

// Opening and closing

void PopupValentine::PrevOpen() {
    QorPopup::PrevOpen();
    const std::string texts = "POPUP_" + Event().Name();
    TXT_title->SetText(Locale(texts + "_TITLE"));
    TXT_says->SetText(Locale(texts + "_CONTENT"));
    TXT_play->SetText(Locale(texts + "_PLAY"));
    RT_balloon->gameObject->SetActive(false);
    // Holds the figure at the start of its entrance until PostOpen lets time run; otherwise part
    // of it would play before the popup is open.
    m_spine->timeScale = 0;
    m_spine->Play("in", false);
    m_spine->Queue("idle1", true);
    _event = Event().RoundToShow();
    // Without a round neither timer nor cells are set up, and _event stays null for as long as the
    // popup is open.
    if (!_event) return TXT_remainTime->SetText(Locale("EVENT_POPUP_END_DATE_3"));
    StartRoutine(Co_Timer());
    Refresh();
}

void PopupValentine::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
}

Routine PopupValentine::Co_Timer() {
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return _event->GetLeftTime(); });
    TXT_remainTime->SetText(Locale("EVENT_POPUP_END_DATE_3"));
}

void PopupValentine::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton) Close();
    else if (BTN_play == &inButton) _nextStage.Go(*this);
}

void PopupValentine::PostClose() {
    QorPopup::PostClose();
    _nextStage.OnPopupClosed();
}

// The rewards

void PopupValentine::Refresh() {
    // Both calls below dereference _event.
    if (!_event) return;
    // The cells come first because SetGage passes their number to GaugeWidth.
    SetPrefabCells();
    SetGage();
}

void PopupValentine::SetPrefabCells() {
    const int points = Event().GetBackupData(RaceID());
    const auto steps = Event().StepsOf(*_event);
    const auto isTaken = [this](const SkinCollect::Step& step) { return Event().IsTaken(RaceID(), step.id); };
    // This replaces the greeting from PrevOpen. The final step counts here as well, and an empty
    // list of steps passes too.
    if (std::ranges::all_of(steps, isTaken)) TXT_says->SetText(Locale("POPUP_" + Event().Name() + "_ALL"));
    TXT_point->SetText(Text::From(points));
    // The first unreached step in the order of StepsOf is the next goal. With steps at 10, 20 and
    // 30 and 15 points, that is the one at 20; the one at 30 is merely locked.
    bool isNextFound = false;
    for (const SkinCollect::Step& step : steps) {
        const bool isReached = points >= step.total_point;
        // Left before the search for the next goal, so a final step is never marked as next, and
        // it gets no cell in prefabs.
        if (step.IsFinal()) {
            ShowFinalReward(step, points);
            continue;
        }
        // Cells are kept by place: the first visit clones one, later ones only call Init on it
        // again. Two steps with the same place would share a cell.
        auto& cell = prefabs[step.Place()];
        if (!cell) {
            cell = GameObject::Clone(*m_prefab->gameObject, RowOf(step.Place()).transform)
                       ->GetComponent<PrefabValentineCell>();
            cell->gameObject->SetActive(true);
        }
        cell->Init(step, IsUpper(step.Place()), points, !isReached && !isNextFound, *this);
        isNextFound |= !isReached;
    }
}

// Between two rewards it grows with each point. The final one has no place on it.
void PopupValentine::SetGage() {
    const int points = Event().GetBackupData(RaceID());
    // Unlike the cells, this doesn't depend on the order of the steps: it looks for the highest
    // reached and the lowest unreached need. A next of 0 means that none is found yet.
    float reached = 0, next = 0;
    int last = 0;
    for (const SkinCollect::Step& step : Event().StepsOf(*_event)) {
        const float needed = float(step.total_point);
        if (step.IsFinal()) continue;
        if (points >= step.total_point) {
            last = std::max(last, step.Place());
            reached = std::max(reached, needed);
        } else {
            next = next == 0 ? needed : std::min(next, needed);
        }
    }
    // With places 1, 2 and 3 at 10, 20 and 40 points, 25 points give last 2 and part 5 / 20 =
    // 0.25, so PopupValentine's gauge is 2.25 * 122 = 274.5 wide. Once all are reached, next stays
    // 0, part is 0 and the gauge rests at the last mark.
    const float part = next > reached ? (float(points) - reached) / (next - reached) : 0;
    RT_gage->SetSize({GaugeWidth(float(last) + part, prefabs.Count()), RT_gage->Size().y});
}

void PopupValentine::RefreshBalloonPos(const char* animation, int points, PrefabValentineCell& child) {
    RT_balloon->gameObject->SetActive(true);
    RT_balloon->transform->SetParent(child.transform, Transform::EKeep::LOCAL);
    constexpr float FARTHEST = 315;  // from the middle; beyond it lies the ×
    // The cell's x as seen from the background, since the limit is meant for the popup and not for
    // the cell.
    const float middle = Bg()->transform->LocalPoint(child.transform->Position()).x;
    // The position is relative to the cell, so only the correction remains: a cell at 100 gives 0,
    // one at 400 gives 315 - 400 = -85.
    RT_balloon->SetAnchoredPosition({std::clamp(middle, -FARTHEST, FARTHEST) - middle, 0});
    RT_balloon->GetComponent<Animator>()->Play(animation);
    TXT_next_goal->SetText(
        Text::Replace(Locale("POPUP_" + Event().Name() + "_NEXT_REWARD"), "[stage]", Text::From(points)));
}

// Only what was granted is shown. What was not can be taken again.
void PopupValentine::Take(const SkinCollect::Step& step, Parameters page,
                          std::function<void(PopupValentine& popup)> onClosed) {
    using enum PopupAngelReward::EParam;
    // Nothing may be logged or shown before this succeeds. The receipt below is asked for after
    // it, too.
    if (!Event().TakeStep(RaceID(), step)) return;
    Event().LogReward(RaceID(), step.item_ids, true);

    const std::string name = Event().Name();
    page.Set(S_TITLE, name + "_REWARD_TITLE");
    page.Set(ON_OPENED, Event().Unseen(RaceID(), step.id).receipt);
    // The skeleton of this one feast goes by another name than its texts; for others the two are
    // the same.
    page.Set(S_SKELETON_NAME, name == "VALENTINE" ? "VALENTINEDAY" : name);
    // The reward's page may outlive this popup. Then onClosed is dropped, so what it does must not
    // be needed for the reward itself.
    const auto close = [popup = Ref(this), onClosed = std::move(onClosed)] {
        if (popup) onClosed(*popup);
    };
    PopupAngelReward::Show(close, true, {page});
}

void PopupValentine::TakeItems(const SkinCollect::Step& step) {
    using enum PopupAngelReward::EParam;
    // The cells keep their old look until the reward's page has closed; only then does Refresh
    // mark this one as taken.
    Take(step, {{S_REWARD_ITEM_IDS, step.item_ids}, {B_UPDATE_FROM_SERVER_DATA, true}},
         [](PopupValentine& popup) { popup.Refresh(); });
}

// The wedding's last reward

void PopupWedding::Describe(Fields& field) {
    PopupValentine::Describe(field);
    FIELDS(field, RT_LayoutGrid_Under, BTN_getReward, OBJ_final_lock, IMG_final_reward, IMG_final_done,
           TXT_final_reward_name, TXT_final_lock);
}

void PopupWedding::PrevOpen() {
    // Has to come before the base method, which may call ShowFinalReward and switch the button on
    // again. Without a round, or without a final step, it stays hidden.
    BTN_getReward->gameObject->SetActive(false);
    PopupValentine::PrevOpen();
}

// It never shrinks, so it waits at the first mark until that is reached.
float PopupWedding::GaugeWidth(float reached, int rewards) const {
    // With 3 rewards, a reached of 2.25 gives 1.25 / 2 = 0.625 and so 38 + 0.625 * 692 = 470.5.
    // The max keeps a single reward from dividing by zero.
    return Lerp(FIRST_MARK, LAST_MARK, std::clamp((reached - 1) / float(std::max(1, rewards - 1)), 0.f, 1.f));
}

void PopupWedding::ShowFinalReward(const SkinCollect::Step& step, int points) {
    // Kept for the tap on BTN_getReward, which comes long after the caller's list of steps is
    // gone.
    finalData = step;
    const bool isTaken = Event().IsTaken(RaceID(), step.id), isReached = points >= step.total_point;
    // One of three states holds: taken shows the done mark, reached but not taken the button, and
    // anything else the lock with its points.
    BTN_getReward->gameObject->SetActive(isReached && !isTaken);
    OBJ_final_lock->SetActive(!isReached && !isTaken);
    TXT_final_lock->SetText(Text::From(step.total_point));
    IMG_final_done->SetEnabled(isTaken);
    if (const auto skin = step.GetSkin()) {
        TXT_final_reward_name->SetText(Locale(skin->name));
        IMG_final_reward->sprite = BundleAsset<Sprite>(skin->icon_assetbundle_id, skin->icon);
    } else if (const auto items = ItemIdsData::ParseItemIDs(step.item_ids); !items.empty()) {
        TXT_final_reward_name->SetText(items.front().name());
        IMG_final_reward->sprite = items.front().GetSpriteImage(true);
    }
}

void PopupWedding::OnButtonEvent(Button& inButton) {
    PopupValentine::OnButtonEvent(inButton);
    // The base method goes first and may close the popup; a closed one gives no reward.
    if (BTN_getReward == &inButton && !IsClosed()) GetFinalReward();
}

// The row is only marked when the look is the player's, and the story only told when both are done.
void PopupWedding::GetFinalReward() {
    // Runs before any check, so it happens even when the player is then sent to the other town.
    OnCollecting();
    const auto skin = finalData.GetSkin();
    // A final reward of items takes the same way as a cell's, and the popup stays open.
    if (!skin) return TakeItems(finalData);
    // A look can only be taken in the town it belongs to. Nothing has been booked at this point,
    // so the reward is still there after the move.
    if (!SkinCollect::IsIn(int(GameConfig::GetWorldInfo()), *skin))
        return PopupManager::Instance().Show<PopupSeasonMove>();
    if (!Event().TakeStep(RaceID(), finalData)) return;
    Event().LogReward(RaceID(), skin->id, true);
    // _event and finalData belong to this popup, so they are used before it closes.
    Event().FinalRewardProcess(*_event, skin, finalData.cam_pos);
    Close();
}
