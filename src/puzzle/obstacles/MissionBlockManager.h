#pragma once

class BlenderController;
class BushBunnyController;
class CheeseBallController;
class JellyBlockController;
class PigeonBlockController;
class RCBlockController;
class ToasterController;
class TramController;

// The controllers of what acts as a group on the board: trams, jelly, pigeons and their like. A stage without them has
// none.
class MissionBlockManager {
public:
    static MissionBlockManager& it() {
        static MissionBlockManager manager;
        return manager;
    }

    void Init() {}
    void Clear() {}

    bool CheckStable() const { return true; }
    bool IsStableAt(int /*cell*/) const { return true; }
    bool HasRemainStableJobs() const { return false; }

    ::BlenderController* BlenderController() const { return nullptr; }
    ::BushBunnyController* BushBunnyController() const { return nullptr; }
    ::CheeseBallController* CheeseBallController() const { return nullptr; }
    ::JellyBlockController* JellyBlockController() const { return nullptr; }
    ::PigeonBlockController* PigeonBlockController() const { return nullptr; }
    ::RCBlockController* RCBlockController() const { return nullptr; }
    ::ToasterController* ToasterController() const { return nullptr; }
    ::TramController* TramController() const { return nullptr; }
};
