/*
 * Carries out a spread, a hit or a removal of one jelly, while JellyBlockController decides when
 * and where it spreads. Attack waits until the target has settled, then swallows what is there and
 * puts a new jelly in its place. The callbacks of those who wait for the spread are kept in
 * _onSpread, and every way a spread can end, including Clear and Remove, has to take them out and
 * call them or pass them on. The still picture is hidden while an effect plays in its stead.
 */
#include "puzzle/obstacles/jelly/JellyBlock.h"

#include <utility>

#include "core/lists/RandomUtil.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/jelly/JellyBlockController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(JellyBlock);
static const bool loadsJelly = StageSheets::Add("jelly", EBlockType::JELLY_LV_1, EBlockType::JELLY_LV_2);

static BlockEffector& JellyEffects() { return *LayerManager::it().BlockLayer()->Effector(); }

void JellyBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _sprite);
}

void JellyBlock::ReInit(int index, int type) { InitData(index, type); }

void JellyBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    BlockPainter::Draw(_sprite, type);
    transform->SetLocalScale(SCALE);
}

void JellyBlock::Clear() {
    Block::Clear();
    _attackingIndex = -1;
    // A jelly cleared in the middle of a spread still answers, or whoever waits for it would never
    // go on.
    TakeSpreadCallbacks()();
}

// Spreading

void JellyBlock::Attack(int index, std::function<void()> onSpread) {
    _attackingIndex = index;
    if (onSpread) _onSpread.push_back(std::move(onSpread));
    StartRoutine(Co_Attack(index));
}

Routine JellyBlock::Co_Attack(int target) {
    // From here until the target has answered, the controller won't choose this jelly for another
    // spread.
    SetAttacking(true);
    co_await Seconds(DELAY_ATTACK);
    while (_appearance) co_await NextFrame();
    BlockLanding::EAnswer answer;
    do {
        co_await NextFrame();
        // The target was free when the controller chose it, but blocks may have moved since. It is
        // asked anew each frame, and any final answer other than FREE drops the spread; the
        // callbacks come all the same.
        answer = BlockLanding::Ask(target, EBlockTypeUtil::IsJellyAttackableType);
    } while (answer == BlockLanding::EAnswer::MOVING || BlockSlidingManager::it().IsAllStopped());
    // This ends before the new jelly is made. If the block is removed from here on, Remove only
    // answers the waiting callbacks and doesn't pass the spread to another jelly.
    SetAttacking(false);

    if (answer == BlockLanding::EAnswer::FREE) co_await Co_StartToAttack(target);
    TakeSpreadCallbacks()();
}

Routine JellyBlock::Co_StartToAttack(int target) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    JellyEffects().StopJellyEffect(Index());
    JellyEffects().DisplayJellyAttackEffect(Index(), target);

    if (const Ref<Block> swallowed = blocks.GetBlockAt(target)) {
        // The cell is emptied before the new jelly moves in. The swallowed block goes to the pool
        // half a second later, under the running effect.
        blocks.SetNullAt(target, swallowed, false);
        InGameObjectPoolManager::it().PushBlock(swallowed, DELAY_PUSH_SWALLOWED);
    }
    const auto jelly = Cast<JellyBlock>(InGameObjectPoolManager::it().GetBlockAt(target, EBlockType::JELLY_LV_1));
    blocks.SetBlockAt(target, jelly);
    jelly->WaitAndActive(EDirectionUtil::GetDirectionAToB(Index(), target));
    MissionManager::it().AddFloatingMissionType(EBlockType::JELLY_LV_1, 1);
    SoundManager::Instance().PlaySFX("Jelly_Split");

    co_await NextFrame();  // the effect comes into view two frames late
    co_await NextFrame();
    _sprite->SetVisible(false);
    co_await Seconds(SPREADING_TIME);
    _sprite->SetVisible(true);
}

// Co_Attack waits for this handle, so a new jelly that is told to spread first comes into view.
void JellyBlock::WaitAndActive(int direction) { _appearance = StartRoutine(Co_WaitAndActive(direction)); }

Routine JellyBlock::Co_WaitAndActive(int direction) {
    const bool isVertical = direction == EDirection::TOP || direction == EDirection::BOTTOM;
    const bool isHorizontal = direction == EDirection::LEFT || direction == EDirection::RIGHT;
    _sprite->SetVisible(false);
    // The wait depends on the direction from the old jelly to this one: 0.83 seconds for up or
    // down, 0.73 for left or right, 0.8 for anything else.
    co_await Seconds(isVertical ? 0.83 : isHorizontal ? 0.73 : 0.8);
    _sprite->SetVisible(true);
}

// All who wait for its spread, as one call.
std::function<void()> JellyBlock::TakeSpreadCallbacks() {
    // The list is emptied when this function is called, not when its result is. No callback can
    // therefore come twice, and one added in the meantime belongs to the next spread.
    return [callbacks = std::exchange(_onSpread, {})] {
        for (const auto& callback : callbacks) callback();
    };
}

// Hits

void JellyBlock::GetAttacked(const RemovalRecord& /*source*/) {
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    // Further hits are ignored until the current one has run its 0.4 seconds, so a jelly loses one
    // level per hit shown.
    if (!blocks || !blocks->Effector() || IsGettingAttack()) return;

    SetGettingAttack(true);
    StartRoutine(Co_GetAttacked());
    PlayRemoveSound();
}

Routine JellyBlock::Co_GetAttacked() {
    // The explosion comes before SetType because it has to show the level that was hit.
    JellyEffects().DisplayJellyExplosion(Index(), Type());
    if (JellyBlockController* controller = MissionBlockManager::it().JellyBlockController()) controller->OnJellyHit();
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    BlockPainter::Draw(_sprite, Type());
    _sprite->SetVisible(false);
    co_await Seconds(DELAY_GETTING_ATTACK);
    SetGettingAttack(false);
    _sprite->SetVisible(true);
}

void JellyBlock::Remove(const RemovalRecord& /*source*/) {
    // StopAllRoutines also ends Co_GetAttacked, which would have cleared this flag itself.
    SetGettingAttack(false);
    StopAllRoutines();
    _sprite->sprite = nullptr;
    JellyBlockController* controller = MissionBlockManager::it().JellyBlockController();
    if (controller) controller->OnJellyHit();
    JellyEffects().StopJellyEffect(Index());

    // Another jelly may take over a spread that hasn't begun.
    const bool wasAboutToSpread = IsAttacking();
    // Stopping Co_Attack left this set, which is how the line above could tell that the spread was
    // still pending. It must be off before Proliferate, which drops jellies that no longer attack
    // from its list.
    SetAttacking(false);
    // The controller spreads again only if a miss is still owed after OnJellyHit took one off.
    // Otherwise it calls the callbacks straight away.
    if (controller && wasAboutToSpread) controller->Proliferate(TakeSpreadCallbacks());
    else TakeSpreadCallbacks()();

    JellyEffects().DisplayJellyExplosion(Index(), Type());
    SlideOnThisAndPushBack(DELAY_ABOVE_BLOCK_SLIDING, DELAY_PUSH_BLOCK);
    PlayRemoveSound();
}

void JellyBlock::PlayRemoveSound() {
    SoundManager::Instance().PlaySFX(RandomUtil::GetRandomTrueFalse() ? "Jelly_Remove1" : "Jelly_Remove2");
}

// The player tugs at it

void JellyBlock::ShowNotSwappable(int /*source*/, int /*destination*/) {
    if (IsRemoving()) return;
    // A second tug starts the time afresh. Otherwise the first routine would bring the still
    // picture back while the new shake plays.
    _refusal.Stop();
    _refusal = StartRoutine(Co_DisplayNonSwappableAnimation());
}

Routine JellyBlock::Co_DisplayNonSwappableAnimation() {
    _sprite->SetVisible(false);
    JellyEffects().DisplayJellyShakeEffect(Index(), Type());
    co_await Seconds(REFUSAL_TIME);
    _sprite->SetVisible(true);
}
