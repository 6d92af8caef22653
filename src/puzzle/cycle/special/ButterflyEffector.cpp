#include "puzzle/cycle/special/ButterflyEffector.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Tween.h"
#include "engine/objects/Transform.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"

void ButterflyEffector::Init(Ref<Transform> container) {
    _container = container;
    _rainbows.clear();
    EffectPool::it().Preload(EInGameEffect::RAINBOW_BULLET, 10);
    EffectPool::it().Preload(EInGameEffect::RAINBOW_BLOCK_SHOCK, 10);
}

void ButterflyEffector::Clear() {
    for (Rainbow& rainbow : _rainbows) ClearAnimations(rainbow);
    _rainbows.clear();
}

ButterflyEffector::Rainbow* ButterflyEffector::Find(int srcIndex) {
    const auto rainbow = std::ranges::find(_rainbows, srcIndex, &Rainbow::srcIndex);
    return rainbow == _rainbows.end() ? nullptr : &*rainbow;
}

void ButterflyEffector::PrepareRainbowLinkEffect(int srcIndex) {
    if (!Find(srcIndex)) _rainbows.push_back({srcIndex, {}});
}

void ButterflyEffector::DisplayRainbowLinkEffect(int srcIndex, int dstIndex) {
    LayerManager::it().BlockLayer()->Effector()->StartRoutine(Co_DisplayRainbowLinkEffect(srcIndex, dstIndex));
}

void ButterflyEffector::ClearRainbowAnimation(int srcIndex) {
    Rainbow* rainbow = Find(srcIndex);
    if (!rainbow) return;
    ClearAnimations(*rainbow);
    std::erase_if(_rainbows, [srcIndex](const Rainbow& other) { return other.srcIndex == srcIndex; });
}

void ButterflyEffector::ClearAnimations(Rainbow& rainbow) {
    for (const Ref<EffectAnimation>& shock : std::exchange(rainbow.shocks, {}))
        if (shock) shock->EndFrame();
}

Routine ButterflyEffector::Co_DisplayRainbowLinkEffect(int srcIndex, int dstIndex) {
    static constexpr float FLIGHT = 0.3f, STAY = 0.8f;  // seconds
    const Vector2 destination = Coordinate::ToBlockPosition(dstIndex);
    const int degrees = int(IndexUtil::GetAngleBetween(srcIndex, dstIndex) - 90);  // the butterfly is drawn flying up
    const Ref<EffectAnimation> bullet =
        EffectPool::it().Play(EInGameEffect::RAINBOW_BULLET, EffectAnimation::ENDLESS, *_container,
                              Coordinate::ToBlockPosition(srcIndex), "FX1_blockrainbow1_bullet1", degrees);
    SoundManager::Instance().PlaySFX("SpecialBlock6_Launch");
    if (bullet) {
        Tween::Scale(*bullet->transform, {1, 1, 1}, FLIGHT).From({0.5f, 0.5f, 0.5f});
        Tween::MoveLocal(*bullet->transform, destination, FLIGHT).Ease(EEase::LINEAR);
    }
    co_await Seconds(FLIGHT);

    if (const Ref<Block> target = LayerManager::it().BlockLayer()->GetBlockAt(dstIndex)) {
        target->Animate(EBlockAnimationType::SHOCK);
        DisplayShock(srcIndex, destination);
    }
    co_await Seconds(STAY);
    if (!bullet) co_return;
    bullet->maxLoopCount = 0;
    bullet->EndFrame();
}

// It lasts until its blocks go, or until its own animation ends.
void ButterflyEffector::DisplayShock(int srcIndex, Vector2 position) {
    Rainbow* rainbow = Find(srcIndex);
    if (!rainbow) return;
    const auto shock =
        EffectPool::it().Play(EInGameEffect::RAINBOW_BLOCK_SHOCK, 0, *_container, position, "FX1_block1_shockfx1");
    if (!shock) return;
    rainbow->shocks.push_back(shock);
    shock->callback = WhileThere(*this, [this, srcIndex, shock] {
        if (Rainbow* rainbow = Find(srcIndex)) std::erase(rainbow->shocks, shock);
    });
}
