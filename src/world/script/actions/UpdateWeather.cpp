#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Sets the weather (fine, rain, fog, snow, flower) and the time of day (day, night).
class UpdateWeather : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _weather = Convert(inArg, "WeatherKey", "fine");
        _time = Convert(inArg, "TimeKey", "day");
    }
    std::vector<std::string> GetParams() const override { return {"WeatherKey", "TimeKey"}; }

    void Play() override {
        if (const auto sky = StoryMap::Map().WeatherManager()) sky->SetWeather(_weather, _time, false);
        OnComplete();
    }
    void Skip() override { Play(); }
    void Record(ScriptChanges& changes) const override { changes.SetWeather(_weather, _time); }

private:
    std::string _weather, _time;
};

[[maybe_unused]] const bool isUpdateWeatherKnown = BaseScriptEventData::AddKind<UpdateWeather>("UpdateWeather");

}  // namespace
}  // namespace ScriptEventData
