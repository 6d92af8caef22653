#pragma once

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

// One sound channel. Without a clip it is silent.
//
// What plays and how far it is follows the game's clock alone, so that a game goes the same way on a machine without
// sound; the mixer plays along.
class AudioSource : public Component {
public:
    ~AudioSource() override;

    Ref<AudioClip> clip;
    float volume = 1, pitch = 1, pan = 0;  // pitch -3 to 3, pan -1 (left) to 1
    bool loops = false, muted = false;

    void Play(double delaySeconds = 0);  // from the start; a paused one goes on where it was
    void Pause();
    void Unpause();
    void Stop();
    bool IsPlaying() const;   // a paused one is not
    double Position() const;  // seconds

    void Describe(Fields& field) override;

    static void SetMuted(bool muted);           // everything: the window lost the focus
    static void StepAll();                      // for the frame loop
    static inline AudioMixer* mixer = nullptr;  // null in a headless game

protected:
    void OnDisable() override { Stop(); }

private:
    bool HasSound() const;
    double Reached() const;  // seconds of the clip, all passes of a loop counted
    bool IsOver() const;
    AudioMixer::Tone WantedTone() const;
    void Follow();  // passes changes of the fields above to the mixer, and notices the end

    std::shared_ptr<AudioClip::Samples> _sound;  // what plays or is paused
    AudioMixer::Tone _tone;                      // what the mixer knows
    int _number = 0;                             // identifies this play to the mixer
    double _from = 0, _since = 0;                // the place in the clip at a moment of the clock
    double _delay = 0;                           // the rest of the start delay, while paused
};
