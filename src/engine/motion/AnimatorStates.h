#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/motion/AnimationClip.h"

struct Outline;

// The named states of an animated object: a table from state to clip, which many templates may share. A file of
// the content (".states"), with lines of ClipReader.h below each state:
//
//   state idle1                                     # one frame, then it rests
//   state explode1 0.4                              # lasts 0.4 seconds
//       Picture scale 0:1 0.1:1.25 out_back 0.4:0
//       at end EndFrame
//   state explode2 like explode1 then idle1         # the same, but for what stands below
//       Picture color.a 0.2:1 0.4:0
//   state hint1 1.2 loops
//       Picture rotation 0:0 0.6:8 in_out_sine 1.2:0 in_out_sine
//
// A line "like animations/block" takes over the states of another file; those that follow replace their like.
class AnimatorStates : public Asset {
public:
    struct State {
        std::string name;
        Ref<AnimationClip> clip;
        std::string next;  // played after this one, "" for none
    };
    std::vector<State> states;

    // A name may carry the prefix of its object: "FX1_block1_idle1" finds "idle1" too. Null when unknown.
    const State* Find(std::string_view name) const;
    const State* Need(std::string_view name) const;  // logs one line when it is unknown

    // What the clips move, each value once.
    struct Channel {
        std::string path, value;
    };
    const std::vector<Channel>& Channels() const;

    static Owned<AnimatorStates> FromText(std::string name, std::string_view text);

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    void ReadLike(const Outline& line);
    void ReadState(const Outline& line);
    void Add(State state, Owned<AnimationClip> clip);
    void Complain(const Outline& line, std::string_view error) const;
    void Index() const;
    int& PlaceOf(std::string_view name) const;

    static constexpr int UNKNOWN = -1, REPORTED = -2;  // special values of the indices in _places
    std::vector<Owned<AnimationClip>> _clips;
    // Found out when they are needed, also for states that code has added.
    // The states' indices, cached by every name that was asked for.
    mutable std::unordered_map<std::string, int, Hash, std::equal_to<>> _places;
    mutable std::vector<Channel> _channels;
    mutable size_t _indexed = 0;
};
