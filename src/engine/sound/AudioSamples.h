#pragma once

#include <vorbis/vorbisfile.h>

#include <string>
#include <vector>

#include "engine/sound/AudioClip.h"

// The wave of a clip. A short one is unpacked while it is played for the first time, and kept until it is dropped. Each
// play of a long one has a stream of its own, which holds only what is being heard. Only the mixer touches the wave.
struct AudioClip::Samples {
    Samples(std::vector<int16_t> wave, int rate, int channels);
    explicit Samples(std::shared_ptr<const std::string> packed);  // has no frames when this is no sound
    ~Samples();
    Samples(const Samples&) = delete;

    bool IsLong() const { return frames > long(rate) * LONGEST_KEPT && _packed; }
    std::shared_ptr<Samples> OpenStream() const;
    void DropWave();  // only while the mixer doesn't have these samples

    void Unpack(long from, long to);            // these frames can be read afterwards
    float At(double frame, int channel) const;  // between two frames; after the last comes the first

    int rate = 0;  // frames a second
    int channels = 0;
    long frames = 0;

private:
    static constexpr int LONGEST = 600;     // seconds; what claims to be longer is no sound of this game
    static constexpr int LONGEST_KEPT = 8;  // seconds

    bool OpenDecoder();
    void CloseDecoder();
    void MoveWindow(long from);

    std::vector<int16_t> _wave;  // one value a frame for each channel, as far as it is unpacked
    long _first = 0;             // the frame with which the wave begins
    std::shared_ptr<const std::string> _packed;
    size_t _read = 0;  // bytes of _packed that the decoder has taken
    OggVorbis_File _decoder = {};
    bool _isOpen = false;
};
