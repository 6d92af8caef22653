/*
 * Lists an event's missions in a horizontal table and decides what a press on one of them does.
 * Init sorts its own copy of the list, and ResetCell hands each cell the mission at its place. A
 * cell reads the mission's state once, when it is filled, and both its look and OnPressed go by
 * that. Starting a mission, or showing the detail, is left to the parent popup.
 */
#include "events/mission_event/PopupMissionEventTableView.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/statics/world/EventMission.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/mission_event/PopupMissionEvent.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupMissionEventTableView);
COMPONENT(PrefabMissionEventCell);

using ServerStatics::EventMission;

void PopupMissionEventTableView::Init(PopupMissionEvent& parent, const MissionList& inMissionList) {
    _parent = Ref(&parent);
    _missionList = inMissionList;
    // Keys are 0 for playable, 1 for locked and 2 for cleared, and the stable sort keeps the given
    // order within each. Cleared A, open B, locked C, open D become B, D, C, A.
    std::ranges::stable_sort(_missionList, {}, [](const std::shared_ptr<EventMission>& mission) {
        return mission->IsLocked() ? 1 : mission->IsCleared() ? 2 : 0;
    });
    SetTotalCellCount(int(_missionList.size()));
    Refresh();
}

void PopupMissionEventTableView::ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) {
    const size_t index = size_t(minorIndex + majorIndex * _cellCountPerLine);
    if (index < _missionList.size()) Cast<PrefabMissionEventCell>(cell)->Init(*_parent, _missionList[index]);
}

void PrefabMissionEventCell::Describe(Fields& field) {
    FIELDS(field, OBJ_blocked, IMG_mission_icon, IMG_priceValue, IMG_lock, IMG_complete, BTN_missionStart,
           TXT_missionName, TXT_price);
}

void PrefabMissionEventCell::Init(PopupMissionEvent& parent, std::shared_ptr<EventMission> mission) {
    _parent = Ref(&parent);
    _mission = std::move(mission);
    isClear = _mission->IsCleared();
    isLocked = _mission->IsLocked();
    TXT_missionName->SetText(ProjectExtensions::Locale(_mission->id));
    TXT_price->SetText(_mission->price == 0 ? "" : Text::Format("{0:#,###}", _mission->price));
    IMG_mission_icon->sprite = BundleAsset<Sprite>(parent.Event().ASSETBUNDLE_KEY(), _mission->icon);
    IMG_priceValue->sprite = BundleAsset<Sprite>(parent.Event().ASSETBUNDLE_KEY(), "icon_reward_S");
    FinalButton::Declare(*BTN_missionStart, [this] { OnPressed(); });
    BTN_missionStart->interactable = !isClear;
    OBJ_blocked->SetActive(isClear || isLocked);
    IMG_lock->SetEnabled(isLocked);
    IMG_complete->SetEnabled(isClear);
}

void PrefabMissionEventCell::OnPressed() {
    if (isClear) return;
    const EventHelper::MissionEvent& event = _parent->Event();
    // The order decides which obstacle the player hears of: event over, mission locked, other
    // world, then too few points. At a price of 1200, a score of 1200 starts the mission and 1199
    // opens the detail.
    if (!event.IsActive())
        SimplePopup::Alert("EVENT_DONE", WhileThere(*_parent, [popup = _parent] { popup->Close(); }));
    else if (isLocked) ShowWhatIsMissing();
    else if (_mission->world_id != NameOf(GameConfig::GetWorldInfo())) event.AskToRide();
    else if (event.TotalScore() < _mission->price) _parent->ShowDetail();
    else _parent->StartMission(_mission);
}

void PrefabMissionEventCell::ShowWhatIsMissing() const {
    // A copy, since the cleared ones are struck from it and the mission must keep its full list.
    auto missing = _mission->PrevMissionIds;
    std::erase_if(missing, [](const std::string& id) {
        // Without a record, a mission counts as not cleared.
        const auto state = ServerModel::Instance().ev_mission_stat_set.Get(id);
        return state && state->isClear();
    });
    // Three missing missions name the first and give 2 as the count of the others.
    if (missing.size() == 1)
        IndicatorUI::Show(IndicatorText::INDICATOR_MISSION_PREV_CONDITION_01,
                          {{IndicatorParam::item_name, missing[0]}});
    else if (!missing.empty())
        IndicatorUI::Show(IndicatorText::INDICATOR_MISSION_PREV_CONDITION_02,
                          {{IndicatorParam::item_name, missing[0]},
                           {IndicatorParam::item_count, Text::From(int(missing.size()) - 1)}});
}
