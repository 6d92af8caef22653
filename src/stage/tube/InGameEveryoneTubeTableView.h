#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"

class Image;
class Label;
class PrefabEveryoneTubeInGameRankerCell;

namespace ServerDatas {
struct TubeInfo;
}

// The race of a run against the records of this season, in a window of five rows. The player's row is the lowest; with
// enough likes it climbs over those ahead, and the list follows. The player's own record is one of them.
class InGameEveryoneTubeTableView : public QORBehaviour {
public:
    using TubeInfo = std::shared_ptr<ServerDatas::TubeInfo>;
    using Ranking = std::vector<TubeInfo>;

    void Init(const Ranking& ranking);  // the best first

    void UpdateUserPoint(int likes);  // the sum of the run
    void UpdateTable();               // lets the row climb, once all flying likes have landed
    bool IsTableUpdating() const { return bool(_updateTableCoroutine); }
    Ref<Transform> GetUserProfileTransform() const;

    // Also after the list has been left for the ladder of records. Without a list: none, 0, or -1.
    int GetRank() const { return _userCurrentListIndex + 1; }
    int GetMyPoint() const;
    int GetUserOldRank() const;  // of the player's record from before this run
    TubeInfo GetAheadUserTubeInfo() const { return GetTubeInfoByIndex(_userCurrentListIndex - 1); }
    TubeInfo GetBehindUserTubeInfo() const { return GetTubeInfoByIndex(_userCurrentListIndex + 1); }
    TubeInfo GetTubeInfoByIndex(int index) const;

    void Describe(Fields& field) override;

private:
    using Cell = Ref<PrefabEveryoneTubeInGameRankerCell>;

    static constexpr int CELL_PRELOAD_COUNT = 10;
    static constexpr int VISIBLE_CELL_COUNT_IN_LIST = 5;
    static constexpr int USER_CELL_MAX_JUMP_COUNT = 3;  // rows by which the player's moves; the rest is scrolled
    static constexpr float CELL_GAP_DISTANCE = 66;
    static constexpr float CELL_FIRST_POS = -280;  // of the lowest row, the player's
    static constexpr float FIRST_RANK_CELL_POS = CELL_FIRST_POS + (VISIBLE_CELL_COUNT_IN_LIST - 1) * CELL_GAP_DISTANCE;
    static constexpr float SHORT_LIST_FIRST_POS = -45;
    static constexpr float SCROLL_TIME = 0.7f;

    void Preload();
    int GetUserOldTubeInfoIndex() const;
    void CreateInitialCells();
    Cell CreateCell();
    Cell AddNewCell(float posY, int index);
    void CreateCellsOnTop(int count);

    int GetNextRank() const;
    Routine Co_UpdateTable();
    Routine Co_UpdateCells(int nextIndex);
    Routine Co_MoveUserProfile(int count);
    Routine Co_ScrollDown(int count);
    void MoveDownBelowRankers(PrefabEveryoneTubeInGameRankerCell& overtaken);
    Cell GetCellByTubeInfo(const TubeInfo& record) const;
    void UpdateRankList(int from, int to);
    void RemoveInvisibleCells();
    float RoomAbove() const;  // by which the list can still scroll down

    Ref<Transform> _scrollRect, _cellPoolContainer;
    Ref<Label> _txtGroupCount;
    Ref<Image> _imgTopScrollCover;

    Ranking _rankList;
    TubeInfo _userCurrentData;  // the run that is under way
    int _userCurrentListIndex = -1;
    float _lastScrollPos = 0;
    RoutineHandle _updateTableCoroutine;

    Cell _userProfileCell, _lastCell;  // the player's, and the uppermost
    int _lastCellIndex = 0;
    std::vector<Cell> _cellPool, _activeCells;
};
