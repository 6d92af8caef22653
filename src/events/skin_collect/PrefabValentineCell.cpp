/*
 * Draws one reward on the gauge of PopupValentine and passes taps on it back to that popup. Init
 * receives everything the cell shows and is run again on the same cell at each Refresh, so
 * whatever depends on points or on taking has to be set both ways. The cell books nothing itself:
 * items go to TakeItems, looks through GetSkin to Take.
 */
#include "events/skin_collect/PrefabValentineCell.h"

#include <cmath>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/skin_collect/PopupValentine.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "world/travel/PopupSeasonMove.h"

COMPONENT(PrefabValentineCell);

using EventHelper::SkinCollect;
using ProjectExtensions::Locale;
using enum PopupAngelReward::EParam;

void PrefabValentineCell::Describe(Fields& field) {
    FIELDS(field, OBJ_done, OBJ_lock_stage, IMG_box_skin, IMG_box_item, IMG_icon, IMG_next_top, IMG_arrow_bottom,
           IMG_arrow_top, IMG_lv_status, BTN_getReward, BTN_next_goal, TXT_reward_name, TXT_lock_stage);
}

void PrefabValentineCell::Init(const SkinCollect::Step& step, bool isUpper, int points, bool isNext,
                               PopupValentine& popup) {
    _parent = Ref(&popup);
    // A copy, because the popup's list of steps is gone by the time of a tap.
    data = step;
    skinData = step.GetSkin();
    // Having exactly the needed points is enough.
    isBuyable = points >= step.total_point;
    const bool isBuyed = popup.Event().IsTaken(popup.RaceID(), step.id);

    TXT_lock_stage->SetText(Text::From(step.total_point));
    // A reward is either a look or items. If the item list parses to nothing, name and icon stay
    // as they were.
    if (skinData) {
        TXT_reward_name->SetText(Locale(skinData->name));
        IMG_icon->sprite = BundleAsset<Sprite>(skinData->icon_assetbundle_id, skinData->icon);
    } else if (const auto items = ItemIdsData::ParseItemIDs(step.item_ids); !items.empty()) {
        TXT_reward_name->SetText(items.front().name());
        IMG_icon->sprite = items.front().GetSpriteImage(true);
    }
    IMG_box_skin->SetEnabled(bool(skinData));
    IMG_box_item->SetEnabled(!skinData);
    IMG_next_top->SetEnabled(isNext);
    // Next is asked first, and the popup passes it only for unreached steps. With needs of 10, 20
    // and 30 and 15 points, the three cells get level_done, level_next and level_none.
    IMG_lv_status->sprite = BundleAsset<Sprite>(popup.Event().ASSETBUNDLE_KEY(), isNext      ? "level_next"
                                                                                 : isBuyable ? "level_done"
                                                                                             : "level_none");
    IMG_arrow_bottom->SetEnabled(isUpper && !isBuyed);
    IMG_arrow_top->SetEnabled(!isUpper && !isBuyed);
    IMG_lv_status->SetEnabled(!isBuyed);
    // The distance without its sign, since an earlier Init has already set the position. For an
    // upper cell at -60, negating the raw value would make it jump to 60 at the next Refresh.
    const float away = std::abs(IMG_lv_status->GetRect().AnchoredPosition().y);
    IMG_lv_status->GetRect().SetAnchoredPosition({0, isUpper ? -away : away});
    // The balloon's animation, which the cell hands to RefreshBalloonPos at a tap.
    ANIM_KEY = isUpper ? "show_top" : "show_bottom";
    // For a need of 30, 20 points show the lock and the goal button, 30 points the reward button.
    // Once taken, only the done mark is left, whatever the points are.
    BTN_next_goal->gameObject->SetActive(!isBuyable && !isBuyed);
    OBJ_lock_stage->SetActive(!isBuyable && !isBuyed);
    BTN_getReward->gameObject->SetActive(isBuyable && !isBuyed);
    OBJ_done->SetActive(isBuyed);
}

void PrefabValentineCell::OnButtonEvent(Button& inButton) {
    QORBehaviour::OnButtonEvent(inButton);
    if (BTN_next_goal == &inButton) return _parent->RefreshBalloonPos(ANIM_KEY, data.total_point, *this);
    if (BTN_getReward != &inButton) return;
    // Tells the popup about the tap itself, so it comes before it is known whether anything can be
    // taken.
    _parent->OnCollecting();
    if (!isBuyable) IndicatorUI::Show(IndicatorText::INDICATOR_HALLOWEEN_MISSION_CONDITION);
    else if (skinData) GetSkin();
    else _parent->TakeItems(data);
}

void PrefabValentineCell::GetSkin() {
    // In the wrong town the player is offered the move instead, and the reward stays untaken.
    if (!SkinCollect::IsIn(int(GameConfig::GetWorldInfo()), *skinData))
        return PopupManager::Instance().Show<PopupSeasonMove>();
    const std::string card = Text::Format("{0},{1},{2}", skinData->icon_assetbundle_id, skinData->name, skinData->icon);
    // Runs when the reward's page has closed. It holds its own skin and camera position and
    // doesn't need the cell, whose popup it closes before the look is shown.
    const auto show = [skin = skinData, cam_pos = data.cam_pos](PopupValentine& popup) {
        popup.Close();
        SkinCollect::ShowSkin(*skin, cam_pos);
    };
    _parent->Take(data, {{S_REWARD_CARD_IMAGE, card}}, show);
}
