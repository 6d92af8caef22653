#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Material;

// Daylight and weather over the world map.
// Not built: the world map
class WorldMapWeatherManager : public QORBehaviour {
public:
    // Unless it is direct, the light changes over half a second.
    void SetWeather(const std::string& inWeather, const std::string& /*inTime*/, bool /*inDirect*/) {
        _currentWeather = inWeather;
    }
    std::string GetWeather() const { return _currentWeather; }
    Color BrightnessColor() const { return {}; }
    Ref<Material> LightMaterial() const { return _lightMaterial; }  // of the renderers tagged "MyLight"

    void Describe(Fields& field) override;

private:
    Ref<Material> _lightMaterial;
    std::string _currentWeather = "fine";
};
