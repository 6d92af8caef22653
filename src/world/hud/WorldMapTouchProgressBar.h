#pragma once

#include <vector>

#include "engine/objects/Component.h"

// Fills, part by part, while the player holds a finger on a building.
class WorldMapTouchProgressBar : public Component {
public:
    void SetRatio(float inRatio);  // 0 hides it

    void Describe(Fields& field) override;

private:
    std::vector<Ref<GameObject>> _parts;
};
