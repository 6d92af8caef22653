/*
 * Builds the items for the goals of the stage from one prefab and finds the item that belongs to a
 * type. InitMissionUI removes the old items before it reads the stage data, so it can be called
 * again for another stage. Find converts the type first, since the items are kept by goal and not
 * by each block type that counts for it.
 */
#include "puzzle/goals/MissionItemUI.h"

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(MissionItemUI);

namespace {

constexpr int IMAGE_WIDTH = 75, MISSION_ICON_SPACE = 15;
constexpr int MISSION_ICON_POS_Y_FOR_MAPTOOL = 1050;

// From the highest item down, in the order of the popup before the stage; up to three stand around the middle.
Vector3 ItemPlace(int index, int count) {
    // Two items start at -45 with a step of 90 and stand at 45 and -45; three stand at 75, 0 and
    // -75. Four or more grow upwards from 0: 225, 150, 75, 0.
    const int first = count == 2 ? -(MISSION_ICON_SPACE + IMAGE_WIDTH) / 2 : count == 3 ? -IMAGE_WIDTH : 0;
    return {0, float(first + (count - 1 - index) * (count == 2 ? IMAGE_WIDTH + MISSION_ICON_SPACE : IMAGE_WIDTH))};
}

// The stage editor shows them in a row.
Vector3 ItemPlaceForMaptool(int index, int count) {
    const int middle = GameConfig::RESOLUTION_WIDTH / 2, step = IMAGE_WIDTH + MISSION_ICON_SPACE;
    // One to three are centred on the width of the screen; more than that start at x = 0.
    const int first = count == 3 ? middle - step : count == 2 ? middle - step / 2 : count == 1 ? middle : 0;
    return {float(first + index * step), MISSION_ICON_POS_Y_FOR_MAPTOOL};
}

}  // namespace

void MissionItemUI::Describe(Fields& field) { FIELDS(field, _container); }

void MissionItemUI::InitMissionUI() {
    Clear();
    const MissionData& goals = StageDataManager::it().stageData.missionData;
    if (goals.MissionTypes().empty()) return Log::Error("mission type is wrong");
    auto original = Template::LoadFor<MissionItem>("Prefabs/Ingame/UI/MissionItem");
    if (!original) return;

    const int count = int(goals.MissionTypes().size());
    for (const int goal : goals.MissionTypes()) {
        // A goal that is listed twice keeps its first item.
        if (_items.Has(goal)) continue;
        if (goals.GetCount(goal) < 1) {
            Log::Error("mission type is wrong");
            continue;
        }
        const bool isInEditor = GameConfig::INGAME_MAP_EDITOR;
        auto item = original->Instantiate<MissionItem>(isInEditor || !_container ? transform : _container.Get());
        item->Init(goal, goals.GetCount(goal));
        // The number of items so far serves as the index. It is read before this one is added, so
        // the first gets place 0 and a goal that was passed over leaves no gap.
        item->transform->SetLocalPosition((isInEditor ? ItemPlaceForMaptool : ItemPlace)(_items.Count(), count));
        _items.Set(goal, item);
    }
}

void MissionItemUI::Clear() {
    for (auto& [goal, item] : _items)
        if (item) GameObject::Destroy(Ref<GameObject>(item->gameObject));
    _items.Clear();
}

Ref<MissionItem> MissionItemUI::Find(int type) const { return _items.Get(MissionManager::ConvertMissionType(type)); }
