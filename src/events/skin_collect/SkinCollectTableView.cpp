/*
 * Fills the list of looks for one town and leads from a tapped look to its tree on the map. Init
 * fetches and sorts the looks, and ResetCell passes each to its cell, which works out whether it
 * is owned, locked or to be had. Nothing is bought here: a tap on a look within reach hands over
 * to the tree's own selection and closes the popup. The states are read when a cell is filled, so
 * a change shows only after another Init or refill.
 */
#include "events/skin_collect/SkinCollectTableView.h"

#include <algorithm>
#include <tuple>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/skin_collect/PopupSkinCollect.h"
#include "events/skin_collect/SkinCollect.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/objects/WorldObjectManager.h"
#include "world/skins/SkinSelection.h"
#include "world/travel/PopupSeasonMove.h"

COMPONENT(SkinCollectTableView);
COMPONENT(PrefabSkinCollectCell);

using EventHelper::SkinCollect;
using ServerStatics::WorldStructureSkinV2;

// The mission is the condition for a look, apart from its price, which is not compared with the
// player's points here.
static bool IsReached(const WorldStructureSkinV2& skin) {
    return ServerDatas::MissionStat::CheckMissionClearState(skin.mission);
}

bool SkinCollectTableView::Init(const SkinCollect& event, int season) {
    skinList = event.SkinsOf(season);
    std::ranges::stable_sort(skinList, {}, [](const Skin& skin) {
        const bool isOwned = SkinCollect::HasSkin(*skin);
        // false sorts before true, so a reached look for 30 comes before a locked one for 10, and
        // an owned one for 5 is last. Prices are compared as numbers, since as text "100" would
        // precede "20". Equal ones keep the order of the table.
        return std::tuple(isOwned, !isOwned && !IsReached(*skin), ExtensionMethod::IntValue(skin->price));
    });
    _buySkinCnt = int(std::ranges::count_if(skinList, [](const Skin& skin) { return SkinCollect::HasSkin(*skin); }));
    // The list must be complete and sorted by now, as ResetCell reads it by index when cells are
    // filled.
    SetTotalCellCount(int(skinList.size()));
    Refresh();
    return !skinList.empty();
}

void SkinCollectTableView::ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) {
    const size_t index = size_t(minorIndex + majorIndex * _cellCountPerLine);
    if (index < skinList.size()) Cast<PrefabSkinCollectCell>(cell)->SetInfo(skinList[index]);
}

void PrefabSkinCollectCell::Describe(Fields& field) {
    FIELDS(field, IMG_icon, IMG_upperShadow, IMG_lock, IMG_clear, BTN_buy, TXT_price, TXT_skin_name);
}

void PrefabSkinCollectCell::SetInfo(SkinCollectTableView::Skin inSkinData) {
    skinData = std::move(inSkinData);
    const bool isOwned = SkinCollect::HasSkin(*skinData);
    isBuyable = !isOwned && IsReached(*skinData);
    TXT_skin_name->SetText(ProjectExtensions::Locale(skinData->name));
    TXT_price->SetText(skinData->price);
    IMG_icon->sprite = BundleAsset<Sprite>(skinData->icon_assetbundle_id, skinData->icon);
    IMG_clear->SetEnabled(isOwned);
    IMG_lock->SetEnabled(!isOwned && !isBuyable);
    // Dark for owned and for locked looks; the mark or the lock on it tells which.
    IMG_upperShadow->SetEnabled(!isBuyable);
    // Stays active for a locked look, so that a tap can tell what is still needed.
    BTN_buy->interactable = !isOwned;
}

void PrefabSkinCollectCell::OnButtonEvent(Button& inButton) {
    QORHorizontalTableViewCell::OnButtonEvent(inButton);
    if (BTN_buy != &inButton) return;
    if (!isBuyable) return IndicatorUI::Show(IndicatorText::INDICATOR_HALLOWEEN_MISSION_CONDITION);
    // The tree of the other town isn't on this map, so there the player is offered the journey
    // instead.
    if (SkinCollect::IsIn(GameConfig::GetWorldInfo(), *skinData)) StartRoutine(Co_ShowOnMap());
    else PopupManager::Instance().Show<PopupSeasonMove>();
}

// The tree may be too far away to be there yet.
Routine PrefabSkinCollectCell::Co_ShowOnMap() {
    constexpr float FAR_AROUND = 10;
    const auto map = WorldMapManager::Instance();
    if (!map) co_return;
    // SYNC, because the group is looked up again right after the wait. If it is still empty, the
    // tap ends without effect and the popup stays open.
    if (map->ObjectManager()->GetGroup(skinData->target_group_id).empty())
        co_await map->UpdateWorldmap(FAR_AROUND, WorldObject::EBuildingCreationType::SYNC);
    const auto group = map->ObjectManager()->GetGroup(skinData->target_group_id);
    if (group.empty()) co_return;
    map->ObjectManager()->OnTouchObjectEvent(group.front(), SkinSelection::PlaceOf(*skinData));
    if (const auto popup = PopupManager::Instance().GetPopup<PopupSkinCollect>()) popup->Close();
}
