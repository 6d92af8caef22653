#include "puzzle/cycle/special/PointAttackChildBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"

COMPONENT(PointAttackChildBlock);

void PointAttackChildBlock::Animate(int animationType) {
    using namespace EBlockAnimationType;
    static const BlockStateNames STATES("FX1_eventblockchild_");
    if (!_animator) return;
    if (animationType == EXPLODE_LV_1) _isCasted = _isMoving = false;
    if (_isMoving || (_isCasted && animationType != MOVE)) return;
    if (EBlockAnimationTypeUtil::IsExplosionAnimation(animationType)) animationType = EXPLOSION_DEFAULT;
    if (animationType == CUTION_HORIZONTAL) animationType = CUTION_VERTICAL;
    if (animationType == MOVE) _isMoving = true;
    if (animationType == CAST) _isCasted = true;
    _animator->Animate(STATES[animationType]);
}
