#pragma once

// Plays the story of a mission on the world map.
class MissionScriptEventManager {
public:
    static MissionScriptEventManager& Instance() {
        static MissionScriptEventManager manager;
        return manager;
    }

    void Clear() {}
    bool playingEvent() const { return false; }
};
