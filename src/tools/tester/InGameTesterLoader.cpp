#include "tools/tester/InGameTesterLoader.h"

#include <algorithm>

#include "app/SceneParamManager.h"
#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "assets/download/ContentNetwork.h"
#include "core/GameConfig.h"
#include "core/QORCommon.h"
#include "core/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "server/ApiSpec.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "sound/SoundManager.h"
#include "storage/LocalDataManager.h"
#include "tools/tester/InGameTesterUI.h"

COMPONENT(InGameTesterLoader);

void InGameTesterLoader::Describe(Fields& field) {
    FIELDS(field, _inGameTesterUI, _logTool, _defaultUIContainer, _deployButtonContainer, _deployButtons);
}

void InGameTesterLoader::Awake() { GameConfig::INGAME_TESTER = true; }

void InGameTesterLoader::Start() {
    if (SceneParamManager::Instance().GetParam()) ShowPanel();  // back from a stage
}

void InGameTesterLoader::OnButtonEvent(Button& button) {
    for (size_t type = 0; type < _deployButtons.size(); ++type)
        if (_deployButtons[type] == &button) OnDeployButtonClicked(int(type));
}

// The address follows the kind that was chosen. The settings name no global servers, so twins reach the same one.
void InGameTesterLoader::OnDeployButtonClicked(int type) {
    using Deploy = QorBuildSettings::DEPLOY;
    static constexpr Deploy KINDS[] = {Deploy::DEV, Deploy::DEV_STABLE, Deploy::STAGE, Deploy::SERVICE};
    QorBuildSettings::SetDeployForInGameTester(KINDS[size_t(type) % std::size(KINDS)]);
    ApiSpec::SetGlobalForInGameTester();
    _deployButtonContainer->SetActive(false);
    StartRoutine(Co_StartUp());
}

Routine InGameTesterLoader::Co_StartUp() {
    const std::string staticsVersions = InitializeServer();
    co_await NextFrame();
    co_await PROC_LOGIN_GAMESERVER(staticsVersions);
    co_await DownloadAssetbundles();
    InitSound();
    InitInGameTester();
}

std::string InGameTesterLoader::InitializeServer() {
    Statics& statics = Statics::Instance();
    const std::string versions = statics.GetLocalSavedVersions();
    ContentNetwork::Choose();
    ServerModel::Instance().AutoSave = false;  // the tester never writes the player's state
    ServerRequestManager::Instance().Initialize(statics, ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    return versions;
}

// When the login fails, the stages of the last one count.
Routine InGameTesterLoader::PROC_LOGIN_GAMESERVER(std::string staticsVersions) {
    ServerModel& model = ServerModel::Instance();
    model.Init(true);

    Log::Info("[VXSERVER] Login GameService Server...");
    _isLoginToGameServiceServer = false;
    const auto onAnswered = [loader = Ref(this)](bool) {
        if (loader) loader->_isLoginToGameServiceServer = true;
    };
    Server::Instance().init(onAnswered, staticsVersions, false);
    while (!_isLoginToGameServiceServer) co_await NextFrame();

    model.timeSimulator->Stop();
    model.timeSimulator->Start();
    co_await Co_DownloadLanguage();
    Application::SetFrameRate(QORCommon::fps());
    model.device_id_updated = false;
}

Routine InGameTesterLoader::Co_DownloadLanguage() {
    const auto& languages = Statics::Instance().locale;
    const std::string address = languages ? languages->GetUrl() : "";
    if (address.empty()) co_return;

    Log::Info("[LOCALE] Downloading " + address);
    HttpRequest request(ContentNetwork::AddressOf(address));
    request.Send();
    while (!request.IsDone()) co_await NextFrame();
    if (!request.IsSuccess() || !ServerStatics::LocaleUrl::SetLocale(address, request.Text()))
        Log::Warning("[LOCALE] The download failed; the texts stay as they are");
}

// The bundles of a stage come from this build, so that their artists see their work before a server has it.
Routine InGameTesterLoader::DownloadAssetbundles() {
    static constexpr const char* OF_A_STAGE[] = {"sounds", "ingame", "dialog_pictures"};
    for (const auto& bundle : AssetbundleUrlExtension::GetList(Statics::Instance().assetbundle_url)) {
        const std::string path = bundle->path();
        if (std::ranges::none_of(OF_A_STAGE, [&](const char* part) { return Text::Contains(path, part); })) continue;

        const std::string built = "cdn/bundles/" + Files::SafeName(bundle->id) + ".bundle";
        const auto bytes = Files::ReadContent(built);
        if (!bytes) Log::Warning("[File Not Exist] " + built);
        else if (!WorldMapAssetBundleManager::SaveFile(path, *bytes)) Log::Warning("Can't save the bundle " + path);
        co_await NextFrame();
    }
}

void InGameTesterLoader::InitSound() {
    Log::Info("Initialize sounds");
    const Json catalogue = Json::Parse(Resources::Text("Sounds/catalogue"));
    if (!catalogue) return Log::Warning("Sounds/catalogue is missing");
    SoundManager::Instance().Initialize(SoundManager::CHANNEL_COUNT);
    SoundManager::Instance().Load(catalogue);
    Log::Info("SoundData All Load Complete!");
}

void InGameTesterLoader::InitInGameTester() {
    const std::string userId = ServerRequestManager::Instance().userId();
    Log::Info("LocalDataManager.Instance.Init : " + userId);
    LocalDataManager::Instance().Init(userId);
    ShowPanel();
}

void InGameTesterLoader::ShowPanel() {
    _logTool->SetActive(false);
    _deployButtonContainer->SetActive(false);
    _defaultUIContainer->SetActive(true);
    _inGameTesterUI->SetVersionText(ServerRequestManager::Instance().userId());
    _inGameTesterUI->Init();
}
