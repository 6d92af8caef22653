#include "app/AppManager.h"

#include "app/LoadingManager.h"
#include "app/PopupExitApp.h"
#include "app/title/TitleSceneMain.h"
#include "assets/AssetbundleManager.h"
#include "core/ResourceName.h"
#include "core/objects/QorSingletonManager.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/ServerModelCache.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Device.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGame.h"
#include "stage/InGameStarter.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/widgets/EventSystemAssist.h"
#include "world/WorldMapManager.h"

void AppManager::GoToTitle(bool cleanCache) {
    if (const auto startUp = GameObject::FindComponent<TitleSceneMain>()) startUp->End();
    InGameStarter::SetHighLevel(false);
    EveryoneTubeManager::it().Clear(true);
    InGameStarter::EndRunningStage();
    InGame::IsGamePlaying = false;  // the attempt gets no result, and the title has no view to retry downloads in
    if (const auto input = GameObject::FindComponent<EventSystemAssist>()) GameObject::Destroy(input->gameObject);

    if (cleanCache) {  // while the model still knows whose files they are
        ServerModel::DeleteCacheFile();
        OfflineValidationDataManager::Instance().DeleteData(true);
        Preferences::DeleteAll();
        TitleSceneMain::ResetInitFlag();
    }
    ServerModelCache::SaveIfDue();
    ServerModel::Instance().AutoSave = false;  // else a reply that is still to come would cache the emptied model
    ServerModel::Instance().Clear();

    if (QorSingletonManager::Has<PopupManager>()) PopupManager::Instance().Clear();
    QorSingletonManager::RemoveAll();
    ServerModel::Instance().RemoveAllListeners();
    if (const auto map = WorldMapManager::Instance()) {  // it stays for a moment, and has no player any more
        map->RemoveAllUpdater();
        map->ClearTimeEvent();
        map->StopAllRoutines();
    }
    AssetbundleManager::Instance().CancelMoveToWorldMap();
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, LoadingManager::ELoadingType::CENTER_TRANSITION);
}

void AppManager::GoToMarket() { Device::OpenAddress(QORCommon::marketUrl()); }

// The popup manager refuses a second one.
void AppManager::ShowExitAppPopup(bool setViewCameraNull) {
    const auto closed = [](const Parameters& answer) {
        if (answer.Get<std::string>(PopupExitApp::PARAM_KEY_CLICK_BUTTON) == PopupExitApp::PARAM_KEY_CLICK_YES)
            Application::Quit();
    };
    PopupManager::Instance().Show<PopupExitApp>(nullptr, closed, [setViewCameraNull](QorPopup& popup) {
        if (setViewCameraNull) popup.SetViewCamera(nullptr);
    });
}

void AppManager::Quit() {
    Application::Quit();
    Log::Info("QUIT!");
}

void AppManager::CloseApp() { Application::Quit(); }
