/*
 * Plays jelly animations on effects borrowed from two pools and hands each one back when its
 * animation reports the end. A spread takes a pair of effects, which stay listed in _activeEffects
 * until they finish or StopEffect cuts them short. Hits and shakes borrow from the same attack
 * pool but are not listed, so they never make a cell count as busy. Init has to run before
 * anything is shown, since it gives the pools their container.
 */
#include "puzzle/obstacles/jelly/JellyEffector.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

void JellyEffector::Init(Transform& container) {
    _attackEffects.Init(container);
    _explosionEffects.Init(container);
    _attackEffects.Preload(PRELOAD_COUNT);
    _explosionEffects.Preload(EXPLOSION_PRELOAD_COUNT);
}

void JellyEffector::Clear() {
    _activeEffects.clear();
    _attackEffects.Clear();
    _explosionEffects.Clear();
}

// Spreads

void JellyEffector::DisplayEffects(int source, int destination) {
    // Makes a separate callback for each effect, so either of the pair can finish first and leave
    // the list alone.
    const auto onComplete = [this](const Ref<JellyAttackEffect>& effect) {
        return WhileThere(*this, [this, effect] { DeactiveEffect(effect); });
    };
    const Ref<JellyAttackEffect> giver = _attackEffects.GetObject(), taker = _attackEffects.GetObject();
    if (!giver || !taker) return;

    const int type = LayerManager::it().BlockLayer()->GetBlockTypeAt(source);
    giver->DisplayCreatingAnimation(source, destination, type, onComplete(giver));
    taker->DisplayMoveAnimation(source, destination, onComplete(taker));
    _activeEffects.insert(_activeEffects.end(), {giver, taker});
}

void JellyEffector::DeactiveEffect(const Ref<JellyAttackEffect>& effect) {
    _attackEffects.Push(effect);
    std::erase(_activeEffects, effect);
}

void JellyEffector::StopEffect(int cell) {
    // Walks a copy, because DeactiveEffect erases from _activeEffects and would upset a loop over
    // the list itself.
    for (const Ref<JellyAttackEffect>& effect : std::vector(_activeEffects))
        if (effect->Index() == cell) DeactiveEffect(effect);
}

bool JellyEffector::HasActiveEffectAt(int cell) const {
    return std::ranges::any_of(_activeEffects, [cell](const auto& effect) { return effect->Index() == cell; });
}

// Hits

void JellyEffector::DisplayExplosionEffect(int cell, int type) {
    // A hit on level 2 plays only explode1; one on level 1 passes the check below and adds the
    // particles to explode2.
    if (type == EBlockType::JELLY_LV_2) DisplayAt(cell, "explode1");
    if (type != EBlockType::JELLY_LV_1) return;
    DisplayAt(cell, "explode2");
    DisplayExplosionParticle(cell);
}

void JellyEffector::DisplayShakeEffect(int cell, int type) {
    if (EBlockTypeUtil::IsJellyBlock(type)) DisplayAt(cell, type == EBlockType::JELLY_LV_1 ? "touch1" : "touch2");
}

void JellyEffector::DisplayAt(int cell, const std::string& label) {
    const Ref<JellyAttackEffect> effect = _attackEffects.GetObject();
    if (!effect) return;
    effect->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    effect->DisplayAnimation(label, WhileThere(*this, [this, effect] { _attackEffects.Push(effect); }));
}

void JellyEffector::DisplayExplosionParticle(int cell) {
    const Ref<JellyExplosionEffect> effect = _explosionEffects.GetObject();
    if (effect) effect->Show(cell, WhileThere(*this, [this, effect] { _explosionEffects.Push(effect); }));
}
