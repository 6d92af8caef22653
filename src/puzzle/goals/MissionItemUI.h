#pragma once

#include "core/QORBehaviour.h"
#include "engine/values/OrderedMap.h"
#include "puzzle/goals/MissionItem.h"

// The column of goals on the panel. Baby blocks share the item of their goal.
class MissionItemUI : public QORBehaviour {
public:
    void InitMissionUI();  // an item for each goal of the stage
    void Clear();

    Ref<MissionItem> Find(int type) const;  // null for what is no goal

    void Describe(Fields& field) override;

private:
    Ref<Transform> _container;                 // its own place when the scene names none
    OrderedMap<int, Ref<MissionItem>> _items;  // by goal
};
