/*
 * Shows the ranking of a run and lets the player's row climb over everyone it has caught up with.
 * Init puts a record for the present run into the list and builds rows from it upwards.
 * UpdateUserPoint then changes that record, and UpdateTable starts a routine that finds the new
 * place, plays the flight and the scroll, and only then reorders the list. On reaching first place
 * the row goes to the view for new records. Rows come from a pool, and _lastScrollPos is the place
 * the scroll is heading for.
 */
#include "stage/tube/InGameEveryoneTubeTableView.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"

COMPONENT(InGameEveryoneTubeTableView);

void InGameEveryoneTubeTableView::Describe(Fields& field) {
    FIELDS(field, _scrollRect, _txtGroupCount, _cellPoolContainer, _imgTopScrollCover);
}

void InGameEveryoneTubeTableView::Init(const Ranking& ranking) {
    Preload();
    _rankList = ranking;
    const int oldIndex = GetUserOldTubeInfoIndex();
    _userCurrentData = std::make_shared<ServerDatas::TubeInfo>();
    // Without an old record the index is -1, and GetTubeInfoByIndex turns that into null.
    _userCurrentData->SetMyCurrentRecord(GetTubeInfoByIndex(oldIndex).get());
    if (oldIndex >= 0 && _rankList[std::size_t(oldIndex)]->cnt == "0") {  // the run takes the place of an empty record
        _userCurrentListIndex = oldIndex;
        _rankList[std::size_t(oldIndex)] = _userCurrentData;
    } else {
        // An old record with likes stays in the list as one more rival, and the run starts behind
        // everybody: in a list of five it gets index 5, and the label counts six.
        _userCurrentListIndex = int(_rankList.size());
        _rankList.push_back(_userCurrentData);
    }
    _txtGroupCount->SetText(Text::Format("{0}{1}", _rankList.size(), ProjectExtensions::Locale("COMMON_PEOPLE")));
    CreateInitialCells();
}

// The player's standing

InGameEveryoneTubeTableView::TubeInfo InGameEveryoneTubeTableView::GetTubeInfoByIndex(int index) const {
    return index >= 0 && index < int(_rankList.size()) ? _rankList[std::size_t(index)] : nullptr;
}

int InGameEveryoneTubeTableView::GetUserOldTubeInfoIndex() const {
    const auto old = std::ranges::find_if(_rankList, [](const TubeInfo& record) {
        // The run carries the same user id as the old record, so it has to be left out here.
        return record->user_id == ServerModel::Instance().user_id() && !record->IsMyCurrentRecord;
    });
    return old == _rankList.end() ? -1 : int(old - _rankList.begin());
}

int InGameEveryoneTubeTableView::GetUserOldRank() const {
    const int index = GetUserOldTubeInfoIndex();
    // Read from the list as it stands now, so the old rank grows by one once the run has passed
    // the old record.
    return index < 0 ? -1 : index + 1;
}

int InGameEveryoneTubeTableView::GetMyPoint() const {
    return _userCurrentData ? ExtensionMethod::IntValue(_userCurrentData->cnt) : 0;
}

Ref<Transform> InGameEveryoneTubeTableView::GetUserProfileTransform() const {
    return _userProfileCell ? _userProfileCell->transform : nullptr;
}

void InGameEveryoneTubeTableView::UpdateUserPoint(int likes) {
    if (!_userProfileCell) return Log::Warning("@##");
    // GetMyPoint and the search for the next rank read the record; the row only displays the
    // number.
    _userCurrentData->UpdateMyCount(likes);
    _userProfileCell->UpdateUserPoint(likes);
}

// Rows

InGameEveryoneTubeTableView::Cell InGameEveryoneTubeTableView::CreateCell() {
    using Row = PrefabEveryoneTubeInGameRankerCell;
    return Template::LoadFor<Row>(Row::PREFAB_PATH)->Instantiate<Row>(_cellPoolContainer.Get());
}

void InGameEveryoneTubeTableView::Preload() {
    while (int(_cellPool.size()) < CELL_PRELOAD_COUNT) {
        _cellPool.push_back(CreateCell());
        _cellPool.back()->gameObject->SetActive(false);
    }
}

InGameEveryoneTubeTableView::Cell InGameEveryoneTubeTableView::AddNewCell(float posY, int index) {
    const Cell cell = _cellPool.empty() ? CreateCell() : _cellPool.back();
    if (!_cellPool.empty()) _cellPool.pop_back();
    cell->transform->SetParent(_scrollRect.Get(), Transform::EKeep::LOCAL);
    cell->RectTransform().SetAnchoredPosition({0, posY});
    cell->gameObject->SetActive(true);
    const TubeInfo& record = _rankList[std::size_t(index)];
    cell->SetData(index + 1, record, record->IsMyCurrentRecord);
    // This is where the list learns which row is the player's; until then UpdateUserPoint only
    // logs a warning.
    if (record->IsMyCurrentRecord) _userProfileCell = cell;
    _activeCells.push_back(cell);
    return cell;
}

// A short list begins at the top. Of a longer one the player is at the bottom, and sees the next ones above.
void InGameEveryoneTubeTableView::CreateInitialCells() {
    const int count = std::min(VISIBLE_CELL_COUNT_IN_LIST, _userCurrentListIndex + 1);
    const bool isShort = int(_rankList.size()) < VISIBLE_CELL_COUNT_IN_LIST;
    for (int row = 0; row < count; ++row) {
        // Both ways go from the player upwards, so the last row made is the uppermost, which
        // _lastCell and _lastCellIndex need. With the run at index 3 of a short list the order is
        // 3, 2, 1, 0. Records behind the run get no row here.
        const int index = isShort ? count - 1 - row : _userCurrentListIndex - row;
        _lastCell = AddNewCell(isShort ? SHORT_LIST_FIRST_POS - CELL_GAP_DISTANCE * float(index)
                                       : CELL_FIRST_POS + CELL_GAP_DISTANCE * float(row),
                               index);
        _lastCellIndex = index;
    }
    _imgTopScrollCover->SetAlpha(_lastCellIndex == 0 ? 0 : 1);
}

// Adds one row for each place to be climbed, stopping at index 0. It reads the list by index and
// so has to run before UpdateRankList changes the order.
void InGameEveryoneTubeTableView::CreateCellsOnTop(int count) {
    for (; count > 0 && _lastCellIndex > 0; --count)
        _lastCell = AddNewCell(_lastCell->RectTransform().AnchoredPosition().y + CELL_GAP_DISTANCE, --_lastCellIndex);
}

// Looks a row up by its record, because ranks change while rows move. A record without a row gives
// null.
InGameEveryoneTubeTableView::Cell InGameEveryoneTubeTableView::GetCellByTubeInfo(const TubeInfo& record) const {
    const auto cell = std::ranges::find_if(_activeCells, [&](const Cell& it) { return it->TubeInfoData() == record; });
    return cell == _activeCells.end() ? nullptr : *cell;
}

// What the player has left behind and below the window goes back to the pool.
void InGameEveryoneTubeTableView::RemoveInvisibleCells() {
    std::erase_if(_activeCells, [this](const Cell& cell) {
        // Rows ahead of the player stay, and so do the first VISIBLE_CELL_COUNT_IN_LIST ranks,
        // which leaves a player near the top with rows beneath.
        if (cell == _userProfileCell || cell->Rank() < GetRank() || cell->Rank() <= VISIBLE_CELL_COUNT_IN_LIST)
            return false;
        cell->gameObject->SetActive(false);
        cell->transform->SetParent(_cellPoolContainer.Get(), Transform::EKeep::LOCAL);
        _cellPool.push_back(cell);
        return true;
    });
}

// Climbing

void InGameEveryoneTubeTableView::UpdateTable() {
    // A call during a climb starts nothing new; the running routine checks the likes again after
    // each round.
    if (!_updateTableCoroutine) _updateTableCoroutine = StartRoutine(Co_UpdateTable());
}

// Likes that land while the row climbs are for the next round.
Routine InGameEveryoneTubeTableView::Co_UpdateTable() {
    while (true) {
        co_await LayerManager::it().EffectLayer()->WaitForFlyingSmallLikes();
        const int next = GetNextRank();
        if (next >= _userCurrentListIndex) co_return;
        co_await Co_UpdateCells(next);
        // Anything above index 0 leads to another round. At 0 nobody is left to overtake, so the
        // row is handed over and the routine ends.
        if (next > 0) continue;
        LayerManager::it().InGameUI()->EveryoneTubeUI()->DisplayUserNewRecordView(_userProfileCell);
        co_return;
    }
}

// Whoever has as many likes is overtaken too.
int InGameEveryoneTubeTableView::GetNextRank() const {
    const int likes = GetMyPoint();
    // Relies on a list with the most likes first. In 90, 50, 30 and an own record of 50 the search
    // stops at index 1. It stops at the own record at the latest, so the player cannot drop.
    const auto next = std::ranges::find_if(_rankList, [&](const TubeInfo& record) {
        return record == _userCurrentData || ExtensionMethod::IntValue(record->cnt) <= likes;
    });
    return int(next - _rankList.begin());
}

Routine InGameEveryoneTubeTableView::Co_UpdateCells(int nextIndex) {
    const int count = _userCurrentListIndex - nextIndex;
    CreateCellsOnTop(count);
    _userProfileCell->UpdateRankGradually(_userCurrentListIndex, nextIndex);
    co_await Co_MoveUserProfile(count);
    co_await Co_ScrollDown(count);
    // The list is reordered only after both motions, because they find the overtaken rows by their
    // old indexes.
    UpdateRankList(_userCurrentListIndex, nextIndex);
    RemoveInvisibleCells();
}

// How far the list can still come down before its uppermost row stands in the place of the first
// rank; 0 when it is there already.
float InGameEveryoneTubeTableView::RoomAbove() const {
    return std::max(0.0f, _lastCell->RectTransform().AnchoredPosition().y + _lastScrollPos - FIRST_RANK_CELL_POS);
}

// The row lifts off, flies over those ahead and lands; they drop by one place. On a long way the list runs past below
// it.
Routine InGameEveryoneTubeTableView::Co_MoveUserProfile(int count) {
    static constexpr float LIFT = 15;
    // Places beyond the longest jump are covered by scrolling, as far as there is room. If the
    // limit were 3, overtaking 8 would scroll 5 and fly 3. The room is rounded to whole rows, so
    // that the row lands on a place.
    const int scrolled =
        std::min(std::max(0, count - USER_CELL_MAX_JUMP_COUNT), int(std::lround(RoomAbove() / CELL_GAP_DISTANCE)));
    PrefabEveryoneTubeInGameRankerCell& row = *_userProfileCell;
    row.DisplayOvertakeAnimation();
    Tween::Scale(*row.transform, {1.1f, 1.1f, 1.1f}, 0.3);
    row.transform->SetParent(transform);  // the window would cut its sides
    if (scrolled > 0) {
        _lastScrollPos -= CELL_GAP_DISTANCE * float(scrolled);
        Tween::MoveLocalY(*_scrollRect, _lastScrollPos, 0.5);
    }
    // Read after SetParent, since the position counts from the parent. Outside the scroll the row
    // is not carried along, so the scrolled places are taken off its flight.
    const float landing = row.RectTransform().AnchoredPosition().y + CELL_GAP_DISTANCE * float(count - scrolled);
    Tween::MoveAnchored(row.RectTransform(), {0, landing + LIFT}, 0.45);
    co_await Seconds(0.5);
    Tween::Scale(*row.transform, {1, 1, 1}, 0.1);
    Tween::MoveAnchored(row.RectTransform(), {0, landing}, 0.1);
    co_await Seconds(0.05);
    // From index 9 with a count of 5 these are the records 8 down to 4. Those without a row are
    // skipped.
    for (int i = 1; i <= count; ++i)
        if (const Cell overtaken = GetCellByTubeInfo(GetTubeInfoByIndex(_userCurrentListIndex - i)))
            MoveDownBelowRankers(*overtaken);
    co_await Seconds(0.1);
    // The landing takes 0.1 seconds and began 0.15 ago, so it is over before the parent changes.
    // Back in the list, the row is carried by the scroll that follows.
    row.transform->SetParent(_scrollRect.Get());
    Tween::PunchPosition(*row.transform, {0, 4}, 0.2);
}

void InGameEveryoneTubeTableView::MoveDownBelowRankers(PrefabEveryoneTubeInGameRankerCell& overtaken) {
    const float posY = overtaken.RectTransform().AnchoredPosition().y;
    Tween::MoveAnchored(overtaken.RectTransform(), {0, posY - CELL_GAP_DISTANCE}, 0.1);
    // The two parts last 0.07 + 0.03 = 0.1 seconds, as long as the drop.
    Tween::Sequence({Tween::Scale(*overtaken.transform, {0.9f, 0.9f, 0.9f}, 0.07),
                     Tween::Scale(*overtaken.transform, {1, 1, 1}, 0.03)});
    // Matches the shift by one index that UpdateRankList makes later.
    overtaken.SetOtherUserRank(Text::From(overtaken.Rank() + 1));
}

// Brings the player's row back down, as far as there is anybody above.
Routine InGameEveryoneTubeTableView::Co_ScrollDown(int count) {
    // Only the places flown over are left to scroll, as Co_MoveUserProfile has already moved
    // _lastScrollPos by the others.
    const float distance = std::min(RoomAbove(), CELL_GAP_DISTANCE * float(std::min(count, USER_CELL_MAX_JUMP_COUNT)));
    // The cover goes once the first rank is the uppermost row and this scroll uses up the room. It
    // is checked before the early return, so it also fades when there is nothing left to scroll,
    // and before _lastScrollPos changes what RoomAbove returns.
    if (_lastCellIndex == 0 && distance >= RoomAbove()) Tween::Fade(*_imgTopScrollCover, 0, SCROLL_TIME);
    if (distance <= 0) co_return;
    _lastScrollPos -= distance;
    Tween::MoveLocalY(*_scrollRect, _lastScrollPos, SCROLL_TIME).Ease(EEase::IN_OUT_EXPO);
    co_await Seconds(SCROLL_TIME + 0.1);
}

void InGameEveryoneTubeTableView::UpdateRankList(int from, int to) {
    // Moves one record up and the ones between down by one, keeping their order: from 4 to 1 turns
    // A B C D me into A me B C D. It needs to <= from.
    std::rotate(_rankList.begin() + to, _rankList.begin() + from, _rankList.begin() + from + 1);
    _userCurrentListIndex = to;
}
