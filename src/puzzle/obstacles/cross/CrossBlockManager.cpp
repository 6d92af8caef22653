/*
 * Turns a removed or thrown block into a flight and settles what happens when it lands. Add gets a
 * carrier, lets the target finder choose a cell and sends the carrier off. The carrier then calls
 * back to be counted, to ask for a new target on its way and to report its hit. Init must run
 * before the first Add, because it makes the finder, which also keeps the claims that flights in
 * the air have on cells.
 */
#include "puzzle/obstacles/cross/CrossBlockManager.h"

#include <utility>

#include "puzzle/BoardConfig.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"
#include "stage/events/InGameEventManager.h"

void CrossBlockManager::Init() {
    _activeObjects.clear();
    _throwers.clear();
    _targetFinder = std::make_unique<CrossBlockTargetFinder>();
}

void CrossBlockManager::Clear() {
    _targetFinder = nullptr;
    _throwers.clear();
    // The list is emptied before the walk, so nothing that a carrier does on its way out can
    // change what is being walked.
    for (const Ref<CrossBlockDeliverer>& deliverer : std::exchange(_activeObjects, {})) {
        if (!deliverer) continue;
        if (InGameManagerHandler::it().RemoveAll()) GameObject::Destroy(deliverer->gameObject);
        else deliverer->PushBackToPool();
    }
}

void CrossBlockManager::Add(Ref<Block> target, float addX, float addY) {
    static constexpr float SECONDS_TO_REFILL = GameConfig::DELAY_SLIDING_BLOCK + 0.1f;
    const bool isCross = target->Type() == EBlockType::SPECIAL_CROSS;
    const int index = target->Index();
    Transform& effectLayer = *LayerManager::it().EffectLayer()->transform;
    // Read before the carrier's Init, which sets the block's own position to zero.
    const Vector3 position = target->transform->LocalPosition() + Vector3(addX, addY);

    const Ref<CrossBlockDeliverer> deliverer = InGameObjectPoolManager::it().CrossBlockDelivererFactory().GetObject();
    deliverer->transform->SetParent(&effectLayer, Transform::EKeep::LOCAL);
    deliverer->transform->SetLocalPosition(position);
    deliverer->Init(target, addX, addY);
    // Has to be known before the target is chosen below, since a painted start makes plain blocks
    // on a paint goal worth hitting.
    deliverer->SetHasPaint(LayerManager::it().BoardLayer()->HasPaintAt(index));

    // What stands beside a cross block goes with it.
    const auto removing = isCross ? IndexUtil::GetCross4Indice(index) : std::vector<int>();
    deliverer->Fly(_targetFinder->GetAttackTarget(deliverer->HasPaint(), removing));
    if (isCross) EffectPool::it().Play(EInGameEffect::CAN_BLOCK_CAST, effectLayer, position, "FX1_blockcross1_castfx1");
    target->SlideOnThis(SECONDS_TO_REFILL);
}

bool CrossBlockManager::IsAttackableIndex(int index) const {
    return _targetFinder && _targetFinder->IsAttackableTarget(index);
}

CrossBlockTargetInfo CrossBlockManager::GetNewTarget(const CrossBlockDeliverer& deliverer) {
    // Without the neighbours of the start, which count only for the first choice.
    return _targetFinder->GetAttackTarget(deliverer.HasPaint());
}

void CrossBlockManager::AddActiveObject(CrossBlockDeliverer& deliverer) { _activeObjects.push_back(&deliverer); }

// The next volley may aim at the same cells again.
void CrossBlockManager::RemoveActiveObject(CrossBlockDeliverer& deliverer) {
    std::erase(_activeObjects, &deliverer);
    // Until the last one has left, claims stay, also those on cells that a carrier has since
    // turned away from.
    if (_activeObjects.empty() && _targetFinder) _targetFinder->ClearCurrentTarget();
}

// Chosen by the block that was carried, not by the one that is hit. A thrown child shows nothing
// outside the two events, and Christmas wins if both run.
static void DisplayHit(int blockType, int index) {
    const auto play = [index](EInGameEffect effect, const char* state) {
        EffectPool::it().Play(effect, *LayerManager::it().EffectLayer()->transform, Coordinate::ToBlockPosition(index),
                              state);
    };
    const InGameEventManager& events = InGameEventManager::it();
    static constexpr const char* CHILD_STATE = "FX1_EventBlockChildEffect_explode1_anim";
    switch (blockType) {
        case EBlockType::SPECIAL_CROSS: return play(EInGameEffect::CAN_BLOCK_EXPLOSION, "FX1_blockcross1_explode1");
        case EBlockType::SPECIAL_PIZZA_PIECE: return play(EInGameEffect::PIZZA_BLOCK_EXPLOSION, "explode");
        case EBlockType::SPECIAL_POINT_ATTACKER_CHILD:
            if (events.IsChristmasEventRunning()) play(EInGameEffect::CHRISTMAS_BLOCK_EXPLOSION, CHILD_STATE);
            else if (events.IsSpringEventRunning()) play(EInGameEffect::SPRING_BLOCK_EXPLOSION, CHILD_STATE);
            return;
        default: return;
    }
}

void CrossBlockManager::OnAttacked(CrossBlockDeliverer& deliverer, int index) {
    DisplayHit(deliverer.TargetType(), index);
    // Given back even when the block has gone in the meantime, or the cell would look taken to the
    // next flight.
    if (_targetFinder) _targetFinder->RemoveCurrentTarget(index);
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
    if (!block || block->IsRemoving() || !EBlockTypeUtil::IsAttackableByCrossBlock(block->Type())) return;
    ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    // The obstacle takes the hit instead of the block.
    if (obstacles.HasLockingBlockObstacleAt(index)) return obstacles.AttackLockingBlockObstacleAt(index);
    BlockRemovalManager::it().RemoveAt(index, EBlockRemovalType::CROSS_BLOCK_ATTACK, deliverer.HasPaint());
}
