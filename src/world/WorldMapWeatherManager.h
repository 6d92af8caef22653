#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Material;

// Daylight and weather over the world map.
// Not built: the world map
class WorldMapWeatherManager : public QORBehaviour {
public:
    std::string GetWeather() const { return "fine"; }
    Color BrightnessColor() const { return {}; }
    Ref<Material> LightMaterial() const { return _lightMaterial; }  // of the renderers tagged "MyLight"

    void Describe(Fields& field) override;

private:
    Ref<Material> _lightMaterial;
};
