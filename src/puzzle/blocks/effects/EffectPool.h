#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "puzzle/blocks/effects/EffectAnimation.h"

// Plays the short effects of a stage, and keeps those that are over for the next time. It outlives the stages.
//
//   EffectPool::it().Play(EInGameEffect::BLOCK_SWIPE, *transform, Coordinate::ToBlockPosition(cell),
//                         "FX1_blockswipe1");
//   EffectPool::it().Play("Prefabs/…/FX1_plum_explode1", *transform, Coordinate::ToBlockPosition(cell), "explode");
class EffectPool : public Object {
public:
    using Callback = EffectAnimation::Callback;
    using OnEvent = EffectAnimation::Callback;

    static EffectPool& it();

    void Init() {}
    void Clear();  // the end of a stage

    // Makes as many as are lacking. For caching, the last one is shown off screen for a while, so that its first use
    // doesn't stall.
    static constexpr Vector3 OFF_SCREEN{5000, 5000, -1000};
    void Preload(PlayableEffect kind, int count, bool displayForCaching = true, float secondsToPool = 2);

    // Plays a state at a place within the parent. None for an effect without a template.
    static constexpr int UPRIGHT = -1;  // an angle that means no rotation, like 0
    Ref<EffectAnimation> Play(PlayableEffect kind, Transform& parent, Vector3 position, std::string_view state,
                              int degrees = 0, Callback onEnd = {}, OnEvent onEvent = {});
    Ref<EffectAnimation> Play(PlayableEffect kind, int maxLoopCount, Transform& parent, Vector3 position,
                              std::string_view state, int degrees = 0, Callback onEnd = {}, OnEvent onEvent = {});
    Ref<EffectAnimation> GetEffect(PlayableEffect kind);  // for a caller that plays it by itself

    void ReturnPool(Ref<EffectAnimation> effect);  // nothing for one that lies in the pool
    void RemoveActiveEffect(Ref<EffectAnimation> effect) { std::erase(_activeEffects, effect); }
    void DestroyEffect(Ref<EffectAnimation> effect);
    void DestroyAll(bool removesCachedData);  // destroys the pooled effects

private:
    Ref<EffectAnimation> Pop(PlayableEffect kind);
    Ref<EffectAnimation> CreateEffect(PlayableEffect kind, Transform* parent);
    void Push(EffectAnimation& effect);
    Routine Co_WaitAndPushPool(Ref<EffectAnimation> effect, float seconds);

    std::map<std::string, std::vector<Ref<EffectAnimation>>, std::less<>> _effects;  // by template: a stack
    std::vector<Ref<EffectAnimation>> _activeEffects;
};
