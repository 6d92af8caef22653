#include "app/AppControllers.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "assets/AssetbundleManager.h"
#include "assets/DataUrlExtension.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "device/AnalyticsManager.h"
#include "device/TinyTrack.h"
#include "device/push/PushNotificationController.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/files/Files.h"
#include "server/ServerReach.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/StagePreload.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"
#include "world/script/WorldMapScriptEventManager.h"

// The title's last steps: the downloads, and the way to the intro, the stage or the world map

namespace {

// Seconds. With a near server the steps are over before the maker's mark has gone, and nobody would see the title.
constexpr double SHORTEST_FIRST_VISIT = 2.5;

void ReportDownloadEnd(bool isNewPlayer, bool isFirstPass) {
    using enum AnalyticsManager::EventType;
    if (isNewPlayer) AnalyticsManager::SendEvent(FIRST_ASSETBUNDLE_DOWNLOAD_END);
    AnalyticsManager::SendEvent(ASSETBUNDLE_DOWNLOAD_END);
    AnalyticsManager::SendEvent(BACKGROUND_DOWNLOAD_DONE);
    if (isFirstPass) TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Initialize, 9);
}

}  // namespace

// Only the sounds are needed at once; a missing map and missing scripts come with the bundles. The download manager
// counts a file that doesn't have the form of its group as missing.
Routine TitleSceneMain::PROC_DOWNLOAD_DATA_URL() {
    AssetbundleManager& downloads = AssetbundleManager::Instance();
    if (downloads.HasToDownload_DataUrl()) {
        co_await downloads.DOWNLOAD_DATA_URL(AssetbundleManager::E_DATA_URL_TYPE::sound,
                                             std::make_shared<AssetbundleManager::Progress>());
        if (!downloads.CheckDataUrlAllCached()) co_await TitleWaits::Forever();  // its alert leads to the title
    } else if (!downloads.StartScripts()) {
        co_await TitleWaits::Forever();
    }

    const Json sounds = Json::Parse(Files::Read(DataUrlExtension::GetFullPath(DataUrlExtension::SOUND)).value_or(""));
    if (!sounds) {
        AssetbundleManager::RefuseDataFile(DataUrlExtension::SOUND, "");
        co_await TitleWaits::Forever();
    }
    SoundManager::Instance().Initialize(SoundManager::CHANNEL_COUNT);
    SoundManager::Instance().Load(sounds);
    Log::Info("SoundData All Load Complete!");
    SendBeacon(8);
}

// The download outlives the title.
Routine TitleSceneMain::PROC_DOWNLOAD_ASSETBUNDLES() {
    using enum AnalyticsManager::EventType;
    AssetbundleManager& downloads = AssetbundleManager::Instance();
    const auto progress = std::make_shared<AssetbundleManager::Progress>();
    _goToIngame = false;
    co_await downloads.Co_CopyFromStreamingAssets();

    AnalyticsManager::SendEvent(DOWNLOAD_AGREE_INGAME);
    co_await downloads.ShowPopupAgree([this, progress](bool playsFirst, float bytes, int count) {
        _goToIngame = playsFirst;
        progress->AddTotalSize(bytes);
        progress->AddTotalCount(count);
    });

    const bool isNewPlayer = ServerModel::Instance().registered, isFirstPass = IsFirstPass();
    if (isNewPlayer) AnalyticsManager::SendEvent(FIRST_ASSETBUNDLE_DOWNLOAD_BEGIN);
    AnalyticsManager::SendEvent(ASSETBUNDLE_DOWNLOAD_BEGIN);
    downloads.DownloadAssetBundle([=] { ReportDownloadEnd(isNewPlayer, isFirstPass); }, progress);
}

Routine TitleSceneMain::PROC_GOTO_LOBBY() {
    co_await Until([this] { return _isLoginToGameServiceServer && _preloadStep == EPreloadStep::ENDED; });
    if (IsFirstPass()) co_await Until([] { return Time::scene >= SHORTEST_FIRST_VISIT; });
    ServerReach::secondsLeft = ServerReach::NO_LIMIT;

    ServerModel& model = ServerModel::Instance();
    model.SetUpdateComplete();
    model.timeSimulator->Stop();
    model.timeSimulator->Start();
    model.heartSimulator->Stop();
    model.heartSimulator->Start();
    WorldMapScriptEventManager::AddEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::FIRST_ENTERANCE);
    if (const auto push = AppControllers::Instance().Get<PushNotificationController>()) push->OnEnterLobby();
    LAST_CLIENT_VERSION.Set(QorBuildSettings::CLIENT_VERSION());

    if (model.mission_stat_set.IsEmpty() && model.currentStage() < 2) {
        LoadingManager::Instance().LoadScene(ResourceName::SCENE_INTRO,
                                             LoadingManager::ELoadingType::CENTER_TRANSITION);
    } else if (!_goToIngame || !CheckShowIngameStartPopup()) {
        AssetbundleManager::Instance().WaitDownloadAndMoveWorldMap(false);
    } else {
        co_await StagePreload::Co_LoadIngameResources();
        AssetbundleManager& downloads = AssetbundleManager::Instance();
        while (NetworkHelper::IsOnline() && !downloads.IsInterrupted() &&
               downloads.HasToDownloadAssetBundles(AssetbundleManager::ESSENTIAL_MAX, false)) {
            co_await Seconds(1);
            // Only files count, and nothing else writes the downloads while the title shows.
            if (!downloads.SaveCachDataToLocal(true)) co_await TitleWaits::Forever();
        }
        PopupManager::Instance().Show<PopupInGameStart>();
    }
}

bool TitleSceneMain::CheckShowIngameStartPopup() {
    const ServerModel& model = ServerModel::Instance();
    if (!model.HasHeart()) return false;
    const std::string id = ResourceName::GetStageID(model.currentStage());
    const auto isCurrent = [&](const ServerStatics::Stage& stage) { return stage.id == id; };
    return RowFilter::First(Statics::Instance().stage, isCurrent) &&
           InGameStarter::Load(id, GameConfig::PrevWorldMapInfo());
}
