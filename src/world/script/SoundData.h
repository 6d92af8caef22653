#pragma once

#include <string>
#include <string_view>

namespace ScriptEventData {

// A sound as scripts name it: "clip@group".
class SoundData {
public:
    SoundData() = default;
    explicit SoundData(std::string_view clipAtGroup);  // throws when there is no "@"

    const std::string& clipName() const { return _clip; }
    const std::string& groupName() const { return _group; }
    std::string ToString() const { return _clip + "@" + _group; }

    void Play() const;
    void Stop() const;

private:
    std::string _group, _clip;
};

}  // namespace ScriptEventData
