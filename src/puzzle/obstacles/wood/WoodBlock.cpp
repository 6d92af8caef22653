#include "puzzle/obstacles/wood/WoodBlock.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(WoodBlock);
static const bool loadsCrates = StageSheets::Add("crates", EBlockType::WOOD_LV_1, EBlockType::WOOD_LV_5);

void WoodBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _mainRenderer);
}

void WoodBlock::ReInit(int index, int type) { InitData(index, type); }

void WoodBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _mainRenderer->transform->SetLocalPosition({});
    _mainRenderer->transform->SetLocalScale(1);
    Show();
}

void WoodBlock::Show() {
    BlockPainter::Draw(_mainRenderer, Type());
    _mainRenderer->gameObject->SetActive(true);
}

void WoodBlock::GetAttacked(const RemovalRecord& /*source*/) {
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    if (!blocks || !blocks->Effector()) return;

    const int oldType = Type();
    SetType(EBlockTypeUtil::GetNextTypeByAttack(oldType));
    SetGettingAttack(true);
    _mainRenderer->gameObject->SetActive(false);
    _redraw.Stop();
    _redraw = StartRoutine(Co_Redraw());

    blocks->Effector()->DisplayWoodExplosion(Index(), oldType, Type());
    SoundManager::Instance().PlaySFX(SOUND);
}

Routine WoodBlock::Co_Redraw() {
    co_await Seconds(SECONDS_TO_REDRAW);
    SetGettingAttack(false);
    if (!IsRemoving()) Show();
}

void WoodBlock::Remove(const RemovalRecord& /*source*/) {
    SoundManager::Instance().PlaySFX(SOUND);
    SetGettingAttack(false);
    _mainRenderer->gameObject->SetActive(false);
    _redraw.Stop();

    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
    LayerManager::it().BlockLayer()->Effector()->DisplayWoodExplosion(Index(), EBlockType::WOOD_LV_1,
                                                                      EBlockType::NOT_DEFINED);
}
