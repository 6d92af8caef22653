#pragma once

#include "core/QORBehaviour.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "puzzle/goals/MissionManager.h"

// One goal on the panel: its picture and its count, or a tick once it is met.
class MissionItem : public QORBehaviour {
public:
    void Init(int goal, int count);

    void UpdateCount(int count);              // `count` more were collected
    void AddFloatingMissionCount(int count);  // `count` more have appeared, for a goal that can grow

    int GetCount() const { return _totalCount - _currentCount; }  // left to collect, as shown
    int GetCurrentUICount() const { return _currentCount; }       // collected, or of a growing goal: left

    // The picture of a goal.
    static Ref<Sprite> GetIcon(int goal);

    void Describe(Fields& field) override;

private:
    void UpdateDynamicMissionCount(int count);
    void ShowCount(Label& label, int count);
    void AdjustTextPosition();
    void Finish();

    Ref<GameObject> OBJ_missionCount;
    Ref<Image> IMG_mission, IMG_clear;
    Ref<Label> TXT_currentCount, TXT_totalCount, TXT_onlyRemainCount;

    int _goal = -1;
    int _currentCount = 0, _totalCount = 0;
    EInGameMissionDisplayType _displayType = EInGameMissionDisplayType::NORMAL;
};
