#include "tools/StageList.h"

#include <iostream>
#include <utility>

#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "assets/AssetbundleManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "device/QorBuildSettings.h"
#include "engine/Application.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "stage/InGameStarter.h"
#include "storage/LocalDataManager.h"
#include "tools/StageRun.h"
#include "world/WorldMapManager.h"

static const bool knowsStageList = ComponentClasses::Add<StageList>("StageList");

void StageList::Describe(Fields& field) { field("Content", _content); }

// Without the title before it the list logs in by itself. When that fails, the stages of the last login are listed.
void StageList::Start() {
    if (const auto map = WorldMapManager::Instance()) map->Hide();
    Statics& statics = Statics::Instance();
    if (!statics.stage.IsEmpty()) return ShowStages();

    const std::string versions = statics.GetLocalSavedVersions();
    ServerStatics::LocaleUrl::LoadFromLocal(statics.locale ? statics.locale->GetUrl() : "");
    if (StartOptions::Given().server.empty()) return ShowStages();

    ServerRequestManager::Instance().Initialize(statics, ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    const auto onLoggedIn = [list = Ref<StageList>(this)](bool) {
        LocalDataManager::Instance().Init(ServerModel::Instance().user_id());
        if (list) list->DownloadContent();
    };
    Server::Instance().init(onLoggedIn, versions, false);
}

// Without its bundles the way out of a stage leads to the title.
void StageList::DownloadContent() {
    const auto onDownloaded = [list = Ref<StageList>(this)] {
        if (AssetbundleManager::Instance().SaveCachDataToLocal(true) && list) list->ShowStages();
    };
    AssetbundleManager::Instance().DownloadAssetBundle(onDownloaded, std::make_shared<DownloadProgress>());
}

// A stage that the command line names begins at once.
void StageList::ShowStages() {
    for (const auto& [number, stage] : Statics::Instance().stage) AddButton(stage->id);
    LoadingManager::Instance().Hiding();
    const std::string wanted = std::exchange(StartOptions::Given().stage, "");
    if (wanted.empty()) return;
    const auto& stages = Statics::Instance().stage;
    if (std::none_of(stages.begin(), stages.end(), [&](const auto& row) { return row.value->id == wanted; })) {
        std::cerr << "There is no " << wanted << "\n";
        return Application::Quit(2);
    }
    if (StartOptions::Given().automatic) StageRun::Begin(wanted);
    else InGameStarter::Start(wanted, 1);
}

void StageList::AddButton(const std::string& id) {
    const auto button = Template::Load("Prefabs/UI/StageList/StageButton")->Instantiate(_content.Get());
    button->name = id;
    button->GetComponentInChildren<Label>()->SetText(Text::Split(id, '_').back());
}

void StageList::OnButtonEvent(Button& button) { InGameStarter::Start(button.gameObject->name, 1); }
