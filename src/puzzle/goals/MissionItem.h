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

    // What flies here is expected from the moment when it was collected, and counted when it lands. Several land one
    // after the other, so that each is seen to count, and the last one brings the tick.
    static Ref<MissionItem> Of(int goal);  // on the panel of the stage; null for what has no place there
    void Expect(float secondsAtMost);      // one that has not landed by then is counted without
    void Land();
    bool IsExpectingMore() const { return _landed < _expected; }
    float SecondsUntilRoom(float seconds);       // for a way that takes so long: when it may land
    static constexpr float LANDING_GAP = 0.05f;  // seconds

    int GetCount() const { return _totalCount - _currentCount; }  // left to collect, as shown
    int GetCurrentUICount() const { return _currentCount; }       // collected, or of a growing goal: left

    // The picture of a goal.
    static Ref<Sprite> GetIcon(int goal);

    void Describe(Fields& field) override;

private:
    void UpdateDynamicMissionCount(int count);
    void ShowCount(Label& label, int count);
    void AdjustTextPosition();
    void FinishWhenComplete();
    Routine Co_CountLostOne(int number, float seconds);

    Ref<GameObject> OBJ_missionCount;
    Ref<Image> IMG_mission, IMG_clear;
    Ref<Label> TXT_currentCount, TXT_totalCount, TXT_onlyRemainCount;

    int _goal = -1;
    int _currentCount = 0, _totalCount = 0;
    int _expected = 0, _landed = 0;
    double _nextLanding = 0;  // in the time of the scene
    EInGameMissionDisplayType _displayType = EInGameMissionDisplayType::NORMAL;
};
