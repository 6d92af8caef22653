#pragma once

#include "core/QORBehaviour.h"

class BlockLayer;
class BoardLayer;
class EffectLayer;
class EnvironmentLayer;
class ForeObjectLayer;
class HiddenObjectLayer;
class ObstacleLayer;

// Sets up the seven layers of a stage's scene.
class LayerHandler : public QORBehaviour {
public:
    void PreInit();  // before the stage's managers
    void Init(bool isRestart);
    void PostInit();  // runs a frame after Init

    void Describe(Fields& field) override;

private:
    Ref<BoardLayer> _boardLayer;
    Ref<HiddenObjectLayer> _hiddenObjectLayer;
    Ref<BlockLayer> _blockLayer;
    Ref<EnvironmentLayer> _environmentLayer;
    Ref<ObstacleLayer> _obstacleLayer;
    Ref<ForeObjectLayer> _foreObjectLayer;
    Ref<EffectLayer> _effectLayer;
};
