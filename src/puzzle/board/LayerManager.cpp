/*
 * Reaches through the registered layers, passing over those that are not set: to find the goal
 * panel and to empty them all.
 */
#include "puzzle/board/LayerManager.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"
#include "stage/display/InGameUI.h"

Ref<InGameMissionUI> LayerManager::InGameMissionUI() const { return _inGameUI ? _inGameUI->MissionUI() : nullptr; }

void LayerManager::Clear() {
    // The fold runs from left to right, so hidden objects are emptied first and the UI last. The
    // references themselves stay set.
    const auto clear = [](const auto&... layers) { ((layers ? layers->Clear() : void()), ...); };
    clear(_hiddenObjectLayer, _boardLayer, _blockLayer, _environmentLayer, _obstacleLayer, _foreObjectLayer,
          _effectLayer, _inGameUI);
}
