#include "playthroughs/InPlainSight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/MapData.h"
#include "world/objects/MapSlices.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/ScriptEvent.h"

namespace {

struct Person {
    std::string id;
    TileIndexer cell;
};

// Cells with the same difference lie one below the other, and a figure is higher than two of them.
bool Covers(TileIndexer front, TileIndexer behind) {
    constexpr int HEIGHT = 2;
    const TileIndexer way = behind - front;
    return way.x == way.y && way.x >= 0 && way.x <= HEIGHT;
}

bool HasCrown(const BaseMapObjectData& thing) {
    constexpr const char* KINDS[] = {"tree", "palm", "parasol"};
    return std::ranges::any_of(KINDS, [&](const char* kind) { return Text::Contains(thing.ResourceName, kind); });
}

// It fills the upper two thirds of the picture, and isn't quite as wide.
bool IsInCrown(TileIndexer cell, const BaseMapObjectData& thing) {
    const Rect picture = MapSlices::EdgeOf(thing);
    const Vector2 feet = ExtensionMethod::ConvertToWorldPosition(cell);
    const float x = (feet.x - picture.Center().x) / (0.45f * picture.width);
    const float y = (feet.y - (picture.y + 0.65f * picture.height)) / (0.31f * picture.height);
    return std::hypot(x, y) < 1;
}

void ExpectInPlainSight(const std::vector<Person>& people, const std::string& moment) {
    for (std::size_t one = 0; one < people.size(); ++one)
        for (std::size_t other = 0; other < people.size(); ++other)
            if (one != other && Covers(people[one].cell, people[other].cell))
                ADD_FAILURE() << moment << people[one].id << " covers " << people[other].id;

    const auto expectNotIn = [&](const BaseMapObjectData& thing) {
        if (!HasCrown(thing)) return;
        for (const Person& person : people)
            if (IsInCrown(person.cell, thing))
                ADD_FAILURE() << moment << person.id << " stands in a " << thing.ResourceName;
    };
    const auto map = WorldMapManager::Instance();
    for (const auto& scenery : map->Map()->EnvStructureList()) expectNotIn(scenery);
    for (const auto& [id, structure] : map->Map()->StructureList())  // a parasol is shut until it is built
        if (const auto built = map->ObjectManager()->GetObject(id);
            built && built->CurrentAniId() != WorldObject::ANIM_IDLE)
            expectNotIn(structure);
}

}  // namespace

void InPlainSight::Expect(const std::string& moment) {
    std::vector<Person> now, later;
    for (const auto& [id, character] : WorldMapManager::Instance()->CharacterManager()->CharacterObjectList()) {
        if (!character || !character->IsEnable()) continue;
        now.push_back({id, ExtensionMethod::ConvertToIndex(character->isoTransform()->Position())});
        const auto record = ServerModel::Instance().character_set.Get(id);
        if (record && record->Visible) later.push_back({id, ExtensionMethod::ConvertToIndex(record->Index())});
    }
    ExpectInPlainSight(now, "After " + moment + " ");
    ExpectInPlainSight(later, "At the start after " + moment + " ");
}

InPlainSight::Places InPlainSight::PlacesNow() {
    Places places;
    for (const auto& [id, record] : ServerModel::Instance().character_set) places[id] = record->Index();
    return places;
}

void InPlainSight::ExpectToStay(const std::string& story) const {
    for (const auto& [id, place] : PlacesNow()) {
        const auto character = WorldMapManager::Instance()->CharacterManager()->GetCharacter(id);
        const auto before = _before.find(id);
        if (!character || !character->IsEnable() || (before != _before.end() && before->second == place)) continue;
        const Vector3 there = ExtensionMethod::ConvertToIsoPosition(place);
        if ((there - character->isoTransform()->Position()).Length() >= 1)
            ADD_FAILURE() << "After " << story << " " << id << " stands elsewhere than at the next start";
    }
}

void InPlainSight::ExpectAfterEachMission() {
    const auto& story = MissionScriptEventManager::Instance();
    const std::string now = story.playingEvent() ? story.scriptEvent().ScriptName() : "";
    const std::string before = std::exchange(_told, now);
    if (now == before) return;
    if (!before.empty() && WorldMapManager::Instance()) {
        Expect(before);
        ExpectToStay(before);
    }
    _before = PlacesNow();
}
