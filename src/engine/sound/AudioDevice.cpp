#include "engine/sound/AudioDevice.h"

#include <SDL.h>
#include <dlfcn.h>

#include <memory>
#include <string>

#include "engine/Log.h"
#include "engine/sound/AudioSource.h"

namespace {

SDL_AudioDeviceID loudspeaker = 0;
std::unique_ptr<AudioMixer> loudspeakerMixer;

void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

// On a machine without sound, ALSA prints ten lines about itself.
void SilenceAlsa() {
    using SetHandler = int (*)(decltype(&IgnoreError) handler);
    const auto setHandler = reinterpret_cast<SetHandler>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
    if (setHandler) setHandler(IgnoreError);
}

}  // namespace

void AudioDevice::Open() {
    SilenceAlsa();
    loudspeakerMixer = std::make_unique<AudioMixer>();
    SDL_AudioSpec wanted = {};
    wanted.freq = AudioMixer::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;  // 12 ms: what the hand does is heard at once
    wanted.userdata = loudspeakerMixer.get();
    wanted.callback = [](void* mixer, Uint8* bytes, int count) {
        static_cast<AudioMixer*>(mixer)->Mix(reinterpret_cast<float*>(bytes), count / int(2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) loudspeaker = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!loudspeaker) return Log::Info(std::string("no sound: ") + SDL_GetError());
    AudioSource::mixer = loudspeakerMixer.get();
    SDL_PauseAudioDevice(loudspeaker, 0);
}

void AudioDevice::Close() {
    AudioSource::mixer = nullptr;
    if (loudspeaker) SDL_CloseAudioDevice(loudspeaker);
    loudspeaker = 0;
    loudspeakerMixer.reset();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
