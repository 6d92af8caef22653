#pragma once

#include "core/objects/ResourcesQueue.h"
#include "sound/QorSoundManager.h"

// The game's sounds. They are read when they are first played: from the content, or from the bundle of their group.
class SoundManager : public QorSoundManager {
public:
    static SoundManager& Instance();  // made anew after a return to the title

    void Reset();  // silent, with the catalogue as it is now
    void Clear() override;
    void RemoveAllAudioClips() override;

    void PlayThemaBGM(std::string_view clip);  // in place of the music that plays
    void StopThemaBGM();                       // back to the music of the world map

    // The whole game faster or slower.
    float PitchMagnification() const { return _pitchMagnification; }
    void SetPitchMagnification(float magnification);

protected:
    Ref<AudioClip> LoadClip(const SoundGroup& group, const SoundClip& clip) override;
    float PitchOf(const SoundClip& clip) const override { return clip.now.pitch * _pitchMagnification; }

private:
    Ref<AudioClip> ReadOwn(const std::string& path);

    static constexpr int LOCAL_SOUNDS = 5;  // of downloaded groups, kept at a time
    ResourcesQueue<AudioClip> _localSoundQueue{LOCAL_SOUNDS};
    std::vector<Owned<AudioClip>> _ownClips;  // templates may have the same sounds, and keep theirs
    float _pitchMagnification = 1;
};
