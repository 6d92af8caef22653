#include "engine/sound/AudioDevice.h"

#include <SDL.h>
#include <dlfcn.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioSource.h"

namespace {

SDL_AudioDeviceID loudspeaker = 0;
bool isLoudspeakerLost = false;  // what was pulled out goes on taking sounds, and nobody hears them
std::unique_ptr<AudioMixer> loudspeakerMixer;
std::vector<Ref<AudioSource>> restingSources;

void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

// On a machine without sound, ALSA prints ten lines about itself. SDL 3 loads it later than this.
void SilenceAlsa() {
    using SetHandler = int (*)(decltype(&IgnoreError) handler);
    void* alsa = dlopen("libasound.so.2", RTLD_NOW);
    const auto setHandler = alsa ? reinterpret_cast<SetHandler>(dlsym(alsa, "snd_lib_error_set_handler")) : nullptr;
    if (setHandler) setHandler(IgnoreError);
}

bool OpenLoudspeaker() {
    SDL_AudioSpec wanted = {};
    wanted.freq = AudioMixer::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;  // 12 ms: what the hand does is heard at once
    wanted.userdata = loudspeakerMixer.get();
    wanted.callback = [](void* mixer, Uint8* bytes, int count) {
        static_cast<AudioMixer*>(mixer)->Mix(reinterpret_cast<float*>(bytes), count / int(2 * sizeof(float)));
    };
    loudspeaker = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    isLoudspeakerLost = !loudspeaker;
    if (loudspeaker) SDL_PauseAudioDevice(loudspeaker, 0);
    else Log::Info(std::string("no sound: ") + SDL_GetError());
    return loudspeaker != 0;
}

void CloseLoudspeaker() {
    if (loudspeaker) SDL_CloseAudioDevice(loudspeaker);
    loudspeaker = 0;
    isLoudspeakerLost = false;  // or a resting game opens another, and two threads mix the same sounds after its return
}

}  // namespace

void AudioDevice::Open(const char* name) {
    SilenceAlsa();
    SDL_SetHint(SDL_HINT_APP_NAME, name);
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    loudspeakerMixer = std::make_unique<AudioMixer>();
    if (OpenLoudspeaker()) AudioSource::mixer = loudspeakerMixer.get();
}

void AudioDevice::Close() {
    AudioSource::mixer = nullptr;
    CloseLoudspeaker();
    loudspeakerMixer.reset();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// Even a paused device wakes the machine ninety times a second, so it is closed.
void AudioDevice::Rest() {
    for (const auto& source : GameObject::FindComponents<AudioSource>()) {
        if (!source->IsPlaying()) continue;
        source->Pause();
        restingSources.push_back(source);
    }
    CloseLoudspeaker();
}

// The clock counts the rest in the next frame.
void AudioDevice::GoOn() {
    if (loudspeakerMixer) AudioSource::mixer = OpenLoudspeaker() ? loudspeakerMixer.get() : nullptr;
    MainThread::Post([sources = std::exchange(restingSources, {})] {
        for (const auto& source : sources)
            if (source) source->Unpause();
    });
}

void AudioDevice::NoticeLoss(unsigned device) {
    if (!loudspeaker || device != loudspeaker) return;  // SDL reports what isn't open as 0
    isLoudspeakerLost = true;
    FindAnother();
}

// Until there is one, the lost one keeps all sounds going.
void AudioDevice::FindAnother() {
    if (!isLoudspeakerLost || !loudspeakerMixer) return;
    const SDL_AudioDeviceID lost = loudspeaker;
    if (lost) SDL_PauseAudioDevice(lost, 1);
    if (OpenLoudspeaker()) {
        if (lost) SDL_CloseAudioDevice(lost);
        AudioSource::mixer = loudspeakerMixer.get();
    } else if (lost) {
        loudspeaker = lost;
        SDL_PauseAudioDevice(lost, 0);
    }
}
