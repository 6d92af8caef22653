/*
 * Takes one bunny through its states with timers. HideAndEscape chooses a way and lets it duck;
 * EscapeTo then switches it off and asks the controller, which answers with HopTo and later
 * KeepEscaping, or with Settle. The cycle ends in Settle, from where it shows itself, waits unseen
 * or is caught. A catch can cut in at any point, so the steps of the flight that run after a delay
 * first check for CAPTURED.
 */
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"

#include <utility>

#include "core/SortingLayerName.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/GoalJump.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/obstacles/bunnies/BushBunnyHidingPosFinder.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

COMPONENT(BushBunnyObject);
static const bool loadsBunnies = StageSheets::Add(
    "bunnies", [](const StageData& stage) { return stage.missionObjectData.bushBunnyData.bunnyCount > 0; });

static BushBunnyController* Bunnies() { return MissionBlockManager::it().BushBunnyController(); }

void BushBunnyObject::Describe(Fields& field) { FIELDS(field, _animationHandler, _bunnyMask); }

// The bushes are not there yet, so the stage tells how thick they will be.
void BushBunnyObject::Init(int cell) {
    _status = EBushBunnyStatus::IDLE;
    transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
    // This only places the bunny. Its way is empty after Clear, so HopTo asks no bush to shake.
    HopTo(cell);
    const bool isSeen = StageDataManager::it().stageData.GetBlockDataAt(cell) == EBlockType::BUSH_LV_1;
    gameObject->SetActive(isSeen);
    if (!isSeen) return;
    ShowMask();
    Animate("Idle_1");
}

void BushBunnyObject::Clear() {
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    // A cell left in _nextIndexToHide would keep other bunnies out of that bush, and an old turn
    // could stop this one from fleeing when it is used again.
    _nextIndexToHide = _appearedTurn = -1;
    _wayToHide.clear();
    _bunnyMask->sprite = nullptr;
    for (const Ref<Renderer>& renderer : std::exchange(_changedRenderer, {}))
        renderer->SetSortingLayer(SortingLayerName::DEFAULT);
    // The handle must be emptied as well as stopped, since OnCatched does nothing while it is set.
    StopRoutine(std::exchange(_flyRoutine, {}));
    CancelInvokes();
}

void BushBunnyObject::PushBackToPool() {
    if (Bunnies()) InGameObjectPoolManager::it().PushBunnyObject(this);
    else GameObject::Destroy(gameObject);
}

// In its bush

void BushBunnyObject::Animate(std::string_view motion) {
    _animationHandler->Play("FX1_Bunny_0_" + std::string(motion));
}

void BushBunnyObject::AnimateBush(int animationType) const {
    if (const Ref<Block> bush = LayerManager::it().BlockLayer()->GetBlockAt(_index)) bush->Animate(animationType);
}

void BushBunnyObject::ShowMask() { _bunnyMask->sprite = InGameResourceManager::it().GetSprite("blocks_211_mask"); }

void BushBunnyObject::Appear() {
    if (_status == EBushBunnyStatus::CAPTURED) return;
    gameObject->SetActive(true);
    _status = EBushBunnyStatus::APPEARING;
    SoundManager::Instance().PlaySFX("Block_Grass_RabbitAppear");
    if (LayerManager::it().BlockLayer()->GetBlockTypeAt(_index) != EBlockType::BUSH_LV_1) return;
    Animate("Appear");
    CancelInvokes();
    // Until this timer fires the status is APPEARING, so a move within these 0.8 seconds doesn't
    // scare the bunny.
    Invoke(0.8, [this] { SetIdle1Status(); });
    Invoke(0.33, [this] { ShowMask(); });  // when the thicker bush has fallen off
}

// Keeps the count of used turns, which HideAndEscape compares with the current one. A bunny that
// appears at count 7 can flee once the count is 8.
void BushBunnyObject::SetAppearTurn() { _appearedTurn = InGameController::Instance().TurnCounter()->UsedTurn(); }

void BushBunnyObject::SetIdle1Status() {
    if (_status == EBushBunnyStatus::CAPTURED) return;
    Animate("Idle_1");
    _status = EBushBunnyStatus::IDLE;
}

void BushBunnyObject::AnimateIdle2() {
    if (_status != EBushBunnyStatus::IDLE) return;
    AnimateBush(EBlockAnimationType::SHAKE_IDLE);
    Animate("shake_idle");
    CancelInvokes();
    // The status stays IDLE during the wiggle, so the bunny can still flee. HideAndEscape then
    // cancels this timer, which would otherwise cut into the ducking motion.
    Invoke(0.7, [this] { Animate("Idle_1"); });
}

// Its flight

void BushBunnyObject::HideAndEscape(const std::vector<int>& removingIndice) {
    const bool hasJustAppeared = _appearedTurn == InGameController::Instance().TurnCounter()->UsedTurn();
    if (hasJustAppeared || _status != EBushBunnyStatus::IDLE) return;
    // An old target would count as taken in the search that follows.
    _nextIndexToHide = -1;
    _wayToHide = BushBunnyHidingPosFinder(*Bunnies(), removingIndice).Find(_index);
    if (_wayToHide.empty()) return;

    // A way of 12, 13 becomes the next cell 12 and the rest 13. The next cell is set at once, not
    // after the ducking, so that bunnies asked later in the same loop leave it alone.
    _nextIndexToHide = _wayToHide.front();
    _wayToHide.erase(_wayToHide.begin());
    AnimateBush(EBlockAnimationType::DISAPPEAR);
    _status = EBushBunnyStatus::HIDING;
    Animate("Disappear");
    CancelInvokes();
    // The cell is read when the timer fires, so a change by FollowBushes in the meantime counts.
    Invoke(HIDING_TIME, [this] { EscapeTo(_nextIndexToHide); });
    SoundManager::Instance().PlaySFX("Block_Grass_RabbitHide");
}

void BushBunnyObject::EscapeTo(int cell) {
    if (_status == EBushBunnyStatus::CAPTURED) return;
    gameObject->SetActive(false);
    _bunnyMask->sprite = nullptr;
    // This has to come before MoveBunny, which may call Settle at once, and that sets the status
    // and the visibility anew.
    _status = EBushBunnyStatus::ESCAPE;
    Bunnies()->MoveBunny(*this, cell);
}

void BushBunnyObject::HopTo(int cell) {
    _index = cell;
    transform->SetLocalPosition({Coordinate::ToBlockPosition(cell), -1});
    // Only a bush on the way shakes here. The last one is left to Settle, which chooses the motion
    // by its level.
    if (MoveMore()) AnimateBush(EBlockAnimationType::SHAKE);
}

void BushBunnyObject::KeepEscaping() {
    if (_status == EBushBunnyStatus::CAPTURED) return;
    if (!MoveMore()) return Settle();
    _nextIndexToHide = _wayToHide.front();
    _wayToHide.erase(_wayToHide.begin());
    EscapeTo(_nextIndexToHide);
}

void BushBunnyObject::Settle() {
    if (_status == EBushBunnyStatus::CAPTURED) return;
    _status = EBushBunnyStatus::SETTLE;
    _nextIndexToHide = -1;
    const int type = LayerManager::it().BlockLayer()->GetBlockTypeAt(_index);
    // The bush went while the bunny was on its way, so it counts as caught in this cell.
    if (!EBlockTypeUtil::IsBushBlock(type)) return Bunnies()->CatchBunny(_index);
    // In a thicker bush it stays switched off, with the status SETTLE, until Appear is called.
    if (type != EBlockType::BUSH_LV_1) return AnimateBush(EBlockAnimationType::SHAKE);

    gameObject->SetActive(true);
    _status = EBushBunnyStatus::APPEARING;
    // It has just come out again, so it sits out the rest of this turn.
    SetAppearTurn();
    AnimateBush(EBlockAnimationType::APPEAR);
    ShowMask();
    Animate("Appear");
    CancelInvokes();
    Invoke(1, [this] { SetIdle1Status(); });
    SoundManager::Instance().PlaySFX("Block_Grass_RabbitAppear");
}

// Between the two ends of a waterway it is under water.
void BushBunnyObject::FollowBushes(const std::function<int(int cell)>& newCellOf, float seconds) {
    const int from = std::exchange(_index, newCellOf(_index));
    // The target and the rest of the way move along with the bushes, so a flight that has begun
    // still ends in the bush it was meant for.
    if (_nextIndexToHide >= 0) _nextIndexToHide = newCellOf(_nextIndexToHide);
    for (int& cell : _wayToHide) cell = newCellOf(cell);
    if (_index == from) return;

    const Vector3 place(Coordinate::ToBlockPosition(_index), -1);
    // A step to a cell beside it is a slide. Over a longer way the bunny shrinks for half the
    // time, changes place at scale zero, where the jump can't be seen, and grows for the other
    // half.
    if (IndexUtil::IsCrossAdjacentIndex(from, _index)) {
        Tween::MoveLocal(*transform, place, seconds);
        return;
    }
    Tween::Scale(*transform, {}, seconds / 2).OnComplete(WhileThere(*this, [this, place, seconds] {
        transform->SetLocalPosition(place);
        Tween::Scale(*transform, {1, 1, 1}, seconds / 2);
    }));
}

// Caught

void BushBunnyObject::OnCatched() {
    // A second catch would start another flight and report to the goal twice.
    if (_flyRoutine) return;
    // It may be caught while it is switched off, in a thick bush or between hops.
    gameObject->SetActive(true);
    _status = EBushBunnyStatus::CAPTURED;
    CancelInvokes();
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(Coordinate::ToBlockPosition(_index));
    SoundManager::Instance().PlaySFX("Block_Grass_RabbitFind");
    SoundManager::Instance().PlaySFX("Block_Grass_RabbitSurprise");
    Animate("Remove");
    _flyRoutine = StartRoutine(Co_FlyToMissionUI());
}

Routine BushBunnyObject::Co_FlyToMissionUI() {
    const GoalJump jump(*transform, EBlockType::BUSH_BUNNY, _index);
    // The goal is told at the start, along with the time until the bunny lands: a jump of 0.7
    // seconds makes 1.7 with the surprise.
    MissionManager::it().UpdateMission(EBlockType::BUSH_BUNNY, SURPRISE_TIME + jump.Seconds());
    co_await Seconds(SURPRISE_TIME);

    if (jump.Goal()) {
        Animate("Move");
        // The renderers are kept so that Clear can put them back on the default layer.
        _changedRenderer = _animationHandler->ChangeSortingLayerInChildren(SortingLayerName::EFFECT);
        jump.Start();
        co_await Seconds(jump.Seconds());

        SoundManager::Instance().PlaySFX("Mission_Block_Rabbit");
        transform->SetParent(jump.Goal().Get());
        Animate("settle1");
        co_await Seconds(SETTLE_TIME);
    }
    // It leaves the list before it goes back, or Clear of the controller would return it a second
    // time. The controller may be gone by now, hence the test.
    if (Bunnies()) Bunnies()->RemoveFlyingBunny(*this);
    PushBackToPool();
}
