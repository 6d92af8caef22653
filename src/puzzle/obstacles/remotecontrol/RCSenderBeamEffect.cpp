/*
 * Draws a beam between two cells by stretching one picture. Activate places it at the sender with
 * no width and starts two tweens: one stretches it to full length in half the time, the other
 * moves its tail to the receiver and then calls onEnd. Clear kills the tweens of the transform.
 */
#include "puzzle/obstacles/remotecontrol/RCSenderBeamEffect.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

COMPONENT(RCSenderBeamEffect);

void RCSenderBeamEffect::Describe(Fields& field) { FIELDS(field, _animator); }

void RCSenderBeamEffect::Activate(int srcIndex, int dstIndex, std::function<void()> onEnd) {
    _animator->Rebind();
    _animator->Play(STATE_NAME);

    const Vector2 start = Coordinate::ToBlockPosition(srcIndex), end = Coordinate::ToBlockPosition(dstIndex);
    const Vector2 way = end - start;
    // One cell takes 0.2 s, one and a half take 0.3 s, and two or more take the limit of 0.4 s.
    const float seconds =
        std::clamp(way.Length() / GameConfig::BLOCK_WIDTH * TIME_PER_CELL, TIME_PER_CELL, MAX_MOVING_TIME);
    transform->SetParent(LayerManager::it().BlockLayer()->Effector()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(start);
    transform->SetLocalRotation(ToDegrees(std::atan2(way.y, way.x)));
    transform->SetLocalScale({0, 1, 1});

    // Its position is its tail; its head never passes the receiver.
    Tween stretch = Tween::Scale(*transform, {way.Length() / EFFECT_WIDTH, 1, 1}, seconds / 2);
    // Once the picture is longer than the way left, its width follows that way. For a way of 128
    // the full scale is 2; with the tail 64 from the end it is cut to 1.
    const auto endAtReceiver = [this, end, stretch](float) mutable {
        const float rest = (end - Vector2(transform->LocalPosition())).Length() / EFFECT_WIDTH;
        if (rest > transform->LocalScale().x) return;
        stretch.Kill();
        transform->SetLocalScale({rest, 1, 1});
    };
    Tween::MoveLocal(*transform, end, seconds)
        .Ease(EEase::IN_CIRC)
        .OnUpdate(endAtReceiver)
        .OnComplete(std::move(onEnd));
}

void RCSenderBeamEffect::Clear() { Tween::Kill(*transform); }
