#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"

// What the world map plays when the player comes back to it.
// Not built: the story
class WorldMapScriptEventManager : public QORBehaviour {
public:
    enum class EEnteranceEvent { FIRST_ENTERANCE = 0, STAGE_CLEAR = 1, STAGE_FAILED = 2 };

    static void AddEnteranceEvent(EEnteranceEvent /*event*/) {}
    static void RemoveEnteranceEvent(EEnteranceEvent /*event*/) {}
    static void ClearAllEnteranceEvents() {}

    bool PlayScriptForce(std::function<void(bool)> callback, const std::string& /*scriptName*/,
                         bool /*saveChangedData*/, bool /*inOverwrite*/, bool /*bCheckScriptReadable*/) {
        if (callback) callback(false);
        return false;
    }
    void PlayCharacterClickEvent(const std::string& /*characterId*/) {}
    void StartIdleEvent() {}
    void StopIdleEvent() {}
    void Clear() {}

protected:
    void OnDestroy() override { Clear(); }
};
