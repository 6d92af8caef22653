#include <algorithm>
#include <array>
#include <cmath>

#include "engine/sound/AudioSource.h"
#include "engine/values/Random.h"
#include "sound/SoundManager.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/StageScene.h"

namespace {

// A stage that is heard through a mixer, as through the loudspeaker, but so softly that the mixer limits nothing: the
// highest peak then tells how far it would turn everything down, the music too.
class StageMix : public StageScene {
protected:
    StageMix() {
        AudioSource::mixer = &_mixer;
        SoundManager::Instance().SetMasterVolume(SOFTLY);
    }
    ~StageMix() override { AudioSource::mixer = nullptr; }

    bool ListenUntil(const std::function<bool()>& condition) {
        return WaitUntil([&] {
            _mixer.Mix(_heard.data(), int(_heard.size() / 2));
            for (const float value : _heard) _highestPeak = std::max(_highestPeak, std::abs(value) / SOFTLY);
            return condition();
        });
    }

    double DecibelsTurnedDown() const { return std::max(0.0, 20 * std::log10(double(_highestPeak))); }

private:
    static constexpr float SOFTLY = 0.1f;

    AudioMixer _mixer;
    std::array<float, size_t(2 * AudioMixer::RATE / 60)> _heard;  // in a frame
    float _highestPeak = 0;
};

TEST_F(StageMix, LosesNoSoundOfALargeChainAndDoesNotPumpTheMusic) {
    Log::Recorder log;
    Random::Seed(4);
    Enter(8, "turns 20\nH row\nV column\nB bomb", R"(
    o o H o o o o o V o o
    o V o o B o B o o H o
    o o o H o o o V o o o
    o B o o o V o o o B o
    o o o o H B V o o o o
    o H o o o H o o o V o
    o o o V o o o H o o o
    o B o o B o B o o B o
    o o V o o o o o H o o)");
    Play(8);
    ASSERT_GT(SoundManager::Instance().GetSoundGroup("sfx_ui")->clips.Count(), 100);
    const int middle = 5 + 4 * 11;
    Tap(PointOf(middle));
    ASSERT_TRUE(ListenUntil(IsAtRest));
    InGameController::Instance().MissionFinisher()->ClearGame();  // 20 turns become special blocks, and go off
    ASSERT_TRUE(ListenUntil([] { return !InGameController::Instance().Active(); }));

    EXPECT_FALSE(log.Has(ELog::LOG, "is not heard")) << log.Text();
    EXPECT_LT(DecibelsTurnedDown(), 0.6) << "usual is 0, however the blocks fall; equal sounds that add up make it 9";
}

TEST_F(StageMix, MatchesOfOneFrameAreARunUpTheScale) {
    Enter(8, "turns 20", R"(
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o 1 2 o o o o o
    o o o o 2 1 o o o o o
    o o o o 1 2 o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o)");
    Play(8);
    const int left = 4 + 4 * 11;
    Drag(PointOf(left), PointOf(left + 1));
    const auto place = [](const char* name) {
        for (const auto& source : GameObject::FindComponents<AudioSource>())
            if (source->IsPlaying() && source->clip == SoundManager::Instance().GetSoundClip(name, "sfx_ui")->audioClip)
                return source->Position();
        return -1.0;
    };
    ASSERT_TRUE(WaitUntil([&] { return place("Block_Match2") > 0; }, 3));
    EXPECT_NEAR(place("Block_Match1") - place("Block_Match2"), 0.033, 0.001);
}

}  // namespace
