#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Asset.h"

// A sound or a piece of music.
class AudioClip : public Asset {
public:
    struct Samples;

    static Ref<AudioClip> Load(std::string_view path);
    static Owned<AudioClip> Decode(std::string bytes);  // Ogg Vorbis; null when it is no sound
    static Owned<AudioClip> Create(std::vector<int16_t> wave, int rate, int channels = 1);

    static void DropUnusedWaves();  // of the clips that nothing plays; they are unpacked again when they are next heard

    explicit AudioClip(std::shared_ptr<Samples> samples);
    ~AudioClip() override;
    double Length() const;  // seconds
    const std::shared_ptr<Samples>& GetSamples() const { return _samples; }

private:
    std::shared_ptr<Samples> _samples;  // shared with what plays
};
