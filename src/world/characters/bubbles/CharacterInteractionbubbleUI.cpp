#include "world/characters/bubbles/CharacterInteractionbubbleUI.h"

#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/WorldMapManager.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"

COMPONENT(CharacterInteractionbubbleUI);

void CharacterInteractionbubbleUI::Describe(Fields& field) {
    BaseBubbleUI::Describe(field);
    FIELDS(field, _characterBubble);
}

void CharacterInteractionbubbleUI::Show(std::function<void()> onClosed, const std::string& characterId,
                                        const std::string& objectId) {
    SetPicture(*_characterBubble, characterId);
    _worldObject = WorldMapManager::Instance()->ObjectManager()->GetObject(objectId);
    if (!_worldObject) Log::Error("The map has no object " + objectId + " for the bubble of " + characterId);
    BaseBubbleUI::Show(std::move(onClosed), 0);
}

void CharacterInteractionbubbleUI::Updater(Vector3) {
    if (_worldObject) SetPosition(_worldObject->uiPosition());
}
