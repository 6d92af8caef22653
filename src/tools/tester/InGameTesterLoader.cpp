/*
 * Leads the scene from its start to a shown panel by one of two ways. With a scene parameter
 * waiting, Start shows the panel directly; otherwise a server given at the start, or a click on a
 * deploy button, leads to Begin and its routine. That routine prepares the server classes, logs
 * in, stores the bundles, loads the sounds and opens the local data, each step after the one
 * before has ended. The order matters: the login is handed the versions that InitializeServer
 * returns, and the panel may start a stage as soon as it shows.
 */
#include "tools/tester/InGameTesterLoader.h"

#include <algorithm>

#include "app/SceneParamManager.h"
#include "app/StartOptions.h"
#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "assets/download/ContentNetwork.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/LanguagePack.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "storage/LocalDataManager.h"
#include "tools/QuickStart.h"
#include "tools/tester/InGameTesterUI.h"

COMPONENT(InGameTesterLoader);

void InGameTesterLoader::Describe(Fields& field) {
    FIELDS(field, _inGameTesterUI, _logTool, _defaultUIContainer, _deployButtonContainer, _deployButtons);
}

void InGameTesterLoader::Awake() { GameConfig::INGAME_TESTER = true; }

void InGameTesterLoader::Start() {
    if (SceneParamManager::Instance().GetParam()) return ShowPanel();  // back from a stage
    if (!StartOptions::Given().server.empty()) Begin();
}

void InGameTesterLoader::OnButtonEvent(Button& button) {
    // A button's place in the list is its type, so another order of _deployButtons in the scene
    // changes which server a click chooses.
    for (size_t type = 0; type < _deployButtons.size(); ++type)
        if (_deployButtons[type] == &button) OnDeployButtonClicked(int(type));
}

void InGameTesterLoader::OnDeployButtonClicked(int type) {
    QuickStart::ChooseServer(type);
    Begin();
}

void InGameTesterLoader::Begin() {
    // With the buttons gone, no second click starts another routine beside this one.
    _deployButtonContainer->SetActive(false);
    StartRoutine(Co_StartUp());
}

Routine InGameTesterLoader::Co_StartUp() {
    const std::string staticsVersions = InitializeServer();
    co_await NextFrame();
    co_await PROC_LOGIN_GAMESERVER(staticsVersions);
    co_await DownloadAssetbundles();
    QuickStart::LoadSounds();
    InitInGameTester();
}

std::string InGameTesterLoader::InitializeServer() {
    Statics& statics = Statics::Instance();
    const std::string versions = statics.GetLocalSavedVersions();
    ContentNetwork::Choose();
    ServerModel::Instance().AutoSave = false;  // the tester never writes the player's state
    ServerRequestManager::Instance().Initialize(ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    return versions;
}

// When the login fails, the stages of the last one count.
Routine InGameTesterLoader::PROC_LOGIN_GAMESERVER(std::string staticsVersions) {
    ServerModel& model = ServerModel::Instance();
    model.Init(true);

    Log::Info("[VXSERVER] Login GameService Server...");
    // Cleared before init is called: an answer that came within the call would otherwise be wiped
    // out, and the loop below would wait forever.
    _isLoginToGameServiceServer = false;
    const auto onAnswered = WhileThere(*this, [this](bool) { _isLoginToGameServiceServer = true; });
    Server::Instance().init(onAnswered, staticsVersions, false);
    while (!_isLoginToGameServiceServer) co_await NextFrame();

    model.timeSimulator->Stop();
    model.timeSimulator->Start();
    co_await LanguagePack::Co_RenewTexts();
    Application::SetFrameRate(QORCommon::fps());
    model.device_id_updated = false;
}

// The bundles of a stage come from this build, so that their artists see their work before a server has it.
Routine InGameTesterLoader::DownloadAssetbundles() {
    static constexpr const char* OF_A_STAGE[] = {"sounds", "ingame", "dialog_pictures"};
    // A bundle is read under a name made from its id but saved under its path. A missing file or a
    // failed save costs a warning, and the loop goes on with the next bundle.
    for (const auto& bundle : AssetbundleUrlExtension::GetList(Statics::Instance().assetbundle_url)) {
        const std::string path = bundle->path();
        // The parts match anywhere in the path, so "ui/ingame_menu" would count as well as
        // "ingame/world1".
        if (std::ranges::none_of(OF_A_STAGE, [&](const char* part) { return Text::Contains(path, part); })) continue;

        const std::string built = "cdn/bundles/" + Files::SafeName(bundle->id) + ".bundle";
        const auto bytes = Files::ReadContent(built);
        if (!bytes) Log::Warning("[File Not Exist] " + built);
        else if (!WorldMapAssetBundleManager::SaveFile(path, *bytes)) Log::Warning("Can't save the bundle " + path);
        // Gives a frame away after each stage bundle, found or not, so that the screen isn't
        // frozen for the whole copying. Bundles skipped above cost no frame.
        co_await NextFrame();
    }
}

void InGameTesterLoader::InitInGameTester() {
    // A return from a stage goes straight to ShowPanel and passes this by. What is needed once
    // belongs here, what every return needs belongs there.
    const std::string userId = ServerRequestManager::Instance().userId();
    Log::Info("LocalDataManager.Instance.Init : " + userId);
    LocalDataManager::Instance().Init(userId);
    ShowPanel();
}

void InGameTesterLoader::ShowPanel() {
    // Both ways end here, so all three objects are set without relying on Begin having hidden the
    // buttons.
    _logTool->SetActive(false);
    _deployButtonContainer->SetActive(false);
    _defaultUIContainer->SetActive(true);
    _inGameTesterUI->SetVersionText(ServerRequestManager::Instance().userId());
    // Comes last, because with auto play on Init starts a stage right away.
    _inGameTesterUI->Init();
}
