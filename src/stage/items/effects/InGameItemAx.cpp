/*
 * Shows an ax swing that can be played again and again. Play puts the figure beside the cell and
 * starts Co_Attack, which swings, shakes the camera, stirs the blocks around the cell and ends in
 * Clear. _targetIndex doubles as the busy mark, being -1 at rest.
 */
#include "stage/items/effects/InGameItemAx.h"

#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameItemAx);

void InGameItemAx::Describe(Fields& field) { FIELDS(field, _animator); }

void InGameItemAx::Play(int cell, bool flipX) {
    SoundManager::Instance().PlaySFX("Item_Axe_Throw");
    _targetIndex = cell;
    const float side = flipX ? -1 : 1;
    // Flipped, side is -1: the figure stands one block width to the left and is mirrored.
    transform->SetLocalPosition({Coordinate::ToBlockPosition(cell) + Vector2(side * GameConfig::BLOCK_WIDTH, 0), 0});
    transform->SetLocalScale({side, 1, 1});
    gameObject->SetActive(true);
    StartRoutine(Co_Attack());
}

Routine InGameItemAx::Co_Attack() {
    _animator->Animate("FX1_itemax1_hit1");
    co_await Seconds(SWING_TIME);
    Tween::PunchPosition(*Camera::Main()->transform, {0, 5, 0}, SHAKE_TIME);  // it takes over from an earlier shake
    LayerManager::it().BlockLayer()->DisplayTensionAround(_targetIndex);
    co_await Seconds(FOLLOW_THROUGH_TIME);
    Clear();
}

void InGameItemAx::Clear() {
    _targetIndex = -1;
    gameObject->SetActive(false);
}
