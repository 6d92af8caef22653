/*
 * Reads a text table of named animation states and finds states in it by name. FromText reads the
 * lines in order, and each state goes through Add, which keeps its clip. On first use Index gives
 * the tracks channel numbers, by which an Animator orders its values. Lookups cache their results,
 * misses included.
 */
#include "engine/motion/AnimatorStates.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/motion/ClipReader.h"
#include "engine/values/Text.h"

void AnimatorStates::Index() const {
    if (_indexed == states.size()) return;
    _indexed = states.size();
    // Drops cached misses as well, so that a state added since can be found. The channels stay,
    // since animators and tracks hold their numbers.
    _places.clear();
    for (size_t i = 0; i < states.size(); ++i) {
        _places.emplace(states[i].name, int(i));
        if (!states[i].clip) continue;
        for (auto& track : states[i].clip->tracks) {
            // States that move the same value of the same object share a channel.
            auto known = std::find_if(_channels.begin(), _channels.end(), [&](const Channel& channel) {
                return channel.path == track.path && channel.value == track.value;
            });
            // For a new pair this is the size of the list, the index it is about to get. It comes
            // before push_back, which invalidates the iterator.
            track.channel = int(known - _channels.begin());
            if (known == _channels.end()) _channels.push_back({track.path, track.value});
        }
    }
}

const std::vector<AnimatorStates::Channel>& AnimatorStates::Channels() const {
    Index();
    return _channels;
}

int& AnimatorStates::PlaceOf(std::string_view name) const {
    Index();
    auto known = _places.find(name);
    if (known != _places.end()) return known->second;
    int place = UNKNOWN;
    // Cuts the name after one underscore at a time, so the longest known ending wins:
    // "hero_arm_idle" tries "arm_idle", then "idle".
    for (size_t start = name.find('_'); place == UNKNOWN && start != name.npos; start = name.find('_', start + 1)) {
        auto part = _places.find(name.substr(start + 1));
        if (part != _places.end()) place = part->second;
    }
    return _places.emplace(name, place).first->second;
}

const AnimatorStates::State* AnimatorStates::Find(std::string_view name) const {
    int place = PlaceOf(name);
    return place < 0 ? nullptr : &states[size_t(place)];
}

const AnimatorStates::State* AnimatorStates::Need(std::string_view wanted) const {
    int& place = PlaceOf(wanted);
    if (place == UNKNOWN) {
        Log::Warning("no state \"" + std::string(wanted) + "\" in the animation states " + name);
        // Written into the cache through the reference, so the warning comes once for a name until
        // the index is rebuilt.
        place = REPORTED;
    }
    return place < 0 ? nullptr : &states[size_t(place)];
}

namespace {

Owned<Asset> ReadStates(std::string_view path, std::string text) {
    return AnimatorStates::FromText(std::string(path), text);
}

// Nothing reads this constant; its initialiser registers the loader.
[[maybe_unused]] const bool loadsStates =
    Resources::AddLoader<AnimatorStates>("animation states", {".states"}, ReadStates);

}  // namespace

Owned<AnimatorStates> AnimatorStates::FromText(std::string name, std::string_view text) {
    auto read = MakeOwned<AnimatorStates>();
    read->name = std::move(name);
    for (const Outline& line : Outline::Read(text).below) {
        try {
            if (line.Word(0) == "like") read->ReadLike(line);
            else read->ReadState(line);
        } catch (const std::exception& error) {
            read->Complain(line, error.what());
        }
    }
    return read;
}

void AnimatorStates::Complain(const Outline& line, std::string_view error) const {
    Log::Error("line " + std::to_string(line.number) + " of the animation states " + name + " " + std::string(error));
}

// Clips know their place among the values that their own animator moves, so each table has its own.
void AnimatorStates::ReadLike(const Outline& line) {
    const auto other = Resources::Load<AnimatorStates>(line.Word(1));
    if (!other) throw std::runtime_error("is like no states that exist");
    for (const State& state : other->states) {
        auto clip = MakeOwned<AnimationClip>();
        clip->length = state.clip->length;
        clip->loops = state.clip->loops;
        // The copied channel numbers belong to the other table until Index sets them anew.
        clip->tracks = state.clip->tracks;
        clip->calls = state.clip->calls;
        Add({state.name, clip.get(), state.next}, std::move(clip));
    }
}

void AnimatorStates::Add(State state, Owned<AnimationClip> clip) {
    // Clips of replaced states stay here too. The new state takes the old one's position, so a
    // later line overrides an earlier one.
    _clips.push_back(std::move(clip));
    const auto known = std::ranges::find(states, state.name, &State::name);
    if (known == states.end()) states.push_back(std::move(state));
    else *known = std::move(state);
}

void AnimatorStates::ReadState(const Outline& line) {
    if (line.Word(0) != "state" || line.words.size() < 2) throw std::runtime_error("is no state");
    auto clip = MakeOwned<AnimationClip>();
    ClipReader reader(*clip);
    State state{line.words[1], clip.get(), ""};
    float seconds = 0;
    // "state Open 0.5 then Idle" gives 0.5 seconds and Idle as the next state. The word after
    // "then" or "like" is taken along by ++i.
    for (size_t i = 2; i < line.words.size(); ++i) {
        const std::string& word = line.words[i];
        if (word == "loops") {
            clip->loops = true;
        } else if (word == "then") {
            state.next = line.Word(++i);
        } else if (word == "like") {
            auto other = std::ranges::find(states, line.Word(++i), &State::name);
            if (other == states.end()) throw std::runtime_error("is like none above it");
            reader.Inherit(*other->clip);
        } else if (auto number = Text::ParseFloat(word)) {
            seconds = *number;
        } else {
            throw std::runtime_error("has an unknown word \"" + word + "\"");
        }
    }
    for (const Outline& below : line.below) {
        // An error here costs one line; an error above leaves the whole state out, as Add comes
        // last.
        try {
            reader.Read(below);
        } catch (const std::exception& error) {
            Complain(below, error.what());
        }
    }
    reader.Finish(seconds);
    // Keeps the order of the names, because the curve's value is the index. Tracks that came with
    // sprites keep them.
    for (auto& track : clip->tracks)
        if (track.sprites.empty())
            for (auto& sprite : track.names) track.sprites.push_back(Resources::Load<Sprite>(sprite));
    Add(std::move(state), std::move(clip));
}
