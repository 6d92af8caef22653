#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

class Animator;
class AudioSource;
class Bundle;

// Plays a film on its object, which lies on a canvas. There is no decoder: a film is a bundle with a template "Film",
// whose animator moves stills, figures and captions through the state "play". An audio source beside the animator
// is its sound track.
class VideoPlayer : public Component {
public:
    static constexpr float WIDTH = 1136, HEIGHT = 640;  // of every film

    VideoPlayer();
    ~VideoPlayer() override;

    std::function<void()> onPrepared, onEnd;
    std::function<void(const std::string&)> onError;
    bool isMuted = false;  // read by Play

    void Open(const std::string& path);  // reports that it is prepared, or an error, in a later frame
    void Play();                         // once it is prepared; its end is reported once
    void SetPaused(bool isPaused);
    void Close();                  // takes the picture away, and reports nothing more
    void FadeOut(double seconds);  // the same, softly for eye and ear

    double Position() const;  // seconds

protected:
    void OnDestroy() override { Close(); }

private:
    void Prepare(const std::string& path);

    Owned<Bundle> _bundle;
    Ref<Animator> _film;
    Ref<AudioSource> _soundTrack;  // null for a silent film
    int _opening = 0;              // incremented by every Open, so that an outdated callback does nothing
};
