#pragma once

#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/files/Asset.h"
#include "engine/motion/Curve.h"

// Values of an object and those below it over time, and calls at certain moments. Read from the content.
class AnimationClip : public Asset {
public:
    struct Track {
        std::string path;   // of the object below the animator, "" for its own
        std::string value;  // "position.x", "rotation.z", "scale.x", "color.a", "active", "sprite", or any field
        Curve curve;
        std::vector<std::string> names;  // a sprite track's sprite names, indexed by the curve's value
        std::vector<Ref<Sprite>> sprites;
        int channel = -1;  // the index of the animated property among all of the animator's states
    };
    struct Call {
        float time;
        std::string operation, text;
    };

    float length = 0.5f;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // in the order of their times

    bool Calls(std::string_view operation) const;
};
