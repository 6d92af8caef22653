/*
 * Dresses a drone for its type and moves its gauge. Init has to come first, as it clears what the
 * last user of a pooled drone left behind.
 */
#include "puzzle/obstacles/drones/DroneEffectHelper.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Transform.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockType.h"

COMPONENT(DroneEffectHelper);

void DroneEffectHelper::Describe(Fields& field) { FIELDS(field, _bodyRenderer, _dropItemRenderer, _gaugeImage); }

void DroneEffectHelper::Init(int droneType) {
    Clear();
    // Pictures are numbered from 1: the type two above DRONE_1 gives 3 and so FX1_drone3_body.
    const int look = droneType - EBlockType::DRONE_1 + 1;
    _bodyRenderer->sprite = InGameResourceManager::it().GetSprite(Text::Format("FX1_drone{0}_body", look));
    _gaugeImage->sprite = InGameResourceManager::it().GetSprite(Text::Format("FX1_drone{0}_gauge", look));
}

void DroneEffectHelper::Clear() {
    // A fill that still runs would raise the emptied gauge again.
    Tween::Kill(*_gaugeImage);
    _gaugeImage->fill = 0;
    _dropItemRenderer->sprite = nullptr;
}

void DroneEffectHelper::UpdateGauge(float value, float fillTime) {
    // A new block may land before the last fill is over. The new one goes on from the level
    // reached.
    Tween::Kill(*_gaugeImage);
    Tween::Fill(*_gaugeImage, value, fillTime);
}

void DroneEffectHelper::SetItem(int blockType) {
    const Ref<Sprite> sprite = BlockPainter::GetSprite(blockType);
    if (!sprite) return;
    const Vector2 size = sprite->Size();
    // Fits the longer side and keeps the shape: a sprite of 70 by 50 gets 35 / 70 = 0.5 and shows
    // as 35 by 25.
    const float scale = DRONE_ITEM_SIZE / std::max(size.x, size.y);
    _dropItemRenderer->transform->SetLocalScale({scale, scale, 1});
    _dropItemRenderer->sprite = sprite;
}
