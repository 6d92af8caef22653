#pragma once

#include "engine/Single.h"

// Plays the story of a mission on the world map.
// Not built: the story
class MissionScriptEventManager {
public:
    static MissionScriptEventManager& Instance() { return Single<MissionScriptEventManager>(); }

    void Clear() {}
    bool playingEvent() const { return false; }
};
