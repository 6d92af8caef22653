#include "app/AppControllers.h"
#include "app/DevicePlugins.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "assets/UrlImageLoader.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "device/SoomlaTracebackHelper.h"
#include "device/push/PushNotificationController.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/sound/AudioSource.h"
#include "events/EventController.h"
#include "locale/ProjectExtensions.h"
#include "server/MaintenanceController.h"
#include "server/ServerLog.h"
#include "sound/SoundManager.h"
#include "storage/KeySettings.h"
#include "world/WorldMapManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"

// The title's steps that connect the game to its device and forget the last visit

namespace {

// Of pictures from the network.
constexpr std::int64_t PICTURE_EXPIRY = 604'800'000, MISSING_PICTURE_RETRY = 6'000'000;  // ms
constexpr int PICTURES_IN_MEMORY = 50, PICTURES_ON_DISK = 300;

}  // namespace

Routine TitleSceneMain::PROC_INIT_PLUGINS() {
    co_await DevicePlugins::Co_Start();
    ServerLog::SendInitLog("nativePlugin_ok");
    co_await DevicePlugins::Co_AskLanguage();
    ServerLog::SendInitLog("getLanguage_ok");

    if (UsesTraceback()) {
        SoomlaTracebackHelper::Instance().Initialize(KeySettings::Get("TRACEBACK"), !QorBuildSettings::IsService());
        co_await Seconds(0.1);
    }
    ServerLog::SendInitLog(UsesTraceback() ? "soomlaInit_on" : "soomlaInit_off");
    SendBeacon(4);
}

static constexpr Setting SOOMLA_ENABLE{"soomla_enable", 0};  // 1: reports from where players came, outside Europe

bool TitleSceneMain::UsesTraceback() {
    return !QorPaymentSettings::IsEuropeanEdition() && SOOMLA_ENABLE() == 1 &&
           !(QorBuildSettings::IsIosReveiw() && QorBuildSettings::IsService());
}

Routine TitleSceneMain::PROC_INIT_SYSTEM() {
    SoundManager::Instance().Reset();
    PlayMusic();
    UrlImageLoader::Instance().Init(Files::SaveFolder(), Resources::Load<Sprite>("photo_mask"),
                                    Resources::Load<Sprite>("photo_default"), PICTURE_EXPIRY, MISSING_PICTURE_RETRY,
                                    PICTURES_IN_MEMORY, PICTURES_ON_DISK);
    co_return;
}

void TitleSceneMain::PlayMusic() {
    if (SoundManager::Instance().IsBGMOn()) _bgm->Play();
}

Routine TitleSceneMain::PROC_INIT_LOCAL_DATA() {
    ServerModel::Instance().Init(true);
    WorldMapScriptEventManager::ClearAllEnteranceEvents();
    MissionScriptEventManager::Instance().Clear();
    WorldMapAssetBundleManager::Clear();
    if (const auto map = WorldMapManager::Instance()) GameObject::Destroy(Ref(map->gameObject));
    co_return;
}

Routine TitleSceneMain::PROC_INIT_CONTROLLERS() {
    const auto maintenance = std::make_shared<MaintenanceController>();
    AppControllers::Instance().Clear();
    AppControllers::Instance().Register(
        {std::make_shared<PushNotificationController>(), maintenance, std::make_shared<EventController>()});
    co_await NextFrame();
    if (!maintenance->CheckMaintenance()) co_return;

    // The player can close the notice, and must still see why nothing moves.
    UpdateLoadingInfo(0, 0, ProjectExtensions::Locale("TITLE_UNDER_MAINTENANCE"));
    co_await TitleWaits::Forever();
}
