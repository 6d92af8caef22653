#pragma once

// Plays a stage in the player's place.
class AutoPlayManager {
public:
    static AutoPlayManager& it() {
        static AutoPlayManager manager;
        return manager;
    }

    bool IsOn() const { return _isOn; }
    bool IsPaused() const { return _pause; }
    void Play() { _isOn = true; }
    void Stop() { _isOn = _pause = false; }
    void Pause() { _pause = true; }
    void Resume() { _pause = false; }

private:
    bool _isOn = false, _pause = false;
};
