#pragma once

#include "core/QORBehaviour.h"

class Image;
class SpriteRenderer;

// Paints a drone: its body in the colour that it collects, its gauge, and the item that it carries.
class DroneEffectHelper : public QORBehaviour {
public:
    void Init(int droneType);  // DRONE_1 looks like the first colour, and so on
    void Clear();
    void UpdateGauge(float value, float fillTime);
    void SetItem(int blockType);

    void Describe(Fields& field) override;

private:
    static constexpr float DRONE_ITEM_SIZE = 35;  // its longer side, in board units

    Ref<SpriteRenderer> _bodyRenderer, _dropItemRenderer;
    Ref<Image> _gaugeImage;
};
