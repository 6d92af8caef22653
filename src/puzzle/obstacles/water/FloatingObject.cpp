#include "puzzle/obstacles/water/FloatingObject.h"

#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(FloatingObject);
static const bool loadsWater = StageSheets::Add("water", [](const StageData& stage) {
    return stage.HasWaterway() || stage.HasStaticWay() || stage.HasSealSeaTile();
});

void FloatingObject::Describe(Fields& field) { FIELDS(field, _animator); }

void FloatingObject::Init(int cell, int type) {
    _index = cell;
    _type = type;
    _isMoving = false;
    gameObject->SetActive(true);
}

void FloatingObject::Clear() {
    _type = -1;
    _sinked = false;
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    gameObject->SetActive(false);
}

void FloatingObject::Draw() {
    _animator->Renderer()->sprite = InGameResourceManager::it().GetSprite(std::to_string(_type), "floatingObject");
    Animate("Idle");
}

void FloatingObject::Animate(const char* motion) {
    _animator->Animate(Text::Format("FX1_FloatingObject_{0}_{1}", _type, motion));
}

void FloatingObject::Sink(std::function<void()> onSinked) { StartRoutine(Co_Sink(std::move(onSinked))); }
void FloatingObject::Rise(std::function<void()> onRisen) { StartRoutine(Co_Rise(std::move(onRisen))); }

Routine FloatingObject::Co_Sink(std::function<void()> onSinked) {
    _sinked = true;
    Animate("Close");
    co_await Seconds(SECONDS_TO_SINK_BLOCK);
    if (const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer()) blocks->Sink(_index);
    co_await Seconds(SECONDS_AFTER_BLOCK);
    if (onSinked) onSinked();
}

Routine FloatingObject::Co_Rise(std::function<void()> onRisen) {
    SoundManager::Instance().PlaySFX("Block_Lotus_Appear");
    _sinked = false;
    Animate("Open");
    co_await Seconds(RISE_TIME);
    Animate("Idle");
    if (onRisen) onRisen();
}
