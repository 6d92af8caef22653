#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numeric>

#include "Headless.h"
#include "engine/Application.h"
#include "engine/SdlPatch.h"
#include "engine/Time.h"
#include "engine/files/Files.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioDevice.h"
#include "engine/sound/AudioSamples.h"
#include "engine/sound/AudioSource.h"

namespace {

constexpr int16_t LOUD = 16384;  // half of the loudest

// A source that is heard through a mixer, with a clip of one second at half the loudest.
class AudioTest : public Headless {
protected:
    AudioTest() { AudioSource::mixer = &_mixer; }
    ~AudioTest() override { AudioSource::mixer = nullptr; }

    Ref<AudioSource> MakeSource() {
        auto source = GameObject::Create("source")->AddComponent<AudioSource>();
        source->clip = _second.get();
        return source;
    }

    // What the left and the right loudspeaker play next.
    std::pair<std::vector<float>, std::vector<float>> Hear(int samples) {
        std::vector<float> both(size_t(samples) * 2), left, right;
        for (int i = 0; i < samples; i += 100) _mixer.Mix(&both[size_t(i) * 2], std::min(100, samples - i));
        for (size_t i = 0; i < both.size(); i += 2) {
            left.push_back(both[i]);
            right.push_back(both[i + 1]);
        }
        return {left, right};
    }

    static float BiggestStep(const std::vector<float>& wave) {
        float biggest = 0;
        for (size_t i = 1; i < wave.size(); ++i) biggest = std::max(biggest, std::abs(wave[i] - wave[i - 1]));
        return biggest;
    }

    Owned<AudioClip> _second = AudioClip::Create(std::vector<int16_t>(AudioMixer::RATE, LOUD), AudioMixer::RATE);
    AudioMixer _mixer;
};

TEST_F(AudioTest, ASoundFollowsTheGamesClock) {
    auto source = MakeSource();
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    Wait(0.5);
    EXPECT_NEAR(source->Position(), 0.5, 1e-6);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    Wait(2);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Position(), 0.5, 1e-6);
    source->pitch = 2;
    Frames(1);
    Wait(0.2);
    EXPECT_NEAR(source->Position(), 0.5 + FRAME + 0.4, 1e-6);
    Wait(0.1);
    EXPECT_FALSE(source->IsPlaying());

    source->pitch = 1;
    source->loops = true;
    source->Play(1.5);
    EXPECT_TRUE(source->IsPlaying());
    Wait(1.5);
    EXPECT_NEAR(source->Position(), 0, 1e-6);
    Wait(3.25);
    EXPECT_NEAR(source->Position(), 0.25, 1e-6);
    source->loops = false;  // this pass is the last one
    Wait(0.5);
    EXPECT_TRUE(source->IsPlaying());
    Wait(0.5);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, AfterAMinuteAwayASoundGoesOnWhereItWas) {
    const auto source = MakeSource();
    source->Play();
    Wait(0.4);
    AudioDevice::Rest();
    Time::real += 60;
    AudioDevice::GoOn();
    Frames(1);
    EXPECT_NEAR(source->Position(), 0.4, 1e-6);
    Wait(0.5);
    EXPECT_TRUE(source->IsPlaying());
    Wait(0.2);
    EXPECT_FALSE(source->IsPlaying());
}

// On a machine whose only output comes and goes.
class LoudspeakerTest : public AudioTest {
protected:
    static constexpr SDL_AudioDeviceID NONE = 0, FIRST = 2, SECOND = 3;  // as SDL counts them

    LoudspeakerTest() { Open(true); }
    ~LoudspeakerTest() override {
        AudioDevice::Close();
        sdlPatch = 0;
    }

    static void Open(bool hasLoudspeaker) {
        const std::string usual = std::getenv("SDL_AUDIODRIVER");
        setenv("SDL_AUDIODRIVER", "disk", true);  // the dummy can always be opened
        HaveLoudspeaker(hasLoudspeaker);
        AudioDevice::Open("The game");
        setenv("SDL_AUDIODRIVER", usual.c_str(), true);
    }

    static void HaveLoudspeaker(bool isThere) {
        const std::string file = Files::TemporaryFolder() + (isThere ? "/loudspeaker" : "/none/loudspeaker");
        SDL_setenv("SDL_DISKAUDIOFILE", file.c_str(), true);
    }

    static int CountPlaying() {
        int count = 0;
        for (SDL_AudioDeviceID device = FIRST; device < FIRST + 8; ++device)
            count += SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING;
        return count;
    }

    void WaitWatching(double seconds) {
        for (double end = Time::real + seconds; Time::real < end; AudioDevice::Watch()) Frames(1);
    }
};

TEST_F(LoudspeakerTest, WhenItIsPulledOutOrItsServerEndsItPlaysAgainOnceItIsBack) {
    struct Case {
        Uint8 sdlPatch;
        SDL_AudioDeviceID other, own;
    };
    for (const auto& [patch, other, own] : {Case{5, NONE, FIRST}, Case{5, SECOND, FIRST}, Case{74, SECOND, NONE}}) {
        SCOPED_TRACE(std::to_string(patch) + ", " + std::to_string(other));
        sdlPatch = patch;
        HaveLoudspeaker(false);
        AudioDevice::NoticeLoss(other);
        WaitWatching(5);
        EXPECT_EQ(CountPlaying(), 1);
        AudioDevice::NoticeLoss(own);
        WaitWatching(5);
        EXPECT_EQ(CountPlaying(), 0) << "not even with another driver";
        HaveLoudspeaker(true);
        WaitWatching(1.1);
        EXPECT_EQ(CountPlaying(), 1);
    }
}

TEST_F(LoudspeakerTest, WithoutOneAllSoundsGoOn) {
    const auto volume = [] {
        float stereo[2 * 64];
        AudioSource::mixer->Mix(stereo, 64);
        return stereo[126];
    };
    AudioDevice::Close();
    Open(false);
    const auto source = MakeSource();
    source->Play();
    WaitWatching(0.9);
    EXPECT_FLOAT_EQ(volume(), 0.5);
    WaitWatching(0.2);
    EXPECT_EQ(volume(), 0);
}

TEST_F(LoudspeakerTest, WhateverComesAndGoesWhileTheGameRestsOneOpensAtItsReturn) {
    const auto rest = [this](bool willBeThere) {
        AudioDevice::Rest();
        for (const bool isThere : {true, false, true}) {
            HaveLoudspeaker(isThere);
            AudioDevice::NoticeLoss(NONE);
            AudioDevice::NoticeLoss(FIRST);
            WaitWatching(3);
            EXPECT_EQ(CountPlaying(), 0);
        }
        HaveLoudspeaker(willBeThere);
        AudioDevice::GoOn();
        WaitWatching(FRAME);
        EXPECT_EQ(CountPlaying(), willBeThere);
    };
    rest(true);
    HaveLoudspeaker(false);
    AudioDevice::NoticeLoss(FIRST);
    rest(true);
    rest(false);
    rest(false);
    HaveLoudspeaker(true);
    WaitWatching(1.1);
    EXPECT_EQ(CountPlaying(), 1);
    rest(true);
}

TEST_F(LoudspeakerTest, WhoeverRestsOftenWithoutASoundServerStillHearsTheWindow) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);  // as the window does
    AudioDevice::NoticeLoss(FIRST);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "one that is away", SDL_HINT_OVERRIDE);
    WaitWatching(1.1);
    for (int i = 0; i < 3; ++i) {
        AudioDevice::Rest();
        AudioDevice::GoOn();
        WaitWatching(FRAME);
    }
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_EVENTS));
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(AudioTest, ASourceWithoutAClipIsSilent) {
    auto source = MakeSource();
    source->Play();
    source->clip = nullptr;
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_FALSE(source->IsPlaying());

    source->clip = _second.get();
    source->Play();
    _second.reset();  // its bundle was closed
    Frames(1);
    EXPECT_TRUE(source->IsPlaying());
    source->gameObject->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, DelaysAreExactToTheSample) {
    auto first = MakeSource(), second = MakeSource();
    first->pan = -1;
    second->pan = 1;
    first->Play();
    Hear(250);  // the device asks whenever it likes
    second->Play(0.01);
    Frames(1);
    auto [left, right] = Hear(1000);
    auto start = [](auto& wave) {
        return std::find_if(wave.begin(), wave.end(), [](float v) { return v != 0; }) - wave.begin();
    };
    EXPECT_EQ(start(left), 0);
    EXPECT_EQ(start(right), 441);
    EXPECT_FLOAT_EQ(left[900], 0.5);
}

TEST_F(AudioTest, NothingClicks) {
    auto source = MakeSource();
    std::vector<float> heard;
    auto listen = [&] {
        Frames(1);
        auto [left, right] = Hear(1500);
        heard.insert(heard.end(), left.begin(), left.end());
        return left.back();
    };
    source->loops = true;
    source->Play();
    EXPECT_FLOAT_EQ(listen(), 0.5);
    source->Pause();
    EXPECT_EQ(listen(), 0);
    source->Unpause();
    EXPECT_FLOAT_EQ(listen(), 0.5);
    source->volume = 0.5;
    EXPECT_FLOAT_EQ(listen(), 0.25);
    Application::SetFocused(false);
    EXPECT_EQ(listen(), 0);
    Application::SetFocused(true);
    EXPECT_FLOAT_EQ(listen(), 0.25);
    source->Stop();
    EXPECT_EQ(listen(), 0);
    EXPECT_LT(BiggestStep(heard), 0.01);
}

TEST_F(AudioTest, ThePitchStretchesAndTurnsTheWave) {
    std::vector<int16_t> rising(1000);
    std::iota(rising.begin(), rising.end(), int16_t(0));
    for (int16_t& value : rising) value = int16_t(value * 32);
    auto clip = AudioClip::Create(rising, AudioMixer::RATE / 2);  // of half the device's rate
    auto at = [&](float pitch, size_t sample) {
        auto source = MakeSource();
        source->clip = clip.get();
        source->pitch = pitch;
        source->Play();
        Frames(1);
        return Hear(4000).first[sample] * 32768 / 32;
    };
    EXPECT_NEAR(at(1, 1001), 500.5, 0.01);
    EXPECT_NEAR(at(3, 200), 300, 0.01);
    EXPECT_NEAR(at(-1, 200), 899, 0.01);
    EXPECT_EQ(at(3, 800), 0);
}

TEST_F(AudioTest, SoundFilesAreUnpackedAsTheyPlay) {
    const std::string path = Files::TemporaryFolder() + "/tone.ogg";
    ASSERT_EQ(std::system(("sox -V1 -n -r 44100 -c 2 " + path + " synth 2 sine 441 gain -6 remix 1 0").c_str()), 0);
    const std::string bytes = Files::Read(path).value();
    auto clip = AudioClip::Decode(bytes);
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Length(), 2);

    auto source = MakeSource();
    source->clip = clip.get();
    source->Play();
    Frames(1);
    auto [left, right] = Hear(3 * AudioMixer::RATE);
    for (size_t i = 1000; i < 80000; i += 12345)
        EXPECT_NEAR(left[i], 0.5 * std::sin(2 * std::numbers::pi * double(i) / 100), 0.03) << i;
    EXPECT_LT(*std::max_element(right.begin(), right.end()), 0.05);
    EXPECT_EQ(left[2 * AudioMixer::RATE + 10], 0);

    EXPECT_FALSE(AudioClip::Decode("no sound"));
    EXPECT_FALSE(AudioClip::Decode(""));
    for (size_t place = 0; place < bytes.size(); place += 997) {  // damaged on its way
        std::string damaged = bytes;
        damaged[place] = char(~damaged[place]);
        damaged.resize(bytes.size() - place % 7 * 100);
        auto clip = AudioClip::Decode(damaged);
        if (!clip) continue;
        EXPECT_LE(clip->Length(), 600);
        _mixer.Play(1, clip->GetSamples(), 0, {.speed = 3});
        _mixer.Send();
        Hear(AudioMixer::RATE);
    }
}

TEST_F(AudioTest, ManySoundsAtOnceAreTurnedDownAndNotCutOff) {
    std::vector<int16_t> wave(AudioMixer::RATE / 2);
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = int16_t(LOUD * std::sin(double(i) / 10));
    const auto tone = AudioClip::Create(wave, AudioMixer::RATE);
    for (int number = 0; number < 8; ++number) _mixer.Play(number, tone->GetSamples(), 0, {});
    _mixer.Play(8, _second->GetSamples(), 0.75, {});
    _mixer.Send();
    const auto loud = Hear(AudioMixer::RATE / 2).first;
    EXPECT_LT(std::ranges::max(loud), 1);
    EXPECT_LT(std::ranges::count_if(loud, [](float value) { return value > 0.98f; }), std::ssize(loud) / 10)
        << "flat tops";
    EXPECT_FLOAT_EQ(Hear(AudioMixer::RATE / 2).first.back(), 0.5f) << "the volume is back";
}

TEST_F(AudioTest, StreamedMusicSoundsTheSameInEveryPassAndForEveryPlay) {
    const auto samples = AudioClip::Load("sounds/BGM_StageClear")->GetSamples();
    ASSERT_TRUE(samples->IsLong());
    const int frames = int(samples->frames);
    const auto whole = samples->OpenStream();
    whole->Unpack(0, frames);
    const AudioMixer::Tone asRecorded{.speed = float(AudioMixer::RATE) / float(samples->rate), .loops = true};
    const double step = double(asRecorded.speed) * samples->rate / AudioMixer::RATE;
    constexpr int LATER = 1000;  // frames until a second play begins
    _mixer.Play(1, samples, 0, asRecorded);
    _mixer.Play(2, samples, double(LATER) / AudioMixer::RATE, asRecorded);
    _mixer.Send();
    const auto heard = Hear(frames + 5 * LATER).first;
    const auto recorded = [&](int at) { return whole->At(std::fmod(at * step, frames), 0); };
    int wrong = 0;
    for (int at = 2 * LATER; at < std::ssize(heard); ++at)
        wrong += std::abs(heard[size_t(at)] - recorded(at) - recorded(at - LATER)) > 0.002f;
    EXPECT_LE(wrong, 2) << "only the very last frame of a pass may differ";
}

TEST_F(AudioTest, ADroppedWaveComesBackAndOneThatPlaysStays) {
    const auto clip = AudioClip::Load("sounds/UI_Transition");
    const auto play = [&](bool isDroppedMeanwhile) {
        _mixer.Play(1, clip->GetSamples(), 0, {});
        _mixer.Send();
        Hear(1000);
        if (isDroppedMeanwhile) AudioClip::DropUnusedWaves();
        const auto rest = Hear(int(clip->Length() * AudioMixer::RATE)).first;
        _mixer.Send();
        return rest;
    };
    const auto first = play(false);
    const double loudest =
        double(1000 + (std::ranges::max_element(first) - first.begin())) * clip->GetSamples()->rate / AudioMixer::RATE;
    ASSERT_GT(clip->GetSamples()->At(loudest, 0), 0);
    EXPECT_EQ(play(true), first);

    AudioClip::DropUnusedWaves();
    EXPECT_EQ(clip->GetSamples()->At(loudest, 0), 0);
    EXPECT_EQ(play(false), first);
}

}  // namespace
