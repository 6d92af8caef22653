#pragma once

#include <memory>
#include <string_view>

#include "engine/Asset.h"

// A sound or a piece of music.
class AudioClip : public Asset {
public:
    struct Samples;

    static Ref<AudioClip> Load(std::string_view path);
    double Length() const;               // seconds
    const std::shared_ptr<Samples>& GetSamples() const { return _samples; }

private:
    std::shared_ptr<Samples> _samples;
};
