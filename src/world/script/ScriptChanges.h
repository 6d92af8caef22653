#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/values/Json.h"
#include "world/TileIndexer.h"

class ScriptEvent;
class WorldMapUserFlagDataManager;
enum class ECharacterDirection;

namespace ServerStatics {
struct WorldStructure;
}

// What story scripts leave behind, as the player's records. It is read from their actions and not from the map, so it
// is the same however a script was played, and also when it wasn't. A later change replaces an earlier one.
//
//   ScriptChanges changes;
//   changes.Add(graph);
//   changes.Apply(batch);
class ScriptChanges {
public:
    // A world that is rebuilt for the support staff gets its skins for free, and keeps those that the player has.
    explicit ScriptChanges(bool byAdmin = false) : _byAdmin(byAdmin) {}

    void Add(const ScriptEvent& script);  // each action that a whole run would play, in such a run's order
    void Apply(Json& refBatch, bool areSkinsFree = false) const;  // to the player's state and the offline log

    // For the Record of the kinds of actions named. An id without a row is logged and left out; an empty animation of
    // a structure is "Idle_1".
    void SetStructure(const std::string& id, bool stands, const std::string& animation);   // UpdateObject(Now)
    void SetGroup(const std::string& groupId, bool stands, const std::string& animation);  // UpdateObjectGroup(Now)
    void SelectSkin(const std::string& groupId, const std::string& skinId);                // SelectObjectSkin
    void PlaceActor(const std::string& actor, Vector2 cell);                               // ActorCreation
    void ShowActor(const std::string& actor, bool visible);                                // ActorVisible
    void DressActor(const std::string& actor, const std::string& skin);                    // CharacterSkinChange
    void FixActor(const std::string& actor, bool fixed, Vector2 cell, ECharacterDirection direction,
                  const std::string& animation);                                         // FixedActorStatus
    void OpenArea(int number);                                                           // OpenArea
    void SetEnteranceCamera(Vector2 cell);                                               // EnteranceCameraPosition
    void SetActionPoint(TileIndexer cell, const std::string& scriptName, bool enabled);  // UpdateActionPoint
    void RemoveActionPoint(TileIndexer cell);                                            // UpdateActionPoint
    void SetBGM(const std::string& clipAtGroup);                                         // ChangeBGM
    void SetWeather(const std::string& weather, const std::string& time);                // UpdateWeather

private:
    void SetStructure(const ServerStatics::WorldStructure& row, bool stands, const std::string& animation);
    void SetCharacter(const std::string& actor, const Json& attributes);

    bool _byAdmin;
    Json _structures = Json::Object(), _characters = Json::Object();  // attributes by id
    std::vector<std::string> _skinIds;
    std::vector<std::function<void(WorldMapUserFlagDataManager&)>> _flagChanges;
};
