#pragma once

#include <algorithm>
#include <string>

#include "engine/sound/AudioClip.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

// What happens when a sound is asked for while it plays.
enum class ESoundMethod {
    UNIQUE,     // it goes on, and the new request is dropped
    OVERWRITE,  // it starts anew
    OVERLAY,    // both are heard
};

// How a sound is played. A clip takes what it doesn't say from its group, and a group from the whole game, when the
// catalogue is read.
class SoundOption {
public:
    struct Values {
        ESoundMethod method = ESoundMethod::UNIQUE;
        float volume = 1;  // 0 to 1
        float pan = 0;     // -1 (left) to 1
        float pitch = 1;   // -3 to 3
        bool loop = false;
        bool preloading = false;  // read from the start on
    };

    std::string id;
    Values now;

    void Parse(const Json& node, std::string ownId, const SoundOption& parent);
    void SetVolume(float volume) { now.volume = std::clamp(volume, 0.0f, 1.0f); }
    void SetDefault() { now = _default; }  // as the catalogue says

private:
    Values _default;
};

class SoundClip : public SoundOption {
public:
    void Parse(const Json& node, const SoundOption& group, std::string clipId);

    std::string groupId;
    bool isLocal = false;      // comes with the game, although its group is downloaded
    Ref<AudioClip> audioClip;  // null until it is needed
};

class SoundGroup : public SoundOption {
public:
    void Parse(const Json& node, std::string groupId, const SoundOption& master);

    std::string url;           // the bundle of a downloaded group
    std::string localDirPath;  // the folder of its clips
    bool local = true;         // all of it comes with the game
    OrderedMap<std::string, SoundClip> clips;
};
