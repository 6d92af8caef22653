#pragma once

#include <functional>
#include <set>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "data/model/ServerModelListeners.h"
#include "events/TimeEventManager.h"
#include "world/ListenerSet.h"
#include "world/entry/WorldMapTutorial.h"
#include "world/objects/WorldObject.h"

class BubbleController;
class BubbleGuard;
class Camera;
class CharacterManager;
class FlyingAnimalManager;
class LandingPointManager;
class MapData;
class TramObject;
class UIBanner;
class WalkingAnimalManager;
class WorldDecoManager;
class WorldMapScriptEventManager;
class WorldMapUI;
class WorldMapWeatherManager;
class WorldObjectManager;

// The root of the world map, through which all its parts reach each other. It outlives scenes and sleeps through a
// stage; the title and a change of worlds destroy it.
class WorldMapManager : public QORBehaviour, public IServerModelListener {
public:
    using E_TUTORIAL_TYPE = WorldMapTutorial::E_TUTORIAL_TYPE;

    static constexpr std::string_view TEMPLATE = "Prefabs/WorldMap/WorldMapManager";
    static constexpr std::string_view MIDNIGHT_UPDATE_KEY = "Co_MidnightUpdate";
    static constexpr std::string_view PERMANENT_EVENT = "permanent_event", EVENTS = "events";  // kinds of time events

    static Ref<WorldMapManager> Instance() { return _instance; }  // null when no world map is there
    WorldMapManager();
    ~WorldMapManager() override;

    // The first boot, which builds the map over several frames. It fails when the map file is refused; without
    // onFailed the player is then told so and taken to the title, where the file is downloaded again.
    void Initialize(std::function<void()> onBooted, std::function<void()> onFailed = {});
    // The entry boot, at every arrival; it ends when the player has the map to themselves. WorldMapLoader runs it.
    Routine Co_Initialize();
    // Everybody is back where the story has left them. On foot, whoever is in plain sight walks there.
    void ResetCharacters(bool onFoot = false);
    // Builds what is in the view, scaled by the ratio.
    Routine UpdateWorldmap(float cameraRectRatio, WorldObject::EBuildingCreationType creationType);

    // Each is null until the first boot has made it.
    Ref<MapData> Map() const;
    Ref<WorldObjectManager> ObjectManager() const { return _objectManager; }
    Ref<::CharacterManager> CharacterManager() const;
    Ref<BubbleController> BubbleManager() const;
    Ref<WorldDecoManager> DecoManager() const;
    Ref<WorldMapScriptEventManager> ScriptEventManager() const { return _scriptEventManager; }
    Ref<FlyingAnimalManager> flyingAnimalManager() const;    // stays null in reduced quality
    Ref<WalkingAnimalManager> walkingAnimalManager() const;  // and also on a map without animals
    Ref<TramObject> m_tram() const { return _tram; }         // only in the second world

    // These are there from the start.
    Ref<LandingPointManager> landingPointManager() const;
    Ref<Camera> mainCamera() const { return _mainCamera; }
    Ref<Camera> uiCamera() const { return _uiCamera; }  // zooms with the main camera
    Ref<WorldMapUI> worldMapUI() const { return _worldMapUI; }
    Ref<UIBanner> uiBanner() const { return _uiBanner; }
    Ref<WorldMapWeatherManager> WeatherManager() const { return _weatherManager; }

    // Of the bars.
    Ref<Transform> BubbleUITransform() const;
    std::vector<Ref<BubbleGuard>>& BubbleGuards() const;
    bool IsSkinSelectionActive() const;
    Vector2 ConvertWorldToCanvasPosition(Vector3 position) const;
    void SetADs();  // refreshes the badges of advertisements and offers

    UpdaterSet Updater;  // rests while the map is hidden
    void RemoveAllUpdater() { Updater.Clear(); }
    void Hide();

    // The entry schedule (entry/WorldMapManager_Schedule.cpp).
    bool IsSkipCondition() const;        // the screen is busy, and nothing may open by itself
    bool IsReservedClickBanner() const;  // a banner is to open when the arrival is over
    void CheckTimeMissionBubble();       // shows the clock of each mission whose time runs
    void CloseTimeMissionBubble(std::string_view missionId);
    void CloseAllCharacterBubbles();
    Routine ShowNormalMissionList(std::function<void(bool hasPlayedMission)> callback);

    // The banners and balloons of the live events (entry/WorldMapManager_TimeEvents.cpp).
    void ClearTimeEvent();
    void ResetTimeEvent();  // shows those that run, and waits for those of later today
    void OnResponseTimeEvent(std::string_view type, int id, TimeEventManager::EState state);
    void SetEvents();  // buttons and banners that go by more than the time
    void ResetAtMidnight();

    // Tutorials (entry/WorldMapManager_Tutorials.cpp).
    void ShowTutorial(std::function<void()> onClosed, E_TUTORIAL_TYPE type);
    Routine SeasonMoveTutorial();  // ends with the ride to the second world

    void ReceiveEvent(EEventListenerKey key) override;

    bool IsArriving = false;             // the player doesn't have the map to themselves yet
    bool IsTutorial = false;             // a tutorial is on the screen
    bool IsForceSkipProcess = false;     // the entry schedule is to treat the screen as busy
    bool worldOpenByLevelScene = false;  // the player has come back from a cleared or failed stage

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    static constexpr float LOW_MEMORY_PAUSE = 15;  // seconds from the answer to one report until the next

    void PrepareRecorder();
    void CheckLowMemory();
    Routine Co_FirstBoot(std::function<void()> onBooted, std::function<void()> onFailed);
    void PlaceCamera();
    Routine Co_CreateObjects();
    Routine Co_CreateCharacters();
    void OpenAreas();
    void CreateAnimals();
    void CreateTram();
    void FollowZoom(Vector3 cameraPosition);

    void RestoreLook();
    void Wake();
    void ShowBars(bool withBottom, bool isForced);
    Routine Co_OpenReservedBanner();
    Routine Co_Schedule();
    Routine Co_UpdateServerModel();
    Routine Co_CheckOpenMissionPopup(bool checkCondition, bool isRecursive);
    Routine Co_AwaitMissionList(std::function<void(bool hasPlayedMission)> callback);
    Routine Co_EventsActionFlow();
    Routine Co_PlayScript(std::string name, bool savesChanges);
    Routine Co_CheckNewCashShopOffer();
    Routine Co_MidnightUpdate();
    Routine Co_RenewAdverts();
    void LookAgainAt(int eventId);
    Routine Co_StartTutorial(std::function<void(bool endsSchedule)> callback);
    Routine Co_ShowTutorial(E_TUTORIAL_TYPE type);

    static inline Ref<WorldMapManager> _instance;

    Owned<MapData> _map;
    Ref<WorldObjectManager> _objectManager;
    Owned<::CharacterManager> _characterManager;
    Owned<BubbleController> _bubbleManager;
    Owned<WorldDecoManager> _decoManager;
    Ref<WorldMapScriptEventManager> _scriptEventManager;
    Owned<FlyingAnimalManager> _flyingAnimalManager;
    Owned<WalkingAnimalManager> _walkingAnimalManager;
    Ref<TramObject> _tram;
    Owned<LandingPointManager> _landingPointManager;

    Ref<Camera> _mainCamera, _uiCamera;
    Ref<WorldMapUI> _worldMapUI;
    Ref<UIBanner> _uiBanner;
    Ref<WorldMapWeatherManager> _weatherManager;
    Ref<Transform> _flyingAnimalContainer, _walkingAnimalContainer;
    Ref<GameObject> _objectContainer, _tileContainer, _coverContainer, _characterContainer, _objectPoolContainer;
    Ref<GameObject> _skipBtnCanvas;

    std::set<int> _runningEvents;  // as the bars were last told

    bool lowMemoryLogProcess = false;
};
