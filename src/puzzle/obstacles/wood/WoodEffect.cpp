#include "puzzle/obstacles/wood/WoodEffect.h"

#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

COMPONENT(WoodEffect);

void WoodEffect::Describe(Fields& field) { FIELDS(field, _animator, _mainImage, _nextLevelImage); }

void WoodEffect::Display(int cell, int oldType, int newType, std::function<void()> onShown) {
    gameObject->SetActive(true);
    transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    _mainImage->sprite = BlockPainter::GetSprite(oldType);
    CancelInvokes();
    Invoke(SECONDS, std::move(onShown));

    if (oldType == EBlockType::WOOD_LV_1) return DisplayRemovalEffect();
    _nextLevelImage->sprite = BlockPainter::GetSprite(newType);
    DisplayExplodeEffect();
}

void WoodEffect::DisplayForCaching() {
    transform->SetLocalPosition(EffectPool::OFF_SCREEN);
    DisplayRemovalEffect();
}

void WoodEffect::PlayEffect(std::string_view state) {
    gameObject->SetActive(true);
    _animator->Rebind();
    _animator->Play(state);
}

void WoodEffect::Clear() {
    _animator->Stop();
    _animator->Rebind();
    gameObject->SetActive(false);
    CancelInvokes();
}
