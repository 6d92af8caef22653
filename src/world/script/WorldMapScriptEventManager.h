#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "world/TileIndexer.h"

class ScriptEvent;
class WorldObject;

// Plays the scripts of the world map that are no missions: what the characters in view do by themselves, what they do
// when tapped, the player's arrival, and whatever other features ask for by name. A running script owns the characters
// that it names; a new one takes them away by stopping it.
class WorldMapScriptEventManager : public QORBehaviour {
public:
    enum class EEnteranceEvent { FIRST_ENTERANCE = 0, STAGE_CLEAR = 1, STAGE_FAILED = 2 };
    using Callback = std::function<void(bool isSuccess)>;

    WorldMapScriptEventManager();
    ~WorldMapScriptEventManager() override;

    // False when it doesn't start: it is missing, broken or empty; it runs already and isn't to be overwritten; or,
    // with the last flag, one of its characters is away or fixed. The callback may be empty, and comes once in each
    // case. With saveChangedData what the script has changed stays, once it has played to its end.
    bool PlayScriptForce(Callback callback, const std::string& scriptName, bool saveChangedData, bool inOverwrite,
                         bool bCheckScriptReadable);
    void PlayCharacterClickEvent(const std::string& characterId);
    void PlayObjectClickEvent(const std::string& scriptName);

    // Whether one of the player's characters can join a small scene on this cell: he has time, the way is open and not
    // too long, the player sees the cell, and nobody hides anybody there. Others who come already are given with their
    // cells.
    bool CanComeTo(const std::string& characterId, TileIndexer cell,
                   const std::map<std::string, TileIndexer>& others) const;

    void StartIdleEvent();  // for the characters and objects that are there now
    // Stops every script of this manager. Everybody is where the story has left them. On foot, whoever is in plain
    // sight walks there.
    void StopIdleEvent(bool onFoot = false);
    void Clear();  // nobody is called back

    // Why the map opens. The queue outlives the map; only the first arrival has a script.
    static void AddEnteranceEvent(EEnteranceEvent event);
    static void RemoveEnteranceEvent(EEnteranceEvent event);
    static bool HasEnteranceEvent(EEnteranceEvent event);
    static void ClearAllEnteranceEvents() { GetEnteranceEvents().clear(); }
    Routine StartEnteranceEvent();  // plays them in turn, and empties the queue

protected:
    void Start() override;
    void OnDestroy() override { Clear(); }

private:
    enum class EPCEventType { IDLE, INTERACTION };

    static constexpr const char *PC_IDLE_SCRIPT = "pc_idle_script", *ENTERANCE_SCRIPT = "first_enterance";
    static constexpr const char* NEVER_CULLED = "NPC_FERROW";
    static constexpr float NPC_RANGE_RATIO = 1.1f;     // of the view
    static constexpr float SCENE_RANGE_RATIO = 0.85f;  // the same
    static constexpr float SHORT_WAY = 12;             // cells that somebody walks for a tap

    struct LoadedScript;
    using Scripts = std::vector<std::shared_ptr<LoadedScript>>;

    static std::vector<EEnteranceEvent>& GetEnteranceEvents();

    bool PlayScriptEvent(Callback callback, const std::string& scriptName, bool inOverwrite, bool saveChangedData);
    std::shared_ptr<LoadedScript> LoadEventFromPackage(const std::string& scriptName);
    void MakeRoomFor(const LoadedScript& script);
    void OnScriptEnded(LoadedScript& script, bool isSuccess, bool saveChangedData, const Callback& callback);
    bool IsPlaying(const std::string& scriptName) const;
    bool HasCharacterPlayingEventScirpt(const std::string& characterId) const;

    void PlaySmallScene(const std::string& scriptName, bool isTapped);
    void EndSmallScene();
    bool ArePCsHidden() const;
    bool ArePCsFree() const;
    void Updater(float seconds);
    void UpdatePCIdleEvent();
    void UpdatePCAnimation();
    std::set<std::string> SmallScenesInReach() const;
    void UpdateNPCAnimation();

    Scripts _running;                      // in the order of their start
    Scripts _waiting;                      // loaded, and refused so far; a graph that was started is never used again
    std::set<std::string> _brokenScripts;  // idling would try them again in every frame

    std::map<std::string, TileIndexer> _greetedOnTheWay;  // the cells to which they go on

    bool _isUsable = false;  // the characters idle
    std::vector<std::string> _pcNameList, _npcNameList;
    std::vector<Ref<WorldObject>> _interactableObjectList;
    std::unique_ptr<ScriptEvent> _pcIdleScriptEvent;  // the pause between two small scenes; it owns nobody
    EPCEventType _pcEventType = EPCEventType::IDLE;
    std::string _prevPCScriptName;            // the small scene that began last; there is one at a time
    std::set<std::string> _triedSmallScenes;  // since all in reach had their turn
    bool _isAnsweringTap = false;
    float _reachRatio = 0.5f;  // of the view
};
