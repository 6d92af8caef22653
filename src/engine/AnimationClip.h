#pragma once

#include <string>
#include <vector>

#include "engine/Asset.h"
#include "engine/Curve.h"
#include "engine/Sprite.h"

// Values of an object and those below it over time, and calls at certain moments. Read from the content.
class AnimationClip : public Asset {
public:
    struct Track {
        std::string path;                // of the object below the animator, "" for its own
        std::string value;               // "position.x", "rotation", "scale", "color.a", "active", "sprite" ...
        Curve curve;
        std::vector<Ref<Sprite>> sprites;        // of a sprite track, by the curve's value
    };
    struct Call {
        float time;
        std::string operation, text;
    };

    float length = 0.5f;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;
};
