#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "engine/sound/AudioClip.h"

// Mixes what plays for the sound device, which asks for it on a thread of its own.
//
// The game's side gives its orders during a frame; those sent together take effect in the same moment, so sounds that
// start with a delay keep their distance to the sample. Nothing starts, stops or changes its volume with a click.
class AudioMixer {
public:
    static constexpr int RATE = 44100;

    struct Tone {
        float left = 1, right = 1;  // volumes
        float speed = 1;            // below 0 backwards
        bool loops = false, paused = false;
        bool operator==(const Tone&) const = default;
    };

    // Each play has a number of its own. Those whose sound has ended are forgotten.
    void Play(int number, std::shared_ptr<AudioClip::Samples> samples, double delaySeconds, const Tone& tone);
    void Change(int number, const Tone& tone);
    void Stop(int number);
    void Send();

    void Mix(float* stereo, int frames);

private:
    struct Voice {
        int number;
        std::shared_ptr<AudioClip::Samples> samples;
        Tone tone;
        long delay = 0;             // frames until it starts
        double position = 0;        // in frames of the clip
        float left = 0, right = 0;  // the current volumes, which ramp towards those of the tone
        bool stops = false;
    };
    using Voices = std::vector<Voice>;

    void Follow(Voice&& order);
    static bool MixOne(Voice& voice, float* stereo, int frames);  // false at its end

    void Limit(float* stereo, int frames);

    float _gain = 1;  // below 1 while the sum is too loud, and for a moment after
    Voices _orders;   // the commands given in this frame
    std::mutex _exchange;
    Voices _sent, _ended;  // what passes between the threads; the game's side frees the memory
    Voices _playing;       // owned by the audio thread
};
