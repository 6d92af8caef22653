/*
 * Turns what was collected of one goal into a number on the panel, and into a tick once nothing is
 * left. Init picks the display, and with it the meaning of _currentCount: for DYNAMIC it falls
 * from the total to 0, otherwise it climbs from 0 to the total. What flies here is announced with
 * Expect and then counted by Land, or by a timer if it doesn't arrive, and both end in
 * UpdateCount. FinishWhenComplete alone brings the tick, and holds it back while a landing is
 * outstanding.
 */
#include "puzzle/goals/MissionItem.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/stage/MissionData.h"
#include "sound/SoundManager.h"

COMPONENT(MissionItem);

namespace {

constexpr float CLEAR_IMAGE_Y_POS_DEFAULT = -13, CLEAR_IMAGE_Y_POS_DYNAMIC_TYPE = -21;
constexpr float PICTURE_PUNCH_TIME = 0.3f, TEXT_PUNCH_TIME = 0.2f;

// Landings may be 0.05 s apart while a text punch lasts 0.2 s, so one punch often cuts off
// another. Killing a tween midway would leave its scale behind, so the scale goes back to 1 before
// the next begins.
void Punch(Transform& place, float seconds) {
    Tween::Kill(place);
    place.SetLocalScale(1);
    Tween::PunchScale(place, {0.2f, 0.2f, 0.2f}, seconds);
}

}  // namespace

void MissionItem::Describe(Fields& field) {
    FIELDS(field, OBJ_missionCount, IMG_mission, IMG_clear, TXT_currentCount, TXT_totalCount, TXT_onlyRemainCount);
}

// Blocks, floors and hidden objects share one line of numbers, each range starting at its delta.
// The highest is tested first, because a hidden object's number would pass the test for floors
// too. TYPE_BOARD_TILE_DELTA + 3 gives "boardTiles_3".
Ref<Sprite> MissionItem::GetIcon(int goal) {
    std::string name;
    if (goal >= MissionData::TYPE_HIDDEN_OBJ_DELTA)
        name = "hiddenObjects_" + Text::From(goal - MissionData::TYPE_HIDDEN_OBJ_DELTA);
    else if (goal >= MissionData::TYPE_BOARD_TILE_DELTA)
        name = "boardTiles_" + Text::From(goal - MissionData::TYPE_BOARD_TILE_DELTA);
    else name = "blocks_" + Text::From(goal);
    return InGameResourceManager::it().GetSprite(name, "UI");
}

void MissionItem::Init(int goal, int count) {
    _goal = goal;
    _totalCount = count;
    _displayType = MissionManager::GetMissionDisplayType(goal);
    _currentCount = _displayType == EInGameMissionDisplayType::DYNAMIC ? count : 0;
    IMG_mission->sprite = GetIcon(goal);
    IMG_clear->SetEnabled(false);

    const bool isNormal = _displayType == EInGameMissionDisplayType::NORMAL;
    TXT_onlyRemainCount->gameObject->SetActive(!isNormal);
    TXT_currentCount->gameObject->SetActive(isNormal);
    TXT_totalCount->gameObject->SetActive(isNormal);
    TXT_onlyRemainCount->SetText(Text::From(count));
    TXT_currentCount->SetText("0");
    TXT_totalCount->SetText("/" + Text::From(count));
    if (isNormal) AdjustTextPosition();
}

Ref<MissionItem> MissionItem::Of(int goal) {
    const auto panel = LayerManager::it().InGameMissionUI();
    const auto place = panel ? panel->GetMissionItemTransform(goal) : nullptr;
    return place ? place->gameObject->GetComponent<MissionItem>() : nullptr;
}

// Each piece takes the next number, and its timer counts it only if fewer than that many have
// landed by then. With three expected and two landed, the timers of 1 and 2 do nothing and that of
// 3 calls Land.
void MissionItem::Expect(float secondsAtMost) { StartRoutine(Co_CountLostOne(++_expected, secondsAtMost)); }

// The board rests only when all is counted. So nobody waits for ever for a block that was taken away on its way.
Routine MissionItem::Co_CountLostOne(int number, float seconds) {
    co_await Seconds(seconds);
    if (_landed < number) Land();
}

// UpdateCount returns early when the count is full, without asking for the tick, so it is asked
// for here as well. With 5 needed and 6 on their way, the fifth landing fills the count but one is
// still expected; the sixth adds nothing and brings the tick.
void MissionItem::Land() {
    ++_landed;
    UpdateCount(1);
    FinishWhenComplete();  // it may have been complete while this one was still on its way
}

// Books a landing: the later of the wished time and _nextLanding, which then moves on by
// LANDING_GAP. Two that ask for 0.5 s at the same moment get 0.5 and 0.55. Each call takes a
// place, so ask once for each flight.
float MissionItem::SecondsUntilRoom(float seconds) {
    const double landing = std::max(Time::scene + seconds, _nextLanding);
    _nextLanding = landing + LANDING_GAP;
    return float(landing - Time::scene);
}

void MissionItem::UpdateCount(int count) {
    if (_displayType == EInGameMissionDisplayType::DYNAMIC) return UpdateDynamicMissionCount(count);
    if (_currentCount >= _totalCount) return;
    if (EBlockTypeUtil::IsFlickeringMissionBlock(_goal)) Punch(*IMG_mission->transform, PICTURE_PUNCH_TIME);

    // Capped at the total: at 9 of 10, an update of 3 stops at 10 and leaves 0 to collect.
    _currentCount = std::min(_totalCount, _currentCount + count);
    if (_displayType == EInGameMissionDisplayType::ONLY_REMAIN_VALUE) {
        ShowCount(*TXT_onlyRemainCount, GetCount());
    } else {
        ShowCount(*TXT_currentCount, _currentCount);
        AdjustTextPosition();
    }
    FinishWhenComplete();
}

// Counts down and stops at 0, where the number is hidden. Further updates are then ignored until
// AddFloatingMissionCount raises the count again.
void MissionItem::UpdateDynamicMissionCount(int count) {
    if (_currentCount == 0) return;
    _currentCount = std::max(0, _currentCount - count);
    TXT_onlyRemainCount->SetText(Text::From(_currentCount));
    if (_currentCount > 0) return;
    TXT_onlyRemainCount->gameObject->SetActive(false);
    FinishWhenComplete();
}

void MissionItem::AddFloatingMissionCount(int count) {
    if (_displayType == EInGameMissionDisplayType::NORMAL) return;
    _currentCount += count;
    TXT_onlyRemainCount->SetText(Text::From(_currentCount));
    if (_displayType != EInGameMissionDisplayType::DYNAMIC || _currentCount == 0) return;
    TXT_onlyRemainCount->gameObject->SetActive(true);  // there is more to collect again
    IMG_clear->SetEnabled(false);
}

void MissionItem::ShowCount(Label& label, int count) {
    label.SetText(Text::From(count));
    Punch(*label.transform, TEXT_PUNCH_TIME);
}

// A DYNAMIC goal holds what is left in _currentCount itself, the others as the difference to the
// total. A tick that is already on ends the call, so the sound plays once for each time the goal
// is met.
void MissionItem::FinishWhenComplete() {
    const int left = _displayType == EInGameMissionDisplayType::DYNAMIC ? _currentCount : GetCount();
    if (left > 0 || IsExpectingMore() || IMG_clear->IsEnabled()) return;
    IMG_clear->SetEnabled(true);
    Vector3 place = IMG_clear->transform->LocalPosition();
    place.y =
        _displayType == EInGameMissionDisplayType::NORMAL ? CLEAR_IMAGE_Y_POS_DEFAULT : CLEAR_IMAGE_Y_POS_DYNAMIC_TYPE;
    IMG_clear->transform->SetLocalPosition(place);
    SoundManager::Instance().PlaySFX("Mission_Block_Complete");
}

// Keeps both numbers together in the middle, whatever their digits.
void MissionItem::AdjustTextPosition() {
    // Rows go by the digits of the collected number, columns by those of the total: one, two, or
    // three and more. 7 of 25 reads row 0, column 1 and shifts by -7.5; at 10 of 25 the shift
    // becomes -2, which is why this runs again after each count.
    static constexpr float SHIFTS[3][3] = {{-2.5f, -7.5f, -11.5f}, {0, -2, -7}, {1.5f, 1.5f, -2.5f}};
    const auto digits = [](int count) { return count < 10 ? 0 : count < 100 ? 1 : 2; };
    OBJ_missionCount->transform->SetLocalPosition({SHIFTS[digits(_currentCount)][digits(_totalCount)], 0, 0});
}
