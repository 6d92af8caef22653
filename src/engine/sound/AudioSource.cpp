#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/sound/AudioSamples.h"
#include "engine/values/Fields.h"

namespace {

std::vector<AudioSource*> soundingSources;  // those that play or are paused
bool isEverythingMuted = false;
int playCount = 0;

}  // namespace

COMPONENT(AudioSource);

void AudioSource::Describe(Fields& field) { FIELDS(field, clip, volume, pitch, pan, loops, muted); }

AudioSource::~AudioSource() { Stop(); }

void AudioSource::Play(double delaySeconds) {
    if (HasSound() && _tone.paused) return Unpause();
    Stop();
    if (!clip || !IsActiveAndEnabled()) return;
    _sound = clip->GetSamples();
    _number = ++playCount;
    _tone = WantedTone();
    _from = _tone.speed < 0 ? clip->Length() : 0;
    _since = Time::real + delaySeconds;
    soundingSources.push_back(this);
    if (mixer) mixer->Play(_number, _sound, delaySeconds, _tone);
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    _delay = std::max(0.0, _since - Time::real);
    _from = Position();
    _tone.paused = true;
    if (mixer) mixer->Change(_number, _tone);
}

void AudioSource::Unpause() {
    if (!HasSound() || !_tone.paused) return;
    _since = Time::real + _delay;
    _tone.paused = false;
    if (mixer) mixer->Change(_number, _tone);
}

void AudioSource::Stop() {
    if (!_sound) return;
    if (mixer && !IsOver()) mixer->Stop(_number);  // the last milliseconds of one that is over may still sound
    _sound.reset();
    _tone.paused = false;
    std::erase(soundingSources, this);
}

bool AudioSource::IsPlaying() const { return HasSound() && !_tone.paused && !IsOver(); }

double AudioSource::Position() const {
    if (!HasSound() || IsOver()) return 0;
    const double length = double(_sound->frames) / _sound->rate, reached = Reached();
    return _tone.loops ? reached - std::floor(reached / length) * length : reached;
}

// A clip that was taken away falls silent; one whose bundle was closed plays on.
bool AudioSource::HasSound() const { return _sound && (clip.WasDestroyed() || (clip && clip->GetSamples() == _sound)); }

double AudioSource::Reached() const {
    return _tone.paused ? _from : _from + std::max(0.0, Time::real - _since) * _tone.speed;
}

bool AudioSource::IsOver() const {
    if (_tone.loops) return false;
    return _tone.speed < 0 ? Reached() <= 0 : Time::Reached(Reached(), double(_sound->frames) / _sound->rate);
}

AudioMixer::Tone AudioSource::WantedTone() const {
    const float loudness = muted || isEverythingMuted ? 0 : Clamp01(volume);
    return {loudness * Clamp01(1 - pan), loudness * Clamp01(1 + pan), std::clamp(pitch, -3.0f, 3.0f), loops,
            _tone.paused};
}

void AudioSource::Follow() {
    if (!HasSound() || (!_tone.paused && IsOver())) return Stop();
    const AudioMixer::Tone wanted = WantedTone();
    if (wanted == _tone) return;
    _from = Position();
    _since = std::max(_since, Time::real);
    _tone = wanted;
    if (mixer) mixer->Change(_number, _tone);
}

void AudioSource::SetMuted(bool muted) { isEverythingMuted = muted; }

void AudioSource::StepAll() {
    for (size_t i = soundingSources.size(); i-- > 0;) soundingSources[i]->Follow();
    if (mixer) mixer->Send();
}
