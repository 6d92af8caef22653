#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "engine/motion/Tween.h"

class Material;
class Sprite;
class SpriteRenderer;

// Daylight and weather over the world map. A look is a row of the table in Prefabs/WorldMap/Weather: what falls from
// the sky, and the colour of a cover that takes light away. At night the lamps are switched on as well.
class WorldMapWeatherManager : public QORBehaviour {
public:
    enum class EWeather { fine, rain, fog, snow, flower };
    enum class ETime { day, night };

    // By the names above; a pair without a look gives a fine day. Unless it is direct, the light changes over half a
    // second.
    void SetWeather(const std::string& inWeather, const std::string& inTime, bool inDirect);
    std::string GetWeather() const { return _currentWeather; }
    Color BrightnessColor() const;                                  // of the cover, as it is now
    Ref<Material> LightMaterial() const { return _lightMaterial; }  // of the renderers tagged "MyLight"

    void Describe(Fields& field) override;

protected:
    void Awake() override { SwitchLamps(false); }  // the material outlives a map that ended at night

private:
    static constexpr double BRIGHTNESS_CHANGING_DURATION = 0.5;  // seconds
    static constexpr float LIGHT_ON_ALPHA = 0.5f, LEAST_VISIBLE_ALPHA = 0.0001f;

    struct WeatherInfo {
        EWeather WeatherKey = EWeather::fine;
        ETime TimeKey = ETime::day;
        Ref<GameObject> WeatherObject;  // may be null
        Color Brightness;
        Ref<Sprite> BrightnessSprite;

        void Describe(Fields& field);
    };

    const WeatherInfo* FindLook(std::string_view weather, std::string_view time) const;
    void Settle(bool areLampsOn);
    void SwitchLamps(bool isOn);

    Ref<SpriteRenderer> _brightnessCover;
    std::vector<WeatherInfo> _weatherInfoArr;
    std::string _currentWeather = "fine";
    Ref<Material> _lightMaterial;
    Tween _fade;
};
