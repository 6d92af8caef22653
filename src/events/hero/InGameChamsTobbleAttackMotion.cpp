#include "events/hero/InGameChamsTobbleAttackMotion.h"

#include <algorithm>

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameChamsTobbleAttackMotion);

void InGameChamsTobbleAttackMotion::Describe(Fields& field) { FIELDS(field, _skeleton); }

Ref<InGameChamsTobbleAttackMotion> InGameChamsTobbleAttackMotion::Create() {
    const Ref<Template> plan = Template::Load(PREFAB_PATH);
    return plan ? plan->Instantiate<InGameChamsTobbleAttackMotion>(LayerManager::it().EffectLayer()->transform)
                : nullptr;
}

void InGameChamsTobbleAttackMotion::After(float seconds, std::function<void()> call) {
    StartRoutine(Co_After(seconds, std::move(call)));
}

Routine InGameChamsTobbleAttackMotion::Co_After(float seconds, std::function<void()> call) {
    co_await Seconds(seconds);
    call();
}

void InGameChamsTobbleAttackMotion::Display(Vector3 position, float rotation, InGameSplashAttackInfo::Size attackRange,
                                            float delay, std::function<void()> onComplete) {
    constexpr float OFF_SCREEN = 30000;
    const int width = std::min(attackRange.rows, attackRange.columns);
    transform->SetLocalScale(width == 1 ? 0.5f : width == 2 ? 0.75f : 1);
    transform->SetLocalPosition({OFF_SCREEN, 0, 0});
    StartRoutine(Co_Display(position, rotation, delay, std::move(onComplete)));
}

Routine InGameChamsTobbleAttackMotion::Co_Display(Vector3 position, float rotation, float delay,
                                                  std::function<void()> onComplete) {
    co_await Seconds(delay);
    _skeleton->Play(LABEL_NAME_ATTACK);
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
    SoundManager::Instance().PlaySFX("Champion_Ingame_Sliding_1");
    transform->SetLocalPosition(position);
    transform->SetLocalRotation(rotation);
    co_await Seconds(0.8);
    SoundManager::Instance().PlaySFX("Champion_Ingame_Crowd");
    co_await Seconds(0.54);
    onComplete();
}
