#include "sound/SoundManager.h"
#include "Headless.h"
#include "core/objects/QorSingletonManager.h"
#include "engine/files/Files.h"
#include "engine/templates/Template.h"

namespace {

class Sounds : public Headless {
protected:
    Sounds() {
        sounds.Initialize(QorSoundManager::CHANNEL_COUNT);
        sounds.Load(Json::Parse(R"({"group_set": {
            "bgm": {"loop": true, "clip_set": {"BGM_Title": {}}},
            "sfx_ui": {"volume": 0.5, "clip_set": {
                "Block_Match1": {"method": "overlay", "volume": 2, "pitch": 5},
                "Block_Match2": {"method": "overwrite"},
                "Block_Match3": {}}}}})"));
    }
    ~Sounds() override { QorSingletonManager::RemoveAll(); }

    SoundManager& sounds = SoundManager::Instance();
};

TEST_F(Sounds, AreHeardOnceAnewOrTogether) {
    auto once = sounds.PlaySFX("Block_Match3");
    ASSERT_TRUE(once);
    EXPECT_FALSE(sounds.PlaySFX("Block_Match3"));
    Wait(5);
    EXPECT_EQ(sounds.PlaySFX("Block_Match3"), once);

    auto anew = sounds.PlaySFX("Block_Match2");
    EXPECT_EQ(sounds.PlaySFX("Block_Match2"), anew);

    for (int i = 2; i < QorSoundManager::CHANNEL_COUNT; ++i) EXPECT_TRUE(sounds.PlaySFX("Block_Match1")) << i;
    EXPECT_FALSE(sounds.PlaySFX("Block_Match1"));  // all channels are busy
    EXPECT_FALSE(sounds.PlaySFX("nothing"));
    ExpectLog(ELog::WARNING, "Cannot find soundclip [nothing] of group [sfx_ui]");
}

TEST_F(Sounds, StayWithinTheirLimitsAndFollowTheVolume) {
    auto channel = sounds.PlaySFX("Block_Match1");
    EXPECT_EQ(channel->volume, 1);
    EXPECT_EQ(channel->pitch, 3);
    sounds.SetGroupVolume(0.25f, "sfx_ui");
    Frames(1);
    EXPECT_EQ(channel->volume, 0.25f);
    EXPECT_TRUE(sounds.PlayWithClipAtGroup("BGM_Title@bgm"));
    EXPECT_FALSE(sounds.PlayWithClipAtGroup("BGM_Title@bgm@x"));
}

TEST_F(Sounds, ResumeExactlyWhatWasPaused) {
    auto music = sounds.PlayBGM("BGM_Title");
    auto tick = sounds.PlaySFX("Block_Match3");
    sounds.StopSFX("Block_Match3");
    sounds.PauseAll();
    EXPECT_FALSE(music->IsPlaying());
    EXPECT_FALSE(sounds.IsPlaying("BGM_Title", "bgm"));
    EXPECT_FALSE(tick->IsPlaying());
    EXPECT_EQ(sounds.PlaySFX("Block_Match1"), tick);  // a paused channel isn't free, though it is silent
    sounds.ResumeAll();
    EXPECT_TRUE(music->IsPlaying());
}

TEST_F(Sounds, LeaveTheMemoryWhenTheSceneChangesAndAreReadAgain) {
    const Ref<AudioClip> music = sounds.PlayBGM("BGM_Title")->clip;
    ASSERT_TRUE(music);
    sounds.RemoveAllAudioClips();
    EXPECT_FALSE(music);
    EXPECT_TRUE(sounds.PlayBGM("BGM_Title")->clip);
}

TEST_F(Sounds, LeaveTheMemoryWithoutSilencingATemplateThatHasTheSameOne) {
    const auto jukebox = Template::FromText("jukebox", "Jukebox:\n  AudioSource  clip=sounds/BGM_Title\n");
    ASSERT_TRUE(jukebox->Instantiate<AudioSource>()->clip);
    sounds.PlayBGM("BGM_Title");
    sounds.RemoveAllAudioClips();
    EXPECT_TRUE(jukebox->Instantiate<AudioSource>()->clip);
}

TEST_F(Sounds, RememberThePlayersSwitches) {
    EXPECT_TRUE(sounds.IsBGMOn());
    sounds.TurnBGMOn(false);
    QorSingletonManager::RemoveAll();
    EXPECT_FALSE(SoundManager::Instance().IsBGMOn());
    EXPECT_TRUE(SoundManager::Instance().IsSFXOn());
    EXPECT_TRUE(Files::Exists(Files::SaveFolder() + "/S1401176078.dat"));
}

}  // namespace
