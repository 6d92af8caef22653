#include "world/entry/WorldMapTutorialButtonTrigger.h"

#include <algorithm>

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "world/entry/WorldMapTutorial.h"

COMPONENT(WorldMapTutorialButtonTrigger);

bool WorldMapTutorialButtonTrigger::Exists(std::string_view triggerKey) {
    return std::ranges::any_of(GameObject::FindComponents<WorldMapTutorialButtonTrigger>(),
                               [&](const auto& trigger) { return trigger->_triggerKey == triggerKey; });
}

void WorldMapTutorialButtonTrigger::Describe(Fields& field) { FIELDS(field, _targetButton, _triggerKey); }

void WorldMapTutorialButtonTrigger::Awake() {
    _targetButton->onClick = [earlier = std::move(_targetButton->onClick), key = _triggerKey] {
        if (earlier) earlier();
        MessageBroker::Publish(WorldMapTutorial::MessageTrigger{key});
    };
}
