/*
 * Moves a ladder of numbered shelves past the player's row as the likes of the run grow. Init
 * takes or makes the row and lays out the first shelves; after that UpdateUserPoint only stores
 * likes, and UpdateTable starts the routine that compares them with the next goal and climbs. The
 * shelves hang in _scrollRect, while the row hangs in the view itself, so the two are moved
 * separately. _lastScrollPos is the place the scroll is heading for, and shelves that end up below
 * the window return to a pool.
 */
#include "stage/tube/InGameEveryoneTubeNewRecordView.h"

#include <algorithm>

#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/tube/InGameEveryoneTubeNewRecordFloorCell.h"
#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"

COMPONENT(InGameEveryoneTubeNewRecordView);

static constexpr Vector3 SIZE_ON_LADDER{0.9f, 0.9f, 0.9f};

void InGameEveryoneTubeNewRecordView::Describe(Fields& field) { FIELDS(field, _scrollRect, _cellPoolContainer); }

void InGameEveryoneTubeNewRecordView::Init(Ref<PrefabEveryoneTubeInGameRankerCell> userCell) {
    if (userCell) TakeUserCell(userCell);
    else CreateUserCell();
    _userProfileCell->DisplayIdleAnimation();

    while (int(_floorCellPool.size()) < FLOOR_CELL_PRELOAD_COUNT) {
        _floorCellPool.push_back(GetNewFloorCell());
        _floorCellPool.back()->gameObject->SetActive(false);
    }
    // The points come from the row, so the row has to exist before the goals are worked out.
    _userPoint = _userProfileCell->Point();
    // The goal lies strictly above the present likes: 250 gives 100 * (2 + 1) = 300, and 200 gives
    // 300 too.
    _nextGoalPoint = FLOOR_CELL_POINT_GAP * (_userPoint / FLOOR_CELL_POINT_GAP + 1);
    // Without likes there is nothing to run past, so only the shelves above are laid out.
    if (_userPoint < 1) AddFloorsAbove();
    else DisplayInitialScrollMotion();
}

// The player's row

void InGameEveryoneTubeNewRecordView::CreateUserCell() {
    using Row = PrefabEveryoneTubeInGameRankerCell;
    _userProfileCell = Template::LoadFor<Row>(Row::PREFAB_PATH)->Instantiate<Row>(transform);
    _userProfileCell->ShowAsMine();
    _userProfileCell->transform->SetLocalScale(SIZE_ON_LADDER);
    _userProfileCell->RectTransform().SetAnchoredPosition({0, USER_PROFILE_INITIAL_POS_Y});
}

// It comes from where it stood in the race.
void InGameEveryoneTubeNewRecordView::TakeUserCell(Ref<PrefabEveryoneTubeInGameRankerCell> userCell) {
    _userProfileCell = userCell;
    userCell->SetUserRank("1");
    // Motions left over from the race would pull against the two that start below.
    Tween::Kill(*userCell->transform);
    Tween::Kill(userCell->RectTransform());
    userCell->transform->SetParent(transform);
    Tween::Scale(*userCell->transform, SIZE_ON_LADDER, 0.5);
    Tween::MoveAnchored(userCell->RectTransform(), {0, USER_PROFILE_INITIAL_POS_Y}, 1);
}

void InGameEveryoneTubeNewRecordView::SetMyRank(int rank) {
    _userProfileCell->SetUserRank(rank == -1 ? "" : Text::From(rank));
}

void InGameEveryoneTubeNewRecordView::SetMyCellVisible(bool visible) {
    _userProfileCell->gameObject->SetActive(visible);
}

void InGameEveryoneTubeNewRecordView::UpdateUserPoint(int likes) {
    _userPoint = likes;
    _userProfileCell->UpdateUserPoint(likes);
}

Ref<Transform> InGameEveryoneTubeNewRecordView::GetUserProfileTransform() const {
    return _userProfileCell ? _userProfileCell->transform : nullptr;
}

int InGameEveryoneTubeNewRecordView::GetMyPoint() const { return _userProfileCell ? _userProfileCell->Point() : 0; }

// Shelves

InGameEveryoneTubeNewRecordView::Floor InGameEveryoneTubeNewRecordView::GetNewFloorCell() {
    using Shelf = InGameEveryoneTubeNewRecordFloorCell;
    return Template::LoadFor<Shelf>(Shelf::PREFAB_PATH)->Instantiate<Shelf>(_cellPoolContainer.Get());
}

void InGameEveryoneTubeNewRecordView::AddNewFloorCell(float posY, int count) {
    // The pool can run dry: the opening motion needs 10 + 5 shelves, and 10 are preloaded.
    const Floor floor = _floorCellPool.empty() ? GetNewFloorCell() : _floorCellPool.back();
    if (!_floorCellPool.empty()) _floorCellPool.pop_back();
    floor->transform->SetParent(_scrollRect.Get(), Transform::EKeep::LOCAL);
    floor->RectTransform().SetAnchoredPosition({0, posY});
    floor->gameObject->SetActive(true);
    floor->SetText(count);
    _activeFloorCells.push_back(floor);
}

// With a next goal of 300 the shelves are 300 to 700, at heights 50, 120, 190, 260 and 330. The
// uppermost is remembered because Co_UpdateCells stacks new ones on it.
void InGameEveryoneTubeNewRecordView::AddFloorsAbove() {
    for (int i = 0; i < FLOOR_COUNT_ABOVE; ++i)
        AddNewFloorCell(FLOOR_CELL_FIRST_POS + FLOOR_CELL_GAP_DISTANCE * float(i),
                        _nextGoalPoint + FLOOR_CELL_POINT_GAP * i);
    _lastFloorCell = _activeFloorCells.back();
}

// The ladder runs past, from the first likes to the present ones: 9, 10, 20, 30 ... Shelves without a number end it.
void InGameEveryoneTubeNewRecordView::DisplayInitialScrollMotion() {
    static constexpr int FLOORS_BELOW = 10;
    int step = _userPoint > 100 ? 100 : _userPoint > 10 ? 10 : 1;
    // Rounded down to a whole step. 250 likes give 200, 100, 90, 80 and so on down to 20; 12 give
    // 10, 9, 8 down to 1; 5 give 5 to 1 and then five blank shelves.
    int shown = _userPoint - _userPoint % step;
    for (int i = 1; i <= FLOORS_BELOW; ++i) {
        AddNewFloorCell(FLOOR_CELL_FIRST_POS - FLOOR_CELL_GAP_DISTANCE * float(i), shown);
        while (step > 0 && shown <= step) step /= 10;
        // Once step has fallen to 0 there is no smaller number to show, and -1 makes SetText leave
        // the label blank.
        shown = step > 0 ? shown - step : -1;
    }
    AddFloorsAbove();

    _isInitialScrollMotionDisplaying = true;
    Vector3 place = _scrollRect->LocalPosition();
    // The ladder starts 700 too high, so the tenth shelf down, at 50 - 700 = -650, stands at 50,
    // where the next goal comes to rest.
    place.y = _lastScrollPos + FLOOR_CELL_GAP_DISTANCE * FLOORS_BELOW;
    _scrollRect->SetLocalPosition(place);
    Tween::MoveLocalY(*_scrollRect, _lastScrollPos, 1).OnComplete([this] {
        PushInvisibleFloorCells();
        // Co_UpdateTable waits for this flag, so no climb moves the ladder before the opening
        // motion is over and its shelves are back in the pool.
        _isInitialScrollMotionDisplaying = false;
    });
}

// Judges by the resting place of the scroll, not by where it is now, so it has to run after the
// motion; earlier, shelves still in sight would vanish. At scroll 0 the shelves at -20 and -90
// stay and the one at -160 goes.
void InGameEveryoneTubeNewRecordView::PushInvisibleFloorCells() {
    std::erase_if(_activeFloorCells, [this](const Floor& floor) {
        if (floor->RectTransform().AnchoredPosition().y + _lastScrollPos >= FLOOR_CELL_LOWEST_POS) return false;
        floor->gameObject->SetActive(false);
        floor->transform->SetParent(_cellPoolContainer.Get(), Transform::EKeep::LOCAL);
        _floorCellPool.push_back(floor);
        return true;
    });
}

// Climbing

void InGameEveryoneTubeNewRecordView::UpdateTable() {
    // One routine at a time is enough: it reads _userPoint anew in each round, so likes that come
    // during a climb are seen in the next.
    if (!_updateTableCoroutine) _updateTableCoroutine = StartRoutine(Co_UpdateTable());
}

Routine InGameEveryoneTubeNewRecordView::Co_UpdateTable() {
    while (true) {
        co_await LayerManager::it().EffectLayer()->WaitForFlyingSmallLikes();
        co_await Until([this] { return !_isInitialScrollMotionDisplaying; });
        if (_userPoint < _nextGoalPoint) co_return;
        // With 420 likes and a goal of 300 this is 120 / 100 + 1 = 2 shelves, and the goal becomes
        // 500. Reaching the goal exactly counts as one.
        const int passed = (_userPoint - _nextGoalPoint) / FLOOR_CELL_POINT_GAP + 1;
        _nextGoalPoint += FLOOR_CELL_POINT_GAP * passed;
        co_await Co_UpdateCells(passed);
    }
}

// The row leaps up, at most three shelves, and the ladder takes it back down.
Routine InGameEveryoneTubeNewRecordView::Co_UpdateCells(int count) {
    static constexpr int HIGHEST_LEAP = 3;
    // As many shelves are added on top as are passed, so the number above the player stays the
    // same.
    for (int i = 0; i < count; ++i) {
        AddNewFloorCell(_lastFloorCell->RectTransform().AnchoredPosition().y + FLOOR_CELL_GAP_DISTANCE,
                        _lastFloorCell->Point() + FLOOR_CELL_POINT_GAP);
        _lastFloorCell = _activeFloorCells.back();
    }

    const float leap = FLOOR_CELL_GAP_DISTANCE * float(std::min(count, HIGHEST_LEAP));
    PrefabEveryoneTubeInGameRankerCell& row = *_userProfileCell;
    row.DisplayOvertakeAnimation();
    Tween::Scale(*row.transform, {1, 1, 1}, 0.25).Ease(EEase::IN_QUART);
    Tween::MoveAnchored(row.RectTransform(), {0, USER_PROFILE_INITIAL_POS_Y + leap}, 0.25).Ease(EEase::IN_QUART);
    co_await Seconds(0.25);
    Tween::Scale(*row.transform, SIZE_ON_LADDER, 0.1).Ease(EEase::IN_QUART);
    co_await Seconds(0.1);

    // The ladder moves by the full count even where the leap was shorter: five shelves scroll 350,
    // while the row has leapt only 210.
    _lastScrollPos -= FLOOR_CELL_GAP_DISTANCE * float(count);
    Tween::MoveLocalY(*_scrollRect, _lastScrollPos, SCROLL_TIME).Ease(EEase::IN_OUT_EXPO).OnUpdate([this, leap](float) {
        // The row has to be moved by hand, as it is no child of the scroll. With a leap of 210 and
        // 350 to scroll it stays up for the first 140, then sinks along with the shelves to its
        // usual place.
        const float stillToScroll = _scrollRect->LocalPosition().y - _lastScrollPos;
        _userProfileCell->RectTransform().SetAnchoredPosition(
            {0, USER_PROFILE_INITIAL_POS_Y + std::min(leap, stillToScroll)});
    });
    // The extra 0.2 seconds let the scroll finish before shelves are pooled and before another
    // round moves the row.
    co_await Seconds(SCROLL_TIME + 0.2);
    PushInvisibleFloorCells();
}
