#include <algorithm>

#include "core/GameConfig.h"
#include "core/logging/SimpleLogger.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/DelayedCall.h"
#include "core/routines/RunsBeside.h"
#include "core/routines/Unasked.h"
#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "share/HvnGifManager.h"
#include "social/MessageBoxManager.h"
#include "sound/SoundManager.h"
#include "stage/StagePreload.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/popup/PopupManager.h"
#include "world/TramObject.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/animals/FlyingAnimalManager.h"
#include "world/animals/WalkingAnimalManager.h"
#include "world/characters/CharacterManager.h"
#include "world/entry/ArrivalPopups.h"
#include "world/entry/SlowArrival.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/map/MapData.h"
#include "world/missions/Chapter.h"
#include "world/missions/MissionEventManager.h"
#include "world/objects/WorldDecoManager.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

// The entry boot, which wakes the map at every arrival, and the small duties of its life

namespace {

// Stages have brought stars since their button was last asked, or a building is done.
void RemindOfMissions() {
    const MissionEventManager& missions = MissionEventManager::Instance();
    const int area = ServerModel::Instance().currentEpisode();
    if (std::ranges::any_of(missions.GetMissionList(area, ServerStatics::Mission::NORMAL),
                            [&](const auto& mission) { return missions.CallsForPlayer(*mission); }))
        MessageBroker::Publish(WorldMapMissionButton::SetMissionNewIcon{});
}

// Until the arrival is over, or awaits an answer when it has kept the player from a free map for long. Of a slow server
// that is known already.
Routine Co_AwaitArrival(RoutineHandle schedule) {
    const ServerRequestManager& server = ServerRequestManager::Instance();
    for (double waited = 0; schedule; co_await NextFrame()) {
        if (!SlowArrival::mayOpenMap || ArrivalPopups::IsMapBusy()) continue;
        waited += Time::delta;
        const bool isLong = waited >= ServerReach::PATIENCE || ServerReach::KeepsWaiting();
        if (isLong && server.IsWaitingForServerResponse()) break;
    }
}

void ShowTimeEvents(WorldMapManager& map) {
    const Unasked::Answer arrival(true);
    map.ClearTimeEvent();
    map.ResetTimeEvent();
    map.SetEvents();
}

}  // namespace

Routine WorldMapManager::Co_Initialize() {
    ServerModel::Instance().quitInitFlow = false;
    if (!QorBuildSettings::IsService())
        SimpleLogger::Create("[" + QorBuildSettings::DEPLOY_LEVEL() + "]", Screen::Width() / 4, -Screen::Height() / 4);
    SoundManager::Instance().RemoveAllAudioClips();  // before the rain begins to be heard
    RestoreLook();
    Chapter::CatchUp();
    Wake();
    co_await StagePreload::Co_LoadIngameResources();
    const RunsBeside schedule{StartRoutine(Co_Schedule())};
    co_await Co_AwaitArrival(schedule.running);
    if (ServerModel::Instance().quitInitFlow) co_return;

    const bool isOpenEarly{schedule.running};
    if (isOpenEarly) MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
    ShowTimeEvents(*this);
    co_await Until([] { return !MissionScriptEventManager::Instance().playingEvent(); });
    co_await Until([this] { return !IsSkinSelectionActive(); });
    ShowBars(true, false);
    RemindOfMissions();
    WorldTouchController::Instance()->SetTouchEnable(true);
    IsArriving = false;
    co_await schedule.running;
    if (isOpenEarly) ShowTimeEvents(*this);  // with what the server has said meanwhile
    co_await Co_OpenReservedBanner();
    StartRoutine(Co_CheckNewCashShopOffer());
}

void WorldMapManager::RestoreLook() {
    _characterManager->SetVisible(true);
    _decoManager->SetVisible(true);
    const auto& flags = WorldMapUserFlagDataManager::Instance();
    _weatherManager->SetWeather(flags.Weather(), flags.WorldMapTime(), false);
    _worldMapUI->ChangeGameStartSkin(WorldMapUI::E_START_BT_SKIN::NORMAL);
    _worldMapUI->SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN::normal);
    PopupManager::Instance().viewCamera = _uiCamera;
    WorldTouchController::Instance()->SetTouchEnable(false);
    MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
}

// The map is seen again, but takes no touches yet.
void WorldMapManager::Wake() {
    gameObject->SetActive(true);
    IsArriving = true;
    Input::multiTouch = true;
    _mainCamera->SetEnabled(true);
    MessageBroker::Publish(CanvasDepthChanger::MessageSetInteractable{false});
    WorldTouchController::Instance()->SetTouchEnable(false);
    _uiBanner->Hide(true);
    SetADs();
}

void WorldMapManager::ShowBars(bool withBottom, bool isForced) {
    if (!_worldMapUI->LockedUI()) _worldMapUI->SetWorldMapUIEnable(true);
    _worldMapUI->SetWorldMapUI(true, withBottom, isForced);
}

// The reservation is gone before the banner is pressed, since the player may leave for a stage from what it opens.
Routine WorldMapManager::Co_OpenReservedBanner() {
    using enum ServerStatics::EWorldBannerId;
    const auto reserved = std::exchange(ServerModel::Instance().reservationBanner, NONE);
    if (reserved == NONE) co_return;
    co_await Until([this] { return !IsSkipCondition(); });  // whoever has waited for long has gone on meanwhile
    const auto banner = _uiBanner->Find(reserved);
    if (!banner) co_return;
    banner->OnClickButton();
    co_await Until([this] { return !IsSkipCondition(); });
}

static constexpr Setting GIF_WIDTH{"gif_width", 640};                   // the width of a recording in pixels
static constexpr Setting GIF_FRAMES_PER_SEC{"gif_frames_per_sec", 10};  // pictures in a second of a recording

// The pictures have the window's shape. Players who play at the same time have folders of their own.
void WorldMapManager::PrepareRecorder() {
    const int width = GIF_WIDTH();
    const int height = int(float(width) / float(Screen::Width()) * float(Screen::Height()));
    const std::string folder = Files::TemporaryFolder() + "/" + Crypto::Md5Hex(Files::SaveFolder());
    HvnGifManager::Instance().Init(width, height, GIF_FRAMES_PER_SEC(), folder + "/hvn_ucc_gif.gif",
                                   folder + "/hvn_ucc_png.png", {_mainCamera, _uiCamera});
}

void WorldMapManager::CreateAnimals() {
    if (QORCommon::IsSDMode()) return;
    const Ref<Transform> pool = _objectPoolContainer->transform;
    _flyingAnimalManager = MakeOwned<FlyingAnimalManager>(_flyingAnimalContainer, pool);
    Updater.Add(*_flyingAnimalManager, &FlyingAnimalManager::AdvanceTime);
    if (!_map->AnimalData().IsEmpty()) {
        _walkingAnimalManager = MakeOwned<WalkingAnimalManager>(_walkingAnimalContainer, pool, Map());
        Updater.Add(*_walkingAnimalManager, &WalkingAnimalManager::AdvanceTime);
    }
    if (GameConfig::GetWorldInfo() == GameConfig::world_2) CreateTram();
}

void WorldMapManager::CreateTram() {
    if (!_tram)
        if (const auto plan = Template::Load("Prefabs/WorldMap/TramObject")) _tram = plan->Instantiate<TramObject>();
    if (!_tram) return;
    _tram->transform->SetParent(_objectManager->transform, Transform::EKeep::LOCAL);
    _tram->transform->SetLocalScale({1, 1, 1});
    _tram->Init(_objectManager->Grid());
    _tram->MoveAuto();
}

void WorldMapManager::ReceiveEvent(EEventListenerKey key) {
    if (key == EEventListenerKey::message_stat) MessageBoxManager::UpdateMessageNewIcon();
}

static constexpr Setting CHECK_LOW_MEMORY{"check_low_memory", 1};  // 1: a device short of memory is reported

// One report for each burst of warnings.
void WorldMapManager::CheckLowMemory() {
    static constexpr PlayerFlag<std::string> WARNING{"MEMORY_WARNNING"};
    if (lowMemoryLogProcess || CHECK_LOW_MEMORY() != 1) return;
    WARNING.Set("TRUE");

    Json report = Json::Object();
    report.Set("opend_popup_count", std::to_string(PopupManager::Instance().displayedPopupCount()));
    report.Set("cur_scene", Scene::Active().Name());
    lowMemoryLogProcess = true;
    const auto allowNext = WhileThere(*this, [this] { lowMemoryLogProcess = false; });
    // The end of a stage would drop a call that is not required, and no report would ever follow.
    const auto onAnswered = [allowNext](bool) { DelayedCall::Instance().Call(LOW_MEMORY_PAUSE, allowNext, true); };
    Server::Instance().logs_stats(onAnswered, WARNING, report, false);
    if (!QorBuildSettings::IsService()) Log::Error("LowMemory!");
    Resources::UnloadUnused();
}
