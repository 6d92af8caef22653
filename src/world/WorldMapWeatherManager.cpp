/*
 * Turns the names of a weather and a time into one row of the look table and brings the map to it:
 * the row's object is shown, the others are hidden, and a single cover is tinted. SetWeather
 * either puts the end state in place at once or starts a tween that is kept in _fade. Both ways
 * end in Settle, which turns off a cover too clear to be seen and sets the lamps.
 */
#include "world/WorldMapWeatherManager.h"

#include "engine/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "ui/Fading.h"

COMPONENT(WorldMapWeatherManager);

constexpr EnumNames NamesOf(WorldMapWeatherManager::EWeather) { return MembersOf<WorldMapWeatherManager::EWeather>(); }
constexpr EnumNames NamesOf(WorldMapWeatherManager::ETime) { return MembersOf<WorldMapWeatherManager::ETime>(); }

void WorldMapWeatherManager::SetWeather(const std::string& inWeather, const std::string& inTime, bool inDirect) {
    const WeatherInfo* look = FindLook(inWeather, inTime);
    if (!look) look = FindLook("fine", "day");
    if (!look) return Log::Error("The weather table has no look for a fine day");

    // This is the name of the row found, not of the one asked for, so GetWeather says "fine" after
    // a fallback.
    _currentWeather = NameOf(look->WeatherKey);
    const double seconds = inDirect ? 0 : BRIGHTNESS_CHANGING_DURATION;
    // Rows may share an object, so objects are compared and not rows; otherwise a row of the same
    // weather at another time could hide what is shown below.
    for (const WeatherInfo& other : _weatherInfoArr)
        if (other.WeatherObject && other.WeatherObject != look->WeatherObject)
            Fading::Hide(*other.WeatherObject, seconds);
    if (look->WeatherObject) Fading::Show(*look->WeatherObject, seconds);

    _fade.Complete();
    _brightnessCover->sprite = look->BrightnessSprite;
    if (inDirect) {
        _brightnessCover->color = look->Brightness;
        return Settle(look->Brightness.a >= LIGHT_ON_ALPHA);
    }
    // Settle may have turned the cover off after a clear look, and the tween would then run
    // unseen.
    _brightnessCover->SetEnabled(true);
    _fade = Tween::Colour(*_brightnessCover, look->Brightness, BRIGHTNESS_CHANGING_DURATION);
    _fade.OnComplete([this, isNight = look->TimeKey == ETime::night] { Settle(isNight); });
}

Color WorldMapWeatherManager::BrightnessColor() const { return _brightnessCover->color; }

const WorldMapWeatherManager::WeatherInfo* WorldMapWeatherManager::FindLook(std::string_view weather,
                                                                            std::string_view time) const {
    for (const WeatherInfo& look : _weatherInfoArr)
        if (weather == NameOf(look.WeatherKey) && time == NameOf(look.TimeKey)) return &look;
    return nullptr;
}

void WorldMapWeatherManager::Settle(bool areLampsOn) {
    _brightnessCover->SetEnabled(_brightnessCover->color.a > LEAST_VISIBLE_ALPHA);
    SwitchLamps(areLampsOn);
}

void WorldMapWeatherManager::SwitchLamps(bool isOn) {
    if (_lightMaterial) _lightMaterial->lightOn = isOn ? 1 : 0;
}

void WorldMapWeatherManager::WeatherInfo::Describe(Fields& field) {
    field("weather", WeatherKey);
    field("time", TimeKey);
    field("object", WeatherObject);
    field("brightness", Brightness);
    field("sprite", BrightnessSprite);
}

void WorldMapWeatherManager::Describe(Fields& field) {
    FIELDS(field, _brightnessCover);
    field("looks", _weatherInfoArr);
    FIELDS(field, _lightMaterial);
}
