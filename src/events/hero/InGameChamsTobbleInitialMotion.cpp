#include "events/hero/InGameChamsTobbleInitialMotion.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameChamsTobbleInitialMotion);

void InGameChamsTobbleInitialMotion::Describe(Fields& field) { FIELDS(field, _skeleton); }

Ref<InGameChamsTobbleInitialMotion> InGameChamsTobbleInitialMotion::Create() {
    return Template::LoadFor<InGameChamsTobbleInitialMotion>(PREFAB_PATH_INITIAL)
        ->Instantiate<InGameChamsTobbleInitialMotion>(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get());
}

void InGameChamsTobbleInitialMotion::DisplayComingIn() { StartRoutine(Co_DisplayComingIn()); }

Routine InGameChamsTobbleInitialMotion::Co_DisplayComingIn() {
    constexpr float OFF_SCREEN = 30000;
    transform->SetLocalPosition({OFF_SCREEN, 0, 0});
    _skeleton->Play(LABEL_NAME_IN);
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
    SoundManager::Instance().PlaySFX("Champion_Ingame_Appear_1");
    transform->SetLocalPosition({-130, -30, 0});
    co_await Seconds(0.34);
    _skeleton->Play(LABEL_NAME_READY, true);
}

void InGameChamsTobbleInitialMotion::DisplayAttackMotion(std::function<void()> onComplete) {
    StartRoutine(Co_Display(std::move(onComplete)));
}

Routine InGameChamsTobbleInitialMotion::Co_Display(std::function<void()> onComplete) {
    co_await BlockStableJudgeManager::RunStableCheck(this, 0);
    _skeleton->Play(LABEL_NAME_ATTACK);
    co_await Seconds(0.6);
    SoundManager::Instance().PlaySFX("Champion_Ingame_Appear_2");
    co_await Seconds(1.2);
    onComplete();
}
