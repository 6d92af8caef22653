/*
 * Chooses the heart animation by the number of likes. Levels 0 to 2 become clips 1 to 3: with the
 * default ranges, 50 likes play EveryoneTubeLikeEffect_idle2.
 */
#include "stage/tube/EveryoneTubeLikeEffect.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(EveryoneTubeLikeEffect);

void EveryoneTubeLikeEffect::Describe(Fields& field) { FIELDS(field, _animator); }

void EveryoneTubeLikeEffect::Show(int likes) {
    const int level = EveryoneTubeManager::it().GetEffectLevel(likes);
    _animator->Play(Text::Format("EveryoneTubeLikeEffect_idle{0}", level + 1));
}
