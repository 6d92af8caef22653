#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class InGameEveryoneTubeNewRecordFloorCell;
class PrefabEveryoneTubeInGameRankerCell;

// Where nobody is ahead, the player climbs a ladder instead: a shelf for every hundred likes.
class InGameEveryoneTubeNewRecordView : public QORBehaviour {
public:
    void Init(Ref<PrefabEveryoneTubeInGameRankerCell> userCell);  // the row from the race; null makes a new one
    void SetMyRank(int rank);                                     // -1 for a run without a ranking
    void SetMyCellVisible(bool visible);

    void UpdateUserPoint(int likes);  // the sum of the run
    void UpdateTable();               // lets the row climb, once all flying likes have landed
    bool IsTableUpdating() const { return bool(_updateTableCoroutine); }
    Ref<Transform> GetUserProfileTransform() const;
    int GetMyPoint() const;

    void Describe(Fields& field) override;

private:
    using Floor = Ref<InGameEveryoneTubeNewRecordFloorCell>;

    static constexpr int FLOOR_CELL_PRELOAD_COUNT = 10;
    static constexpr int FLOOR_COUNT_ABOVE = 5;
    static constexpr int FLOOR_CELL_POINT_GAP = 100;  // likes
    static constexpr float FLOOR_CELL_FIRST_POS = 50;
    static constexpr float FLOOR_CELL_GAP_DISTANCE = 70;
    static constexpr float FLOOR_CELL_LOWEST_POS = -100;  // of those that can still be seen
    static constexpr float USER_PROFILE_INITIAL_POS_Y = -60;
    static constexpr float SCROLL_TIME = 0.7f;

    void CreateUserCell();
    void TakeUserCell(Ref<PrefabEveryoneTubeInGameRankerCell> userCell);
    void AddFloorsAbove();
    void AddNewFloorCell(float posY, int count);
    Floor GetNewFloorCell();
    void DisplayInitialScrollMotion();
    void PushInvisibleFloorCells();

    Routine Co_UpdateTable();
    Routine Co_UpdateCells(int count);

    Ref<Transform> _scrollRect, _cellPoolContainer;
    std::vector<Floor> _floorCellPool, _activeFloorCells;
    Floor _lastFloorCell;  // the uppermost
    Ref<PrefabEveryoneTubeInGameRankerCell> _userProfileCell;
    int _userPoint = 0, _nextGoalPoint = 0;
    float _lastScrollPos = 0;
    bool _isInitialScrollMotionDisplaying = false;
    RoutineHandle _updateTableCoroutine;
};
