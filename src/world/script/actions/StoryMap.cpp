#include "world/script/actions/StoryMap.h"

#include <stdexcept>

#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldDecoManager.h"
#include "world/objects/WorldObjectManager.h"

namespace StoryMap {

template <class T> static T& Booted(Ref<T> part) {
    if (!part) throw std::runtime_error("there is no world map to play on");
    return *part;
}

template <class T> static Ref<T> WarnIfMissing(Ref<T> found, std::string_view id) {
    if (!found) Log::Warning(Text::Format("the story asks for {0}, which is not on the map", id));
    return found;
}

WorldMapManager& Map() { return Booted(WorldMapManager::Instance()); }
WorldCameraController& Camera() { return Booted(WorldCameraController::Instance()); }
WorldObjectManager& Objects() { return Booted(Map().ObjectManager()); }
WorldDecoManager& Decorations() { return Booted(Map().DecoManager()); }

Ref<CharacterObject> Actor(std::string_view id) {
    return WarnIfMissing(Booted(Map().CharacterManager()).GetCharacter(id), id);
}

Ref<WorldObject> Thing(std::string_view id) { return WarnIfMissing(Objects().GetObject(id), id); }

const BaseMapObjectData* RecordOf(std::string_view objectId) {
    if (const auto object = Objects().GetObject(objectId)) return object->MapObjectData();
    const auto row = Statics::Instance().world_structure.Get(objectId);
    return row ? Objects().RecordOf(*row) : nullptr;
}

void WarnUnanswered(std::string_view request) {
    Log::Warning(Text::Format("the story asks for {0}, but the map's interface doesn't listen", request));
}

}  // namespace StoryMap
