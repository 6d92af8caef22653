#pragma once

#include <string_view>

#include "engine/objects/MessageBroker.h"
#include "engine/objects/Object.h"

class CharacterObject;
class WorldCameraController;
class WorldDecoManager;
class WorldMapManager;
class WorldObject;
class WorldObjectManager;
struct BaseMapObjectData;

// The world map as the actions reach it. Without a booted map these throw, which stops the script.
namespace StoryMap {

WorldMapManager& Map();
WorldCameraController& Camera();
WorldObjectManager& Objects();
WorldDecoManager& Decorations();

// Null, with a warning, when it is not on the map. The story goes on without it.
Ref<CharacterObject> Actor(std::string_view id);
Ref<WorldObject> Thing(std::string_view id);

// Also of a structure that the camera has not come near yet, and that is therefore not built. Null when unknown.
const BaseMapObjectData* RecordOf(std::string_view objectId);

void WarnUnanswered(std::string_view request);

// Sends a message whose Callback an action waits for. When the map has no interface, it calls back itself.
template <class Message, class... Answer> void Ask(std::string_view request, const Message& message, Answer... answer) {
    if (MessageBroker::HasReceivers<Message>()) return MessageBroker::Publish(message);
    WarnUnanswered(request);
    message.Callback(answer...);
}

// For a move or a fade, whose end is never reported when another action takes its target away.
class Deadline {
public:
    bool HasPassed(float deltaTime, float expectedSeconds) {
        const bool hasPassed = _seconds > expectedSeconds + GRACE_SECONDS;
        _seconds += deltaTime;
        return hasPassed;
    }

private:
    static constexpr float GRACE_SECONDS = 0.5f;

    float _seconds = 0;
};

}  // namespace StoryMap
