#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

// A film over the window. Its end is reported once, in a later frame: also after a skip or a failure, and on a
// machine without a decoder.
class VideoPlayer : public Component {
public:
    std::function<void()> onPrepared, onEnd;
    std::function<void(const std::string&)> onError;

    void Open(const std::string& path);  // reports that it is prepared, or an error
    void Play();
    void Stop();
    bool IsShowing() const { return _showing; }      // from the call of Play on
    double Position() const { return _elapsed; }
    float volume = 1;

protected:
    void Update() override;

private:
    bool _showing = false;
    double _elapsed = 0;
};
