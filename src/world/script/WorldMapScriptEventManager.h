#pragma once

#include "core/QORBehaviour.h"

// What the world map plays when the player comes back to it.
// Not built: the story
class WorldMapScriptEventManager : public QORBehaviour {
public:
    enum class EEnteranceEvent { STAGE_CLEAR = 1, STAGE_FAILED = 2 };

    static void AddEnteranceEvent(EEnteranceEvent /*event*/) {}
    static void RemoveEnteranceEvent(EEnteranceEvent /*event*/) {}

    void StopIdleEvent() {}
    void Clear() {}

protected:
    void OnDestroy() override { Clear(); }
};
