#include "app/LoadingManager.h"

#include <initializer_list>
#include <utility>

#include "app/AppManager.h"
#include "app/loading/LoadingPicture.h"
#include "app/loading/LoadingPipwickController.h"
#include "app/loading/SeasonSwitch.h"
#include "assets/AssetbundleManager.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "server/OfflineNotice.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "storage/Stored.h"
#include "ui/Fading.h"
#include "ui/GaugeBar.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(LoadingManager);

LoadingManager& LoadingManager::Instance() {
    if (_instance) return *_instance;
    _instance = Template::LoadFor<LoadingManager>("Prefabs/UI/SimpleLoading/Loading")->Instantiate<LoadingManager>();
    _instance->gameObject->KeepAcrossScenes();
    _instance->Enable(false);
    return *_instance;
}

void LoadingManager::Describe(Fields& field) {
    FIELDS(field, _animator, IMG_BackGround, IMG_picture, IMG_ball, _textDescription, _walkingNooklings, _pipwickSpine,
           _spineBus, _spine_event, _loadingBar);
}

void LoadingManager::Enable(bool isEnable) {
    _isEnable = isEnable;
    gameObject->SetActive(isEnable);
}

// Covering

void LoadingManager::LoadScene(std::string scene, ELoadingType type, Callback onLoaded, bool loadWorldMapData,
                               bool skipAnim, ESceneType postNextScene) {
    _postNextScene = postNextScene;
    if (!skipAnim) _seasonSwitch.Stop();  // a ride that is cut short must not arrive afterwards
    BeginChange(type);
    _change = StartRoutine(Co_LoadScene(scene, std::move(onLoaded), loadWorldMapData, skipAnim));
    NoteFirstEntryOfTheDay(scene);
}

// The player stays on the map. A story that led to the ride has locked it, and the title opens it again.
static void RefuseRide() {
    const auto touch = WorldTouchController::Instance();
    const bool isLocked = touch && !touch->TouchEnable();
    SimplePopup::Alert("WORLD_CANT_BE_REACHED", [isLocked] {
        if (isLocked) AppManager::GoToTitle(false);
    });
}

void LoadingManager::MoveWorld(ESceneType destScene) {
    if (!NetworkHelper::IsOnline())
        return OfflineNotice::Tell([destScene] { LoadingManager::Instance().MoveWorld(destScene); });
    if (!AssetbundleManager::Instance().HasMapOf(GameConfig::EWorldInfo(destScene))) return RefuseRide();
    InGameStarter::SetHighLevel(false);
    LoadScene(ResourceName::SCENE_CHANGE_WORLDMAP, ELoadingType::SEASON_MOVE, {}, false, false, destScene);
}

void LoadingManager::RestartInGame(Callback build) {
    BeginChange(ELoadingType::DAILY_PICTURE);
    _change = StartRoutine(Co_Restart(std::move(build)));
}

// A screen that was going away stays, and whoever waited for that hears of it when the new scene is uncovered.
void LoadingManager::BeginChange(ELoadingType type) {
    SimpleLoading::Hide();
    _change.Stop();
    if (!_isSceneLoading) _hiding.Stop();
    _curLoadingType = type;
    _isSceneLoading = true;
    Enable(true);
}

Routine LoadingManager::Co_LoadScene(std::string scene, Callback onLoaded, bool loadWorldMapData, bool skipAnim) {
    Dress(skipAnim);
    PlayState(true);
    if (skipAnim) _animator->Play(_animator->StateName(), 1);
    else co_await Until([this] { return !_isPlayingAnimation; });
    co_await Seconds(0.1);

    if (_curLoadingType == ELoadingType::CENTER_TRANSITION) {
        Fading::Show(*_walkingNooklings);
        for (const auto& walker : _walkingNooklings->GetComponentsInChildren<Skeleton>()) walker->Play("walk1", true);
    } else if (_curLoadingType == ELoadingType::SEASON_MOVE && !skipAnim) {
        Fading::Show(*_loadingBar->gameObject);
        _seasonSwitch = StartRoutine(SeasonSwitch::Co_Initialize(_postNextScene));
        ServerModel::Instance().isChangeWorldFlow = true;
    }

    ClosePopups();
    co_await Seconds(0.2);
    Resources::UnloadUnused();
    co_await Seconds(0.2);
    AssetbundleManager::Instance().SaveCachDataToLocal(false);
    co_await NextFrame();
    if (loadWorldMapData) {
        WaitForSignal loaded;
        AssetbundleManager::Instance().LoadWorldMapData(loaded);
        co_await loaded.Wait();
    }

    Scene::Load(scene);
    co_await Until([] { return !Scene::IsLoading(); });
    _isSceneLoading = false;
    if (onLoaded) onLoaded();
}

Routine LoadingManager::Co_Restart(Callback build) {
    Dress(false);
    PlayState(true);
    co_await Seconds(0.1);
    ClosePopups();
    co_await Seconds(0.1);
    Resources::UnloadUnused();
    co_await Seconds(0.1);
    AssetbundleManager::Instance().SaveCachDataToLocal(false);
    co_await NextFrame();
    _isSceneLoading = false;
    build();
}

void LoadingManager::ClosePopups() {
    PopupManager& popups = PopupManager::Instance();
    popups.RemoveWatingRemovalList();
    popups.viewCamera = nullptr;
    popups.Clear();
}

void LoadingManager::NoteFirstEntryOfTheDay(const std::string& scene) {
    const bool isStage = scene == ResourceName::SCENE_GAMEMAIN;
    if (!isStage && scene != ResourceName::SCENE_WORLDMAP) return;
    static constexpr DeviceValue<std::string> OF_STAGES{"INGAME_FIRST_ENTERANCE"};
    static constexpr DeviceValue<std::string> OF_MAP{"WORLDMAP_FIRST_ENTERANCE"};
    const auto& lastDay = isStage ? OF_STAGES : OF_MAP;
    const DateTime today = ServerModel::Instance().localServerTime();
    const auto last = DateTime::Parse(lastDay.Get());
    if (last && last->DayOfYear() == today.DayOfYear()) return;
    lastDay.Set(today.ToText("yyyy-MM-dd"));
    using enum AnalyticsManager::EventType;
    AnalyticsManager::SendEvent(isStage ? INGAME_FIRST_ENTERANCE : WORLDMAP_FIRST_ENTERANCE);
}

// Uncovering

void LoadingManager::Hiding(Callback onHidden, Callback onHiding) {
    const auto chain = [](Callback& first, Callback next) {
        if (!next) return;
        first = [earlier = std::move(first), next = std::move(next)] {
            if (earlier) earlier();
            next();
        };
    };
    if (!_isEnable) {
        if (onHiding) onHiding();
        if (onHidden) onHidden();
        return;
    }
    chain(_hideScenePostCallBack, std::move(onHidden));
    chain(_hideScenePreCallBack, std::move(onHiding));
    if (!_hiding) _hiding = StartRoutine(Co_Hide());
}

Routine LoadingManager::Co_Hide() {
    constexpr double LONGEST_WAIT_FOR_SHEETS = 2;  // seconds
    SoundManager::Instance().PlaySFX("UI_Transition");
    co_await Until([this] { return !_isSceneLoading; });
    Resources::UnloadUnused();
    HideFigures();
    if (const auto onHiding = std::exchange(_hideScenePreCallBack, nullptr)) onHiding();
    co_await NextFrame();
    // What lies below has been drawn by now, and so asked for its sheets; until they are there it is blurred.
    for (double left = LONGEST_WAIT_FOR_SHEETS; left > 0 && !Texture::Image::AreAllOnDevice(); left -= Time::delta)
        co_await NextFrame();

    PlayState(false);
    co_await Until([this] { return !_isPlayingAnimation; });
    co_await Seconds(0.1);
    if (const auto late = std::exchange(_hideScenePreCallBack, nullptr)) late();
    if (const auto onHidden = std::exchange(_hideScenePostCallBack, nullptr)) onHidden();
    if (_isSceneLoading) co_return;                          // the callback has begun the next change
    IMG_BackGround->sprite = IMG_picture->sprite = nullptr;  // their sheets can go
    Enable(false);
}

// The look

void LoadingManager::Dress(bool skipAnim) {
    const bool isDark = _curLoadingType == ELoadingType::CENTER_TRANSITION;
    if (skipAnim && !isDark) return;
    SoundManager::Instance().PlaySFX("UI_Transition");
    HideFigures();
    if (isDark) IMG_BackGround->sprite = Resources::Load<Sprite>("loading_dark");
    else if (_curLoadingType == ELoadingType::SEASON_MOVE) ShowRide();
    else ShowPictureOfTheDay();
}

void LoadingManager::ShowPictureOfTheDay() {
    IMG_BackGround->sprite = LoadingPicture::Background();
    const LoadingPicture chosen = LoadingPicture::Choose();
    IMG_picture->sprite = chosen.sprite;
    _textDescription->SetText(chosen.tip);
    _textDescription->gameObject->Parent()->SetActive(!chosen.tip.empty());
    _pipwickSpine->SetSkin(LoadingPipwickController::GetSkinName());
    _pipwickSpine->Play("carry", true);
}

void LoadingManager::ShowRide() {
    const char* road = GoesToEventWorld()            ? "loading_road_event"
                       : LoadingPicture::IsDaytime() ? "loading_road_day"
                                                     : "loading_road_night";
    IMG_BackGround->sprite = Resources::Load<Sprite>(road);
    IMG_ball->sprite = Resources::Load<Sprite>(GoesToEventWorld() ? "icon_gift" : "icon_map");
    if (GoesToEventWorld()) {
        Fading::Show(*_spine_event->gameObject);
        _spine_event->SetSkin("event");
        _spine_event->Play("idle", true);
    } else {
        Fading::Show(*_spineBus->gameObject);
        _spineBus->Play(GameConfig::GetWorldInfo() == GameConfig::world_1 ? "ani1" : "ani2", true);
    }
}

bool LoadingManager::GoesToEventWorld() const { return int(_postNextScene) >= GameConfig::event_world; }

void LoadingManager::HideFigures() {
    Fading::Hide(*_walkingNooklings);
    for (const Component* figure :
         std::initializer_list<const Component*>{_spineBus.Get(), _spine_event.Get(), _loadingBar.Get()})
        Fading::Hide(*figure->gameObject);
}

void LoadingManager::UpdateLoadingInfo(int step, int maxSteps, const std::string& message,
                                       std::function<void(float)> onSet) {
    Log::Info(_loadingBar->ShowStep(step, maxSteps, message, true, std::move(onSet)));
}

void LoadingManager::PlayState(bool covers) {
    const bool isDimmed = _curLoadingType != ELoadingType::DAILY_PICTURE;
    _isPlayingAnimation = true;
    _animator->Play(std::string(covers ? "Show" : "Hide") + (isDimmed ? "Dimmed" : ""));
}

bool LoadingManager::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation != "OnAnimationFinished") return false;
    _isPlayingAnimation = false;
    return true;
}

std::vector<std::string> LoadingManager::RequiredCalls(std::string_view) const { return {"OnAnimationFinished"}; }
