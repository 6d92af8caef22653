/*
 * Shows an item's picture, repeated on its glow layers, then sends it in one hop to a target while
 * it grows, shrinks and fades. Show sets picture, scale and colour; JumpTo starts the hop, the
 * scaling routine and a timer for the baker side by side.
 */
#include "stage/tube/EveryoneTubeNormalItemEffect.h"

#include "data/ItemIdsData.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/InGameEveryoneTubeUI.h"

COMPONENT(EveryoneTubeNormalItemEffect);

void EveryoneTubeNormalItemEffect::Describe(Fields& field) { FIELDS(field, _renderer, _glowRenderer, _animator); }

void EveryoneTubeNormalItemEffect::Show(const ItemIdsData& item) {
    // A jump ends at scale 0.8 and half faded, so scale and colour are set anew for the next item.
    transform->SetLocalScale(1);
    _renderer->sprite = item.GetSpriteImage(true);
    _renderer->color = {};
    for (const Ref<SpriteRenderer>& glow : _glowRenderer) glow->sprite = _renderer->sprite;
    _animator->Play("EveryoneTubeNormalItemEffect_show1");
}

void EveryoneTubeNormalItemEffect::JumpTo(Vector3 target, float seconds) {
    static constexpr float HEIGHT = 15;
    Tween::Jump(*transform, target, HEIGHT, 1, seconds);
    StartRoutine(Co_Scale(seconds));
    // The baker reacts shortly before the landing: in a hop of 1 second, after 0.8.
    Invoke(0.8 * seconds, PleaseTheBaker);
}

Routine EveryoneTubeNormalItemEffect::Co_Scale(float seconds) {
    const double half = seconds / 2;
    Tween::Scale(*transform, {1.1f, 1.1f, 1.1f}, half);
    co_await Seconds(half);
    Tween::Scale(*transform, {0.8f, 0.8f, 0.8f}, half);
    Tween::Fade(*_renderer, 0.5f, half);
}

void EveryoneTubeNormalItemEffect::PleaseTheBaker() {
    if (const auto& race = LayerManager::it().InGameUI()->EveryoneTubeUI())
        race->DisplayPibboSpineAnimationByEffectLevel(2);
}
