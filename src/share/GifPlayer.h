#pragma once

#include <memory>
#include <string>

#include "core/QORBehaviour.h"

class GifReader;
class Sprite;

// Plays an animated picture from a file, over and over, in the Image of its object.
class GifPlayer : public QORBehaviour {
public:
    enum class EState { None, Loading, Ready, Playing, Pause };  // None also for a file that is no such picture

    void Play(const std::string& path);
    void SetPaused(bool paused);
    EState State() const { return _state; }
    int PictureWidth() const;  // in pixels; 0 while there is none
    int PictureHeight() const;

    GifPlayer();
    ~GifPlayer() override;

protected:
    void Update() override;
    void OnDestroy() override { Drop(); }

private:
    void Load();
    void ShowNext();
    void Drop();

    std::string _path;
    std::unique_ptr<GifReader> _frames;
    Ref<Sprite> _shown;
    EState _state = EState::None;
    double _left = 0;  // seconds that the present frame is still shown
};
