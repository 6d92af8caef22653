#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Json.h"
#include "sound/SoundOption.h"

// Plays sounds by clip and group over a fixed number of channels. A catalogue says which clips there are and how they
// are played; the player's switches for music and effects are kept in a small file. Where the audio of a clip comes
// from is left to the game's own manager.
class QorSoundManager : public QORBehaviour {
public:
    static constexpr const char* NO_GROUP = "no_group";
    static constexpr const char* BGM = "bgm";
    static constexpr const char* SFX_UI = "sfx_ui";
    static constexpr const char* PREFS_BGM = "PREFS_BGM";
    static constexpr const char* PREFS_EFFECT = "PREFS_EFFECT";
    static constexpr int CHANNEL_COUNT = 32;

    void Initialize(int channelCount);  // silent and empty until a catalogue is loaded
    void Load(const Json& catalogue);
    virtual void Clear();

    // Delays are milliseconds. They answer the channel; null for an unknown clip, one that plays already and may only
    // be heard once, and when all channels are busy.
    Ref<AudioSource> Play(std::string_view clip, std::string_view group, unsigned delay = 0);
    Ref<AudioSource> PlaySFX(std::string_view clip, unsigned delay = 0) { return Play(clip, SFX_UI, delay); }
    Ref<AudioSource> PlayBGM(std::string_view clip, unsigned delay = 0) { return Play(clip, BGM, delay); }
    Ref<AudioSource> PlayWithClipAtGroup(std::string_view clipAtGroup, unsigned delay = 0);  // "clip@group"

    void StopClip(std::string_view clip, std::string_view group);
    void StopSFX(std::string_view clip) { StopClip(clip, SFX_UI); }
    void StopBGM(std::string_view clip) { StopClip(clip, BGM); }
    void StopClipAtGroup(std::string_view clipAtGroup);
    void StopGroup(std::string_view group);
    void StopAll();

    void Pause(std::string_view clip, std::string_view group);
    void Pause(std::string_view group);
    void PauseAll();
    void Resume(std::string_view clip, std::string_view group);
    void Resume(std::string_view group);
    void ResumeAll();  // all that was paused here

    // A clip counts as playing until its channel is stopped or used again.
    bool IsPlaying(std::string_view clip, std::string_view group) const;
    bool IsPlayingByClipAtGroup(std::string_view clipAtGroup) const;

    SoundGroup* GetSoundGroup(std::string_view group) { return _groups.Find(group); }
    SoundClip* GetSoundClip(std::string_view clip, std::string_view group);  // what follows an "@" is left out
    void SetGroupVolume(float volume, std::string_view group);
    void SetClipVolume(float volume, std::string_view clip, std::string_view group);
    void SetDefaultGroup(std::string_view group);
    void SetDefaultClip(std::string_view clip, std::string_view group);
    float MasterVolume() const { return _masterOptions.now.volume; }
    void SetMasterVolume(float volume);
    void SetMute(bool mute);
    virtual void RemoveAllAudioClips();  // frees their memory; whoever plays one loads it anew

    // The player's switches.
    void TurnBGMOn(bool on) { Turn(PREFS_BGM, BGM, on); }
    void TurnSfxOn(bool on) { Turn(PREFS_EFFECT, SFX_UI, on); }
    bool IsBGMOn() const { return GetOptionData(PREFS_BGM, 1) == 1; }
    bool IsSFXOn() const { return GetOptionData(PREFS_EFFECT, 1) == 1; }
    int GetOptionData(std::string_view key, int otherwise) const;
    bool SetOptionData(std::string_view key, int value);

    void OnApplicationFocus(bool focused) override { SetMute(!focused); }

protected:
    void Awake() override { LoadOptionData(); }
    void Update() override;

    virtual Ref<AudioClip> LoadClip(const SoundGroup& group, const SoundClip& clip) = 0;  // null when missing
    virtual float PitchOf(const SoundClip& clip) const { return clip.now.pitch; }

    struct Channel {
        Ref<AudioSource> source;
        SoundClip* clip = nullptr;  // the last one that was started
        bool isPaused = false;      // here, and to be resumed here
    };
    std::vector<Channel> _channels;

private:
    template <class Do> void ForEach(const SoundClip* clip, const Do& perform);
    float VolumeOf(const SoundClip& clip);
    void Stop(Channel& channel);
    void Turn(std::string_view key, std::string_view group, bool on);
    void LoadOptionData();

    SoundOption _masterOptions;
    OrderedMap<std::string, SoundGroup> _groups;
    int _channelCount = 0;
    bool _isDirty = false, _mute = false;
    Json _options;
};
