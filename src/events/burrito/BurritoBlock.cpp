#include "events/burrito/BurritoBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "sound/SoundManager.h"

COMPONENT(BurritoBlock);

void BurritoBlock::InitData(int index, int type) {
    SpecialBlock::InitData(index, type);
    StopIdling();
    StartRoutine(Co_AnimateIdle(), "Co_AnimateIdle");
}

void BurritoBlock::Clear() {
    StopIdling();
    SpecialBlock::Clear();
}

void BurritoBlock::Remove(const RemovalRecord& source) {
    SoundManager::Instance().PlaySFX("SpecialBlock4_Remove");
    SpecialBlock::Remove(source);
}

// It wobbles, wobbles and hops.
Routine BurritoBlock::Co_AnimateIdle() {
    for (int count = 1; !IsRemoving(); ++count) {
        const bool hops = count % 3 == 0;
        Animate(hops ? EBlockAnimationType::IDLE2 : EBlockAnimationType::IDLE);
        co_await Seconds(hops ? 3 : 1);
    }
}

void BurritoBlock::Animate(int animationType) {
    using namespace EBlockAnimationType;
    if (animationType >= TENSION_TYPE_3 && animationType <= TENSION_NORMAL) return;
    if (animationType >= TENSION_TYPE_2_TOP && animationType <= TENSION_TYPE_2_LEFT)
        animationType = TENSION_TYPE_1_TOP + 2 * (animationType - TENSION_TYPE_2_TOP);
    if (animationType == HINT_CENTER) StopIdling();
    SpecialBlock::Animate(animationType);
}
