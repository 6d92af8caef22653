#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Routine.h"
#include "engine/values/OrderedMap.h"

class CharacterObject;
class GameObject;

// Keeps the characters of the world map by the ids of the table "character".
class CharacterManager : public Object {
public:
    Routine Init(Ref<GameObject> container);  // creates those that the story has left visible
    void Clear();

    // Creates the character on a cell, or puts it there anew. One that the story has fixed goes to its own place
    // instead, unless a script asks. The callback runs inside the call, with null when there can be no such character.
    void CreateCharacter(const std::function<void(Ref<CharacterObject>)>& callback, const std::string& id,
                         Vector2 index, bool isSave, bool isScript);
    void RemoveCharacter(std::string_view id);

    // Null when there is none.
    Ref<CharacterObject> GetCharacter(std::string_view id) const { return _characterObjectList.Get(id); }
    Ref<CharacterObject> GetFirstPC() const;
    Ref<CharacterObject> GetRandomPC() const;
    const OrderedMap<std::string, Ref<CharacterObject>>& CharacterObjectList() const { return _characterObjectList; }

    void SetVisible(bool visible);  // fades all of them
    void SaveCharacterList();

private:
    static constexpr float SCALE = 0.5f;

    Ref<CharacterObject> Create(const std::string& id, const std::string& skin);
    std::vector<Ref<CharacterObject>> PlayerCharacters() const;

    Ref<GameObject> _characterContainer;
    OrderedMap<std::string, Ref<CharacterObject>> _characterObjectList;
};
