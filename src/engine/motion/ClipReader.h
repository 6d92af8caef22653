#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/values/Outline.h"

// Reads a clip from the lines of a content file:
//
//   Picture scale 0:1 0.1:1.25 out_back 0.4:0       # the child "Picture", from key to key
//   position 0:0,0 0.4:0,-10 in_quad                # the object's own
//   Picture color 0:#ffffffff 0.4:#ffd25c00
//   Picture sprite 0:eyes_open 0.2:eyes_shut
//   Bar position.y 0:now 0.3:0 out_back             # from wherever the last play has left it
//   at 0.05 PlaySound "Block_Match1"
//   at end EndFrame
//
// A word behind a key says how the value gets there: an easing, "smooth" or "jump"; without one it is even.
class ClipReader {
public:
    static constexpr float FROM_NOW = std::numeric_limits<float>::quiet_NaN();  // the first key's value for "now"

    explicit ClipReader(AnimationClip& clip) : _clip(clip) { clip.length = 0; }

    void Inherit(const AnimationClip& other);  // tracks that are read afterwards replace inherited ones
    void Read(const Outline& line);            // throws on a malformed line
    void Finish(float seconds);                // 0 lasts as long as its keys and calls

private:
    static constexpr float END = -1;  // the time of a call at the end

    struct WrittenKey {
        Curve::Key key;  // without its value
        std::string value;
    };
    void ReadCall(const Outline& line);
    static std::vector<WrittenKey> KeysOf(const Outline& line, size_t first, bool jumps);
    static void SetWay(Curve::Key& key, const std::string& way);
    static std::vector<float> NumbersOf(const std::string& text);
    static std::vector<std::string> PartsOf(const std::string& value, size_t count);
    AnimationClip::Track& NewTrack(const std::string& path, const std::string& value);

    AnimationClip& _clip;
    std::vector<std::string> _ownCalls;
};
