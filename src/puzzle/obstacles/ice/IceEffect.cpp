/*
 * Shows a single ice effect over a cell, either breaking or shining. Both ways first place and
 * switch on the object, then rebind the animator so that nothing of the previous clip remains. The
 * effect doesn't time its own end: whoever displays it has to hand it back, and DisplayForCaching
 * reports through its callback when that may happen.
 */
#include "puzzle/obstacles/ice/IceEffect.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "sound/SoundManager.h"

COMPONENT(IceEffect);

static constexpr int THICKEST_ANIMATED = 3;  // level

void IceEffect::Describe(Fields& field) { FIELDS(field, _animator, _mainImage, _nextLevelImage); }

void IceEffect::SetPosition(Transform& container, int cell) {
    gameObject->SetActive(true);
    transform->SetParent(&container, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
}

void IceEffect::Display(Transform& container, int cell, int oldType, int newType) {
    const bool isLast = oldType == EBoardTileType::ICE_LV_1;
    SoundManager::Instance().PlaySFX(isLast ? "Block_Ice_Remove" : "Block_Snow_Remove");
    SetPosition(container, cell);
    _mainImage->sprite = BoardTilePainter::GetSprite(std::to_string(oldType));
    // When the last level breaks nothing lies beneath, so newType isn't looked up and may be -1.
    _nextLevelImage->sprite = isLast ? nullptr : BoardTilePainter::GetSprite(std::to_string(newType));
    DisplayEffect(oldType);
}

// Thicker ice only cracks audibly.
void IceEffect::DisplayEffect(int oldType) {
    _animator->Rebind();
    // This relies on the ice types being numbered in a row: the type one above ICE_LV_1 gives 2
    // and plays explode2. From level 4 on, the animator stays as Rebind left it.
    const int level = oldType - EBoardTileType::ICE_LV_1 + 1;
    if (level <= THICKEST_ANIMATED) _animator->Play(Text::Format("FX1_blockwall2_ice_explode{0}", level));
}

void IceEffect::DisplayIdle(Transform& container, int cell) {
    SetPosition(container, cell);
    _animator->Rebind();
    _animator->Play("FX1_blockwall2_ice_idle1");
}

void IceEffect::DisplayForCaching(std::function<void()> onShown) {
    gameObject->SetActive(true);
    StartRoutine(Co_DisplayForCaching(std::move(onShown)));
}

Routine IceEffect::Co_DisplayForCaching(std::function<void()> onShown) {
    // The position is set directly, without SetPosition, as no cell or container is involved.
    transform->SetLocalPosition(EffectPool::OFF_SCREEN);
    DisplayEffect(EBoardTileType::ICE_LV_1);
    co_await Seconds(1);
    onShown();
}

void IceEffect::Clear() {
    _animator->Stop();
    gameObject->SetActive(false);
}
