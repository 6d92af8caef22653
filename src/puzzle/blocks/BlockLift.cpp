#include "puzzle/blocks/BlockLift.h"

#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"

void LiftToEffectLayer(Block& block, float depth) {
    const Vector2 place = block.transform->LocalPosition();
    block.transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    block.transform->SetLocalPosition({place, depth});
}
