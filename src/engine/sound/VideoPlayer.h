#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

// A film over the window. There is no decoder on this platform yet, so a film can't be opened, and one that is
// played all the same is over with the next frame. The game goes on as if the player had watched it.
class VideoPlayer : public Component {
public:
    std::function<void()> onPrepared, onEnd;
    std::function<void(const std::string&)> onError;
    float volume = 1;

    void Open(const std::string& path);            // reports that it is prepared, or an error, in a later frame
    void Play();                                   // its end is reported once, in a later frame
    void Stop() { _isShowing = false; }            // a skip; the end comes all the same
    bool IsShowing() const { return _isShowing; }  // from the call of Play on
    double Position() const { return 0; }          // seconds

private:
    bool _isShowing = false;
};
