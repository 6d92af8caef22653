/*
 * Flies one heart from a board cell to the player's row and reports its likes on arrival. Display
 * picks a random place, size and look, then starts Co_Move, which fades the heart in while it
 * rises and then moves it along a Bezier curve. SetBezierPoints fixes the first three points of
 * the curve at take-off; the end point is read from the row in each frame, so the heart still
 * arrives when the row has moved.
 */
#include "stage/tube/EveryoneTubeLikeChildEffect.h"

#include <cmath>

#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/InGameEveryoneTubeUI.h"

COMPONENT(EveryoneTubeLikeChildEffect);

void EveryoneTubeLikeChildEffect::Describe(Fields& field) { FIELDS(field, _renderer, _looks); }

void EveryoneTubeLikeChildEffect::Display(int cell, Ref<Transform> destination, int likes, int effectLevel,
                                          float riseTime, float flyingTime, OnMoved onMoved) {
    const float radius = float(Random::Int(30, 70)), angle = Random::Float(160, 380);  // in radians: any direction
    const Vector2 place = Coordinate::ToBlockPosition(cell) + Vector2(std::cos(angle), std::sin(angle)) * radius;
    transform->SetLocalPosition(place);
    // Random::Int leaves out its upper bound, so this is an even choice between 0 and 1. The pick
    // from _looks relies on the same rule to stay inside the list, which must not be empty.
    transform->SetLocalScale(Random::Int(0, 2) ? 0.45f : 0.35f);
    _renderer->sprite = _looks.at(std::size_t(Random::Int(0, int(_looks.size()))));
    _renderer->SetAlpha(0);
    StartRoutine(Co_Move(destination, likes, effectLevel, riseTime, flyingTime, std::move(onMoved)));
}

Routine EveryoneTubeLikeChildEffect::Co_Move(Ref<Transform> destination, int likes, int effectLevel, float riseTime,
                                             float flyingTime, OnMoved onMoved) {
    static constexpr float FADE_TIME = 0.4f;
    // Level 1 rises by 70 and level 2 by 80; level 0 takes the 50 at the end.
    const float height = effectLevel == 1 ? 70 : effectLevel == 2 ? 80 : 50;
    Tween::Fade(*_renderer, 1, FADE_TIME);
    Tween::MoveLocalY(*transform, transform->LocalPosition().y + height, riseTime).Ease(EEase::LINEAR);
    co_await Seconds(riseTime);

    _flyBezierTime = 0;
    SetBezierPoints(transform->LocalPosition(), destination ? destination->Position() : transform->Position());
    while (_flyBezierTime < 1) {
        co_await NextFrame();
        // The row can vanish during the flight. The present row is then looked up and flown to;
        // without one the loop ends early, and the heart settles and reports its likes where it
        // is.
        if (!destination) {
            const auto& race = LayerManager::it().InGameUI()->EveryoneTubeUI();
            destination = race ? race->GetUserProfileTransform() : nullptr;
            if (!destination) break;
        }
        // The cap makes the last step land exactly on the row. With a flyingTime of 0.5 and frames
        // of 0.02 seconds, each frame adds 0.04.
        _flyBezierTime = std::min(1.0f, _flyBezierTime + float(Time::delta) / flyingTime);
        const Vector2 row = destination->Position();
        transform->SetLocalPosition(
            FlyingPath::Bezier3(_bezierPoints[0], _bezierPoints[1], _bezierPoints[2], row, _flyBezierTime));
    }
    PlaySettleEffect(destination);
    if (onMoved) onMoved(this, likes);
}

// Swings to one side at the start, and to the other at the end.
void EveryoneTubeLikeChildEffect::SetBezierPoints(Vector2 from, Vector2 to) {
    // From x 0 to x 300 the middle points lie at 100 and 200, shifted 10 to 29 up or down to
    // opposite sides.
    const float side = Random::Int(0, 2) ? 1.0f : -1.0f, third = (to.x - from.x) / 3;
    _bezierPoints[0] = from;
    _bezierPoints[1] = {from.x + third, from.y + side * float(Random::Int(10, 30))};
    _bezierPoints[2] = {from.x + 2 * third, to.y - side * float(Random::Int(10, 30))};
}

void EveryoneTubeLikeChildEffect::PlaySettleEffect(const Ref<Transform>& destination) const {
    if (destination) EffectPool::it().Play(EInGameEffect::BLOCK_SETTLE, *destination, {}, "FX1_blocksettle1");
    else
        EffectPool::it().Play(EInGameEffect::BLOCK_SETTLE, *LayerManager::it().EffectLayer()->transform,
                              transform->LocalPosition(), "FX1_blocksettle1");
}
