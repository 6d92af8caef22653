#include "world/WorldMapManager.h"

#include "app/AppManager.h"
#include "data/model/ServerModel.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Application.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "shop/TargetedOfferManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/animals/FlyingAnimalManager.h"
#include "world/animals/LandingPointManager.h"
#include "world/animals/WalkingAnimalManager.h"
#include "world/boot/LandscapeController.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/BubbleController.h"
#include "world/characters/CharacterManager.h"
#include "world/entry/ArrivalRewards.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/map/MapData.h"
#include "world/missions/MissionEventManager.h"
#include "world/objects/WorldDecoManager.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(WorldMapManager);

WorldMapManager::WorldMapManager() : _landingPointManager(MakeOwned<LandingPointManager>()) {}
WorldMapManager::~WorldMapManager() = default;

void WorldMapManager::Describe(Fields& field) {
    FIELDS(field, _mainCamera, _uiCamera, _flyingAnimalContainer, _walkingAnimalContainer, _objectContainer,
           _tileContainer, _coverContainer, _characterContainer, _objectPoolContainer, _worldMapUI);
    field("WeatherManager", _weatherManager);
    FIELDS(field, _uiBanner, _skipBtnCanvas);
}

void WorldMapManager::Awake() {
    _instance = this;
    CameraUtil::SetCamera(_mainCamera);
    PopupManager::Instance().Clear();
    gameObject->KeepAcrossScenes();
    PrepareRecorder();
    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const auto&) { PrepareRecorder(); });
    MissionEventManager::Instance().Initialize();
    if (_skipBtnCanvas) _skipBtnCanvas->SetActive(false);
}

void WorldMapManager::Start() {
    WorldCameraController::Instance()->OnLateUpdate.Add(*this, &WorldMapManager::FollowZoom);
    MessageBroker::Subscribe<Application::LowMemory>(*this, [this](const auto&) { CheckLowMemory(); });
    ServerModel::Instance().AddEventListener(*this, EEventListenerKey::message_stat);
    WorldTouchController::Instance()->SetTouchEnable(false);
}

void WorldMapManager::Initialize(std::function<void()> onBooted, std::function<void()> onFailed) {
    if (_worldMapUI) _worldMapUI->SetWorldMapUIEnable(false);
    StartRoutine(ArrivalRewards::Co_PreLoadNoticeUrlImg(this));
    StartRoutine(Co_FirstBoot(std::move(onBooted), std::move(onFailed)));
    StartRoutine(LandscapeController::Co_LoadLandscapes(transform));
}

Routine WorldMapManager::Co_FirstBoot(std::function<void()> onBooted, std::function<void()> onFailed) {
    PopupManager::Instance().Clear();
    _bubbleManager = MakeOwned<BubbleController>();
    _decoManager = MakeOwned<WorldDecoManager>();
    _map = MakeOwned<MapData>();
    _map->StartReading();
    co_await Until([this] { return _map->IsRead(); });
    const bool hasMap = _map->Initialize();
    co_await NextFrame();
    if (!hasMap) {
        if (onFailed) onFailed();
        else
            SimplePopup::Alert(
                "ASSETBUNDLE_DOWNLOAD_IS_FAILED", [] { AppManager::GoToTitle(false); }, "", true);
        co_return;
    }

    PlaceCamera();
    co_await NextFrame();
    co_await Co_CreateObjects();
    co_await NextFrame();
    co_await Co_CreateCharacters();
    OpenAreas();
    co_await NextFrame();
    CreateAnimals();
    co_await NextFrame();
    _scriptEventManager =
        GameObject::Create("SCRIPT_EVENT_MANAGER", transform)->AddComponent<WorldMapScriptEventManager>();
    if (onBooted) onBooted();
}

void WorldMapManager::PlaceCamera() { WorldCameraController::Instance()->SetInitializePosition(); }

Routine WorldMapManager::Co_CreateObjects() {
    if (!_objectManager)
        _objectManager = GameObject::Create("WorldObjectManager", transform)->AddComponent<WorldObjectManager>();
    co_await NextFrame();
    _objectManager->Init(_objectContainer, _tileContainer, _objectPoolContainer, _coverContainer);
    co_await NextFrame();
    co_await _objectManager->InitTile(Map());
    _objectManager->UpdateLock = true;
    co_await UpdateWorldmap(5, WorldObject::EBuildingCreationType::ASYNC);
    co_await UpdateWorldmap(1.1f, WorldObject::EBuildingCreationType::SYNC);
    _objectManager->UpdateLock = false;
}

Routine WorldMapManager::UpdateWorldmap(float cameraRectRatio, WorldObject::EBuildingCreationType creationType) {
    const Rect view = WorldCameraController::Instance()->CameraRect(cameraRectRatio);
    co_await _objectManager->Co_UpdateStructures(view, creationType);
    co_await _objectManager->Co_UpdateEnvs(view, creationType);
}

Routine WorldMapManager::Co_CreateCharacters() {
    _characterManager = MakeOwned<::CharacterManager>();
    co_await _characterManager->Init(_characterContainer);
}

void WorldMapManager::OpenAreas() {
    for (int area = 1; area <= WorldMapUserFlagDataManager::Instance().OpeningAreaId(); ++area)
        _objectManager->OpenArea(area);
}

Ref<MapData> WorldMapManager::Map() const { return _map.get(); }
Ref<CharacterManager> WorldMapManager::CharacterManager() const { return _characterManager.get(); }
Ref<BubbleController> WorldMapManager::BubbleManager() const { return _bubbleManager.get(); }
Ref<WorldDecoManager> WorldMapManager::DecoManager() const { return _decoManager.get(); }
Ref<FlyingAnimalManager> WorldMapManager::flyingAnimalManager() const { return _flyingAnimalManager.get(); }
Ref<WalkingAnimalManager> WorldMapManager::walkingAnimalManager() const { return _walkingAnimalManager.get(); }
Ref<LandingPointManager> WorldMapManager::landingPointManager() const { return _landingPointManager.get(); }

Ref<Transform> WorldMapManager::BubbleUITransform() const { return _worldMapUI->bubbleUI()->transform; }

std::vector<Ref<BubbleGuard>>& WorldMapManager::BubbleGuards() const { return _worldMapUI->BubbleGuards; }

bool WorldMapManager::IsSkinSelectionActive() const { return _worldMapUI && _worldMapUI->IsSkinSelectionActive(); }

Vector2 WorldMapManager::ConvertWorldToCanvasPosition(Vector3 position) const {
    return _worldMapUI ? _worldMapUI->ConvertWorldToCanvasPosition(position) : Vector2();
}

void WorldMapManager::SetADs() {
    for (const auto placement : {ADsWrapper::AdsType::Message, ADsWrapper::AdsType::Mission})
        _worldMapUI->SetADsUI(placement, ADsWrapper::Instance().GetNextAdsCoolTime(placement));
    TargetedOfferManager::Instance().UpdateNewSign();
}

// What is switched off forgets the time after which it was to end.
void WorldMapManager::Hide() {
    if (_scriptEventManager) _scriptEventManager->StopIdleEvent();
    if (_bubbleManager) _bubbleManager->RemoveAllCharacterBubbles();
    gameObject->SetActive(false);
}

void WorldMapManager::Update() { Updater.Run(Time::delta); }

void WorldMapManager::FollowZoom(Vector3 /*cameraPosition*/) { _uiCamera->size = _mainCamera->size; }

// The managers that are components read as null by now; each clears itself in its own OnDestroy.
// Its routines, subscriptions and listeners end with it.
void WorldMapManager::OnDestroy() {
    RemoveAllUpdater();
    const auto end = [](auto& manager) {
        if (manager) manager->Clear();
        manager = nullptr;
    };
    end(_characterManager);
    end(_bubbleManager);
    end(_flyingAnimalManager);
    end(_walkingAnimalManager);
    end(_decoManager);
    end(_map);
    _landingPointManager = nullptr;
    ClearTimeEvent();
    if (TimeEventManager::HasInstance()) TimeEventManager::Instance().Clear();
}
