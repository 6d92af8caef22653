#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "device/adverts/ADsWrapper.h"

class BubbleGuard;

// The bars at the top and the bottom of the world map.
// Not built: the world map
class WorldMapUI : public QORBehaviour {
public:
    void SetWorldMapUI(bool /*topShow*/, bool /*bottomShow*/, bool /*force*/) {}
    void SetWorldMapUIEnable(bool /*enable*/) {}
    void SetADsUI(ADsWrapper::AdsType /*placement*/, float /*coolTime*/) {}
    bool IsSkinSelectionActive() const { return false; }
    Vector2 ConvertWorldToCanvasPosition(Vector3 /*position*/) const { return {}; }
    Ref<GameObject> bubbleUI() const { return gameObject; }  // the layer of the bubbles

    std::vector<Ref<BubbleGuard>> BubbleGuards;  // parts of the screen that hide bubbles, each once
};
