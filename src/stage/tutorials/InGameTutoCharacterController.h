#pragma once

#include <string>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

class InGameTutoCharacter;
struct InGameTutoCharacterData;

// Keeps each character of a tutorial from its first scene to the tutorial's end. One is on the screen at a time.
class InGameTutoCharacterController {
public:
    void PreLoadAssetBundleCharacter(const InGameTutoCharacterData& data) { CharacterFor(data); }

    void Show(const InGameTutoCharacterData& data);
    void Hide();
    bool HasMovingCharacter() const;

    void Dismiss();  // all are gone once they have slid out
    void Clear();    // at once

private:
    Ref<InGameTutoCharacter> CharacterFor(const InGameTutoCharacterData& data);

    OrderedMap<std::string, Ref<InGameTutoCharacter>> _characters;  // by name, or else by template
    Ref<InGameTutoCharacter> _currentCharacter;
};
