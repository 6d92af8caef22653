// samples: build/content/sounds/*
#include "Harness.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSamples.h"

void Read(std::string_view bytes) {
    constexpr long SECOND = 48000;
    const auto samples = std::make_shared<AudioClip::Samples>(std::make_shared<const std::string>(bytes));
    if (samples->frames <= 0) return;
    samples->Unpack(0, std::min(long(samples->frames), SECOND));
    (void)samples->At(0.5, 0);
    (void)samples->At(double(samples->frames) - 0.5, 1);
}
