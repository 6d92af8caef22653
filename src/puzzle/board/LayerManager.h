/*
 * Gives the stage's code one shared place to find its layers. Each layer is registered through its
 * setter and fetched through the getter of the same name; until then the getter returns an empty
 * reference, so callers have to allow for that. The depth constants fix how the layers are
 * stacked.
 */
#pragma once

#include "engine/Single.h"
#include "engine/objects/Object.h"

// Declarations are enough for holding references; code that calls a layer includes its header
// itself.
class BlockLayer;
class BoardLayer;
class EffectLayer;
class EnvironmentLayer;
class ForeObjectLayer;
class HiddenObjectLayer;
class InGameMissionUI;
class InGameUI;
class ObstacleLayer;

// The layers of the stage that is being played. They belong to its scene.
class LayerManager {
public:
    static LayerManager& it() { return Single<LayerManager>(); }

    // The leading :: is needed in these signatures, because inside the class the bare name means
    // the getter and not the type.
    const Ref<::HiddenObjectLayer>& HiddenObjectLayer() const { return _hiddenObjectLayer; }
    const Ref<::BoardLayer>& BoardLayer() const { return _boardLayer; }
    const Ref<::BlockLayer>& BlockLayer() const { return _blockLayer; }
    const Ref<::EnvironmentLayer>& EnvironmentLayer() const { return _environmentLayer; }
    const Ref<::ObstacleLayer>& ObstacleLayer() const { return _obstacleLayer; }
    const Ref<::ForeObjectLayer>& ForeObjectLayer() const { return _foreObjectLayer; }
    const Ref<::EffectLayer>& EffectLayer() const { return _effectLayer; }
    const Ref<::InGameUI>& InGameUI() const { return _inGameUI; }
    Ref<::InGameMissionUI> InGameMissionUI() const;  // the goal panel

    // Setting replaces the earlier reference without clearing that layer.
    void SetHiddenObjectLayer(Ref<::HiddenObjectLayer> layer) { _hiddenObjectLayer = layer; }
    void SetBoardLayer(Ref<::BoardLayer> layer) { _boardLayer = layer; }
    void SetBlockLayer(Ref<::BlockLayer> layer) { _blockLayer = layer; }
    void SetEnvironmentLayer(Ref<::EnvironmentLayer> layer) { _environmentLayer = layer; }
    void SetObstacleLayer(Ref<::ObstacleLayer> layer) { _obstacleLayer = layer; }
    void SetForeObjectLayer(Ref<::ForeObjectLayer> layer) { _foreObjectLayer = layer; }
    void SetEffectLayer(Ref<::EffectLayer> layer) { _effectLayer = layer; }
    void SetInGameUI(Ref<::InGameUI> layer) { _inGameUI = layer; }

    void Clear();  // empties the layers that are still there

    // Depths of the layers; the smaller is in front.
    static constexpr int LAYER_DEPTH_HIDDEN_OBJ = 350;
    static constexpr int LAYER_DEPTH_BOARD = 200;
    // Blocks are at 0, so the board and hidden objects behind them are positive and what covers
    // them is negative.
    static constexpr int LAYER_DEPTH_BLOCK = 0;
    static constexpr int LAYER_DEPTH_OBSTACLE = -120;
    static constexpr int LAYER_DEPTH_FORE = -180;
    static constexpr int LAYER_DEPTH_EFFECT = -450;

private:
    Ref<::HiddenObjectLayer> _hiddenObjectLayer;
    Ref<::BoardLayer> _boardLayer;
    Ref<::BlockLayer> _blockLayer;
    Ref<::EnvironmentLayer> _environmentLayer;
    Ref<::ObstacleLayer> _obstacleLayer;
    Ref<::ForeObjectLayer> _foreObjectLayer;
    Ref<::EffectLayer> _effectLayer;
    Ref<::InGameUI> _inGameUI;
};

// Depths of the pieces of a block.
namespace CBlockLayerDepth {
// SPECIAL is one step in front of BOX, and both stay between the blocks at 0 and the obstacles at
// -120.
inline constexpr int NONE = 0, BOX = -30, SPECIAL = -31;
}
