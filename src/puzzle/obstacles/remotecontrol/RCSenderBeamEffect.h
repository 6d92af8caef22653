#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The beam from a remote control to its receiver.
// Not built: remote controls
class RCSenderBeamEffect : public QORBehaviour {
public:
    void Activate(int /*sender*/, int /*receiver*/, std::function<void()> onEnd) {
        if (onEnd) onEnd();
    }
};

inline const bool knowsRCSenderBeamEffect = ComponentClasses::Add<RCSenderBeamEffect>("RCSenderBeamEffect");
