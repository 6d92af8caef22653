#include "tools/StageLauncher.h"

#include <algorithm>
#include <iostream>
#include <utility>

#include "app/AppManager.h"
#include "app/StartOptions.h"
#include "assets/AssetbundleManager.h"
#include "core/ResourceName.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "engine/Application.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "stage/InGameStarter.h"
#include "storage/LocalDataManager.h"
#include "tools/StageRun.h"

COMPONENT(StageLauncher);

// Ends the program when the command line names a stage that doesn't exist.
static bool QuitsForUnknownStage() {
    const std::string& wanted = StartOptions::Given().stage;
    const auto& stages = Statics::Instance().stage;
    const auto isWanted = [&](const auto& row) { return row.value->id == wanted; };
    if (wanted.empty() || std::any_of(stages.begin(), stages.end(), isWanted)) return false;
    std::cerr << "There is no " << wanted << "\n";
    Application::Quit(2);
    return true;
}

// The stages come with the login. When it fails, those of the last one count.
void StageLauncher::Start() {
    Statics& statics = Statics::Instance();
    if (!statics.stage.IsEmpty()) return StartStage();

    const std::string versions = statics.GetLocalSavedVersions();
    ServerStatics::LocaleUrl::LoadFromLocal(statics.locale ? statics.locale->GetUrl() : "");
    if (StartOptions::Given().server.empty()) return StartStage();

    ServerRequestManager::Instance().Initialize(ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    const auto onLoggedIn = [launcher = Ref<StageLauncher>(this)](bool) {
        LocalDataManager::Instance().Init(ServerModel::Instance().user_id());
        if (launcher && !QuitsForUnknownStage()) launcher->DownloadContent();
    };
    Server::Instance().init(onLoggedIn, versions, false);
}

void StageLauncher::DownloadContent() {
    const auto onDownloaded = WhileThere(*this, [this] {
        if (AssetbundleManager::Instance().SaveCachDataToLocal(true)) StartStage();
    });
    AssetbundleManager::Instance().DownloadAssetBundle(onDownloaded, std::make_shared<DownloadProgress>());
}

void StageLauncher::StartStage() {
    _isReady = true;
    if (QuitsForUnknownStage()) return;
    const std::string wanted = std::exchange(StartOptions::Given().stage, "");
    if (wanted.empty()) return;
    gameObject->KeepAcrossScenes();
    if (StartOptions::Given().automatic) StageRun::Begin(wanted);
    else InGameStarter::Start(wanted, 1);
}

void StageLauncher::Update() {
    if (Scene::Active().Name() != ResourceName::SCENE_WORLDMAP) return;
    GameObject::Destroy(gameObject);
    AppManager::GoToTitle(false);
}
