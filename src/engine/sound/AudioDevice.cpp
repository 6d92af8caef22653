#include "engine/sound/AudioDevice.h"

#include <SDL.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/SdlVersion.h"
#include "engine/Time.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioSource.h"

namespace {

SDL_AudioDeviceID loudspeaker = 0;
std::unique_ptr<AudioMixer> loudspeakerMixer;
std::vector<Ref<AudioSource>> restingSources;

// Seconds. A sound server starts within some tenths of one, and whoever asks it earlier has to wait.
constexpr double PAUSE = 1;
double nextTry = INFINITY;  // when the loudspeaker is opened anew, by Time::real
double lastFrame = 0;

void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

// On a machine without sound, ALSA prints ten lines about itself. SDL 3 loads it later than this.
void SilenceAlsa() {
    using SetHandler = int (*)(decltype(&IgnoreError) handler);
    void* alsa = dlopen("libasound.so.2", RTLD_NOW);
    const auto setHandler = alsa ? reinterpret_cast<SetHandler>(dlsym(alsa, "snd_lib_error_set_handler")) : nullptr;
    if (setHandler) setHandler(IgnoreError);
}

bool OpenLoudspeaker() {
    nextTry = Time::real + PAUSE;
    if (!SDL_WasInit(SDL_INIT_AUDIO) && SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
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
    if (!loudspeaker) return false;
    nextTry = INFINITY;
    // Another driver could take the loudspeaker from a sound server that is about to return.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver(), SDL_HINT_OVERRIDE);
    SDL_PauseAudioDevice(loudspeaker, 0);
    return true;
}

// Ends all of SDL's sound, or it never finds a sound server that was started again. Once too often, and SDL 2.26 ends
// the window's events as well.
void CloseLoudspeaker() {
    if (loudspeaker) SDL_CloseAudioDevice(loudspeaker);
    loudspeaker = 0;
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// Without a loudspeaker, all sounds go on unheard.
void MixUnheard(double seconds) {
    constexpr int FRAMES = 512;
    float unheard[2 * FRAMES];
    for (int left = int(seconds * AudioMixer::RATE); left > 0; left -= FRAMES)
        loudspeakerMixer->Mix(unheard, std::min(left, FRAMES));
}

}  // namespace

void AudioDevice::Open(const char* name) {
    SilenceAlsa();
    SDL_SetHint(SDL_HINT_APP_NAME, name);
    // SDL 3 would rather talk to PipeWire itself, but then misses outputs, and can wait for it forever.
    if (IsSdl3()) SDL_SetHint(SDL_HINT_AUDIODRIVER, "pulseaudio,pipewire,alsa");
    loudspeakerMixer = std::make_unique<AudioMixer>();
    AudioSource::mixer = loudspeakerMixer.get();
    if (!OpenLoudspeaker()) Log::Info(std::string("no sound: ") + SDL_GetError());
}

void AudioDevice::Close() {
    AudioSource::mixer = nullptr;
    CloseLoudspeaker();
    loudspeakerMixer.reset();
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
}

// Even a paused device wakes the machine ninety times a second, so it is closed.
void AudioDevice::Rest() {
    for (const auto& source : GameObject::FindComponents<AudioSource>()) {
        if (!source->IsPlaying()) continue;
        source->Pause();
        restingSources.push_back(source);
    }
    CloseLoudspeaker();
    nextTry = INFINITY;
}

// The clock counts the rest in the next frame.
void AudioDevice::GoOn() {
    nextTry = Time::real;
    MainThread::Post([sources = std::exchange(restingSources, {})] {
        for (const auto& source : sources)
            if (source) source->Unpause();
    });
}

// SDL 3 calls each output 0, also the one that plays, and SDL 2 only the others. The lost one keeps all sounds going
// for now, and SDL 3 may have moved them to another already.
void AudioDevice::NoticeLoss(unsigned device) {
    if (!loudspeaker || device != (IsSdl3() ? 0 : loudspeaker)) return;
    nextTry = Time::real + PAUSE;
}

void AudioDevice::Watch() {
    const double passed = Time::real - std::exchange(lastFrame, Time::real);
    if (!loudspeakerMixer) return;
    if (Time::real >= nextTry) {
        if (loudspeaker) CloseLoudspeaker();
        OpenLoudspeaker();
    }
    if (!loudspeaker) MixUnheard(std::min(passed, Time::LONGEST_FRAME));
}
