#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

// A looping effect that is heard as long as its object is on.
class WeatherSound : public QORBehaviour {
public:
    void Describe(Fields& field) override { FIELDS(field, _clip); }

protected:
    void OnEnable() override { _channel = SoundManager::Instance().PlaySFX(_clip); }
    void OnDisable() override {
        if (_channel) SoundManager::Instance().StopSFX(_clip);
    }

private:
    std::string _clip;
    Ref<AudioSource> _channel;  // null once the sound system has ended
};

COMPONENT(WeatherSound);
