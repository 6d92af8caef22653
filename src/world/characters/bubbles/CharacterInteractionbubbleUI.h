#pragma once

#include "world/characters/bubbles/BaseBubbleUI.h"

class WorldObject;

// A character's face over an object of the map. It stays until it is closed.
class CharacterInteractionbubbleUI : public BaseBubbleUI {
public:
    void Show(std::function<void()> onClosed, const std::string& characterId, const std::string& objectId);

    void Describe(Fields& field) override;

protected:
    void Updater(Vector3 cameraPosition) override;

private:
    Ref<Image> _characterBubble;
    Ref<WorldObject> _worldObject;
};
