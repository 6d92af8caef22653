#include "engine/sound/AudioMixer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/sound/AudioSamples.h"

void AudioMixer::Play(int number, std::shared_ptr<AudioClip::Samples> samples, double delaySeconds, const Tone& tone) {
    const double start = tone.speed < 0 ? double(samples->frames - 1) : 0;
    if (samples->IsLong()) samples = samples->OpenStream();
    _orders.push_back({number, std::move(samples), tone, std::lround(delaySeconds * RATE), start});
}

void AudioMixer::Change(int number, const Tone& tone) { _orders.push_back({number, nullptr, tone}); }
void AudioMixer::Stop(int number) { _orders.push_back({.number = number, .stops = true}); }

void AudioMixer::Send() {
    Voices ended;
    std::lock_guard lock(_exchange);
    std::move(_orders.begin(), _orders.end(), std::back_inserter(_sent));
    _orders.clear();
    ended.swap(_ended);
}

void AudioMixer::Follow(Voice&& order) {
    if (order.samples) {
        _playing.push_back(std::move(order));
        return;
    }
    auto voice = std::find_if(_playing.begin(), _playing.end(), [&](auto& v) { return v.number == order.number; });
    if (voice == _playing.end()) return;
    if (order.stops) voice->stops = true;
    else voice->tone = order.tone;
}

void AudioMixer::Mix(float* stereo, int frames) {
    Voices orders;
    {
        std::lock_guard lock(_exchange);
        orders.swap(_sent);
    }
    for (Voice& order : orders) Follow(std::move(order));

    std::fill_n(stereo, 2 * frames, 0.0f);
    auto ended = std::stable_partition(_playing.begin(), _playing.end(),
                                       [&](Voice& voice) { return MixOne(voice, stereo, frames); });
    Limit(stereo, frames);
    if (ended == _playing.end()) return;
    std::lock_guard lock(_exchange);
    std::move(ended, _playing.end(), std::back_inserter(_ended));
    _playing.erase(ended, _playing.end());
}

// Many sounds at once are turned down together instead of being cut off.
void AudioMixer::Limit(float* stereo, int frames) {
    constexpr float CEILING = 0.99f, RECOVERY = 1.0f / (0.25f * RATE);  // from silence to full in a quarter second
    for (float* out = stereo; out != stereo + 2 * frames; out += 2) {
        const float peak = std::max(std::abs(out[0]), std::abs(out[1]));
        _gain = std::min(1.0f, _gain + RECOVERY);
        if (peak * _gain > CEILING) _gain = CEILING / peak;
        out[0] *= _gain;
        out[1] *= _gain;
    }
}

bool AudioMixer::MixOne(Voice& voice, float* stereo, int frames) {
    const Tone& tone = voice.tone;
    const bool fades = voice.stops || tone.paused;
    const auto towards = [](float volume, float wanted) {  // within 1.5 ms up, 12 ms down
        return volume + std::clamp(wanted - volume, -1.0f / 512, 1.0f / 64);
    };
    AudioClip::Samples& samples = *voice.samples;
    const double step = double(tone.speed) * samples.rate / RATE;
    const auto unpack = [&] {
        const double end = voice.position + step * frames;
        samples.Unpack(long(std::min(voice.position, end)), long(std::max(voice.position, end)) + 2);
    };
    unpack();

    for (float* out = stereo; out != stereo + 2 * frames; out += 2) {
        if (fades && voice.left == 0 && voice.right == 0) return !voice.stops;
        if (voice.delay > 0) {
            --voice.delay;
            continue;
        }
        voice.left = towards(voice.left, fades ? 0 : tone.left);
        voice.right = towards(voice.right, fades ? 0 : tone.right);
        out[0] += samples.At(voice.position, 0) * voice.left;
        out[1] += samples.At(voice.position, 1) * voice.right;

        voice.position += step;
        if (voice.position >= 0 && voice.position < double(samples.frames)) continue;
        if (!tone.loops) return false;
        voice.position -= std::floor(voice.position / double(samples.frames)) * double(samples.frames);
        unpack();
    }
    return true;
}
