#pragma once

#include <vorbis/vorbisfile.h>

#include <string>
#include <vector>

#include "engine/sound/AudioClip.h"

// The wave of a clip. It is unpacked while it is played for the first time and kept then, so that even long music
// starts at once. Only the mixer touches the wave.
struct AudioClip::Samples {
    Samples(std::vector<int16_t> wave, int rate, int channels);
    explicit Samples(std::string packed);  // has no frames when this is no sound
    ~Samples();
    Samples(const Samples&) = delete;

    void UnpackTo(long frame);
    float At(double frame, int channel) const;  // between two frames; after the last comes the first

    int rate = 0;  // frames a second
    int channels = 0;
    long frames = 0;

private:
    static constexpr int LONGEST = 600;  // seconds; what claims to be longer is no sound of this game

    std::vector<int16_t> _wave;  // one value a frame for each channel, as far as it is unpacked
    std::string _packed;
    size_t _read = 0;  // bytes of _packed that the decoder has taken
    OggVorbis_File _decoder = {};
    bool _isOpen = false;
};
