#pragma once

#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "world/Town.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/touch/WorldTouchController.h"

// The town with the rows of its characters.
class Townsfolk : public Town {
protected:
    Townsfolk() {
        TableReader::Read(Statics::Instance(), "character", Json::Parse(*Files::ReadContent("tables/character.json")));
    }

    void OpenTown() {
        BuildTown();
        characters = map->CharacterManager();
        WorldTouchController::Instance()->SetTouchEnable(true);
    }

    // As the story does it.
    Ref<CharacterObject> Put(const std::string& id, Vector2 cell) {
        Ref<CharacterObject> created;
        characters->CreateCharacter([&](Ref<CharacterObject> one) { created = one; }, id, cell, true, true);
        return created;
    }

    static Vector3 Cell(int x, int y) { return ExtensionMethod::ConvertToIsoPosition(TileIndexer{x, y}); }

    Ref<CharacterManager> characters;
};
