#include "stage/LayerHandler.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"

COMPONENT(LayerHandler);

void LayerHandler::Describe(Fields& field) {
    FIELDS(field, _boardLayer, _hiddenObjectLayer, _blockLayer, _environmentLayer, _obstacleLayer, _foreObjectLayer,
           _effectLayer);
}

void LayerHandler::PreInit() {
    LayerManager& layers = LayerManager::it();
    layers.SetBoardLayer(_boardLayer);
    layers.SetHiddenObjectLayer(_hiddenObjectLayer);
    layers.SetBlockLayer(_blockLayer);
    layers.SetEnvironmentLayer(_environmentLayer);
    layers.SetObstacleLayer(_obstacleLayer);
    layers.SetForeObjectLayer(_foreObjectLayer);
    layers.SetEffectLayer(_effectLayer);
    _boardLayer->PreInit();
    _obstacleLayer->PreInit();
}

void LayerHandler::Init(bool isRestart) {
    _boardLayer->Init();
    _hiddenObjectLayer->Init();
    _blockLayer->Init();
    _environmentLayer->Init(isRestart);
    _obstacleLayer->Init();
    _foreObjectLayer->Init();
    _effectLayer->Init();
}

void LayerHandler::PostInit() { _blockLayer->PostInit(); }
