#pragma once

#include "core/QORBehaviour.h"

// Tells when the game takes more memory than the server's limit for this device. Nothing is collected: whoever owns
// memory frees it.
class AutoGarbageCollector : public QORBehaviour {
protected:
    void Awake() override { gameObject->KeepAcrossScenes(); }
    void Update() override;

private:
    static constexpr int FRAMES_BETWEEN_LOOKS = 30;
    bool _isAbove = false;
};
