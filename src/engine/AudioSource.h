#pragma once

#include "engine/AudioClip.h"
#include "engine/Component.h"

// One sound channel. Without a clip it is silent.
class AudioSource : public Component {
public:
    ~AudioSource() override;

    Ref<AudioClip> clip;
    float volume = 1, pitch = 1, pan = 0;        // pitch -3 to 3, pan -1 (left) to 1
    bool loops = false, muted = false;

    void Play(double delaySeconds = 0);  // from the start; a paused one goes on where it was
    void Pause();
    void Unpause();
    void Stop();
    bool IsPlaying() const;              // a paused one is not
    double Position() const;             // seconds

    static void SetMuted(bool muted);    // everything: the window lost the focus
    static void StepAll();               // for the frame loop

private:
    int _channel = -1;
};
