#pragma once

#include <vector>

#include "engine/objects/Routine.h"
#include "events/EventBase.h"

// What all live events do together.
// Not built: the live events
namespace EventHelper {

int SkinEventHurdleLevel();  // the stage from which the player can win an event's skins

inline std::vector<EventBase*> GetEventBaseByCategory(EventBase::E_EventCategory /*category*/) { return {}; }
inline EventBase* GetEventBaseByEventId(int /*eventId*/) { return nullptr; }
inline void PreCheck(bool /*saveToCache*/) {}  // once the player's state is there

// One of them has something to show on the world map.
inline bool CheckKickToWorldMap() { return false; }

// Their popups on the world map. None opens while the function says true.
inline Routine Co_CheckEventFlow(std::function<bool()> /*isSkipped*/) { co_return; }

// The events add their own calls to those with which a stage ends.
inline void UpdateClearBatch(Json& /*calls*/, bool /*isBatch*/) {}
inline void UpdateFailBatch(Json& /*calls*/) {}
inline void UpdateExitBatch(Json& /*calls*/) {}

}  // namespace EventHelper
