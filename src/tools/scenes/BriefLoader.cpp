#include "tools/scenes/BriefLoader.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "account/platform/SNSParlo.h"
#include "app/AppControllers.h"
#include "app/DevicePlugins.h"
#include "assets/AssetbundleManager.h"
#include "assets/download/ContentNetwork.h"
#include "core/QorBuildSettings.h"
#include "core/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "device/push/PushNotificationController.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "server/ApiSpec.h"
#include "server/MaintenanceController.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "shop/PopupCashShopV2.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "sound/SoundManager.h"
#include "storage/LocalDataManager.h"
#include "ui/IndicatorUI.h"

COMPONENT(BriefLoader);

void BriefLoader::Describe(Fields& field) {
    FIELDS(field, _deployButtonContainer, _testButtonContainer, _logText, _deployButtons, _testButtons, BTN_cashShop,
           BTN_reInitServer);
}

void BriefLoader::Awake() {
    IndicatorUI::CreateInstance();
    Say("SELECT A SERVER");
}

void BriefLoader::Say(const std::string& step) {
    Log::Info(step);
    _logText->SetText(step);
}

void BriefLoader::OnButtonEvent(Button& button) {
    const auto typeAmong = [&](const std::vector<Ref<Button>>& buttons) {
        return int(std::ranges::find(buttons, &button, &Ref<Button>::Get) - buttons.begin());
    };
    if (BTN_cashShop == &button) OpenCashShopV2();
    else if (BTN_reInitServer == &button) ReInitServer();
    else if (const int deploy = typeAmong(_deployButtons); deploy < int(_deployButtons.size()))
        OnDeployButtonClicked(deploy);
    else OnButtonClicked(typeAmong(_testButtons));
}

// The kind and its address only change once the stage tester has been open in this run. The settings name no global
// servers, so twins reach the same one.
void BriefLoader::OnDeployButtonClicked(int inType) {
    using Deploy = QorBuildSettings::DEPLOY;
    static constexpr Deploy KINDS[] = {Deploy::DEV, Deploy::DEV_STABLE, Deploy::STAGE, Deploy::SERVICE};
    _isGlobal = inType >= int(std::size(KINDS));
    QorBuildSettings::SetDeployForInGameTester(KINDS[size_t(inType) % std::size(KINDS)]);
    ApiSpec::SetGlobalForInGameTester();
    _deployButtonContainer->SetActive(false);
    StartRoutine(Co_StartUp());
}

// The start

Routine BriefLoader::Co_StartUp() {
    Say("Initialize");
    ServerModel::Instance().Init(true);
    ContentNetwork::Choose();
    ServerRequestManager::Instance().Initialize(Statics::Instance(), ServerModel::Instance(),
                                                QorBuildSettings::DEPLOY_LEVEL());
    StartRoutine(Co_SignInToPlatform());

    co_await DevicePlugins::Co_Start();
    co_await DevicePlugins::Co_AskLanguage();
    co_await LoginGameServiceServer(NO_TABLES, false);
    co_await DownloadAssetbundles();
    InitSound();
    InitInGameTester();
}

// As a guest, unless the platform remembers an account of this device, which a guest would replace. It takes no calls
// before it is ready, and the start goes on meanwhile.
Routine BriefLoader::Co_SignInToPlatform() {
    QorVXP::ParloInitialize();
    co_await Until([] { return SNSParlo::IsReady(); });
    QorVXP::LoginSNS();
}

// A login that fails leaves the start waiting here; another one lets it go on.
Routine BriefLoader::LoginGameServiceServer(std::string versions, bool isReLogin) {
    Say("LoginGameServiceServer() : " + versions);
    _isLoginToGameServiceServer = false;
    const auto onAnswered = [self = Ref(this)](bool isSuccess) {
        if (self) self->OnInitializedServer(isSuccess);
    };
    Server::Instance().init(onAnswered, versions, isReLogin);
    co_await Until([this] { return _isLoginToGameServiceServer; });
}

void BriefLoader::OnInitializedServer(bool isSuccess) {
    Say(Text::Format("OnInitializedServer : {0}", isSuccess));
    if (isSuccess) StartRoutine(LoadLocaleFromRemote());
}

Routine BriefLoader::LoadLocaleFromRemote() {
    const auto& languages = Statics::Instance().locale;
    if (const std::string address = languages ? languages->GetUrl() : ""; !address.empty()) {
        Say("[LOCALE] Downloading " + address);
        HttpRequest request(ContentNetwork::AddressOf(address));
        request.Send();
        while (!request.IsDone()) co_await NextFrame();
        if (!request.IsSuccess() || !ServerStatics::LocaleUrl::SetLocale(address, request.Text()))
            Log::Warning("[LOCALE] The download failed; the texts stay as they are");
    }
    ServerModel::Instance().timeSimulator->Stop();
    ServerModel::Instance().timeSimulator->Start();
    _isLoginToGameServiceServer = true;
}

Routine BriefLoader::DownloadAssetbundles() {
    AssetbundleManager& downloads = AssetbundleManager::Instance();
    if (!downloads.HasToDownloadAssetBundles()) co_return;
    co_await downloads.Co_CopyFromStreamingAssets();

    const auto progress = std::make_shared<AssetbundleManager::Progress>();
    co_await downloads.ShowPopupAgree([progress](bool, float bytes, int count) {
        progress->AddTotalSize(bytes);
        progress->AddTotalCount(count);
    });
    WaitForSignal done;
    if (downloads.DownloadAssetBundle([done]() mutable { done.Signal(); }, progress))
        downloads.ChangePreset(AssetbundleManager::E_PRESET::large);
    co_await done.Wait();
    downloads.SaveCachDataToLocal(true);
    co_await NextFrame();
}

void BriefLoader::InitSound() {
    Say("Initialize sounds");
    const Json catalogue = Json::Parse(Resources::Text("Sounds/catalogue"));
    if (!catalogue) return Log::Error("Sounds/catalogue is missing");
    SoundManager::Instance().Initialize(SoundManager::CHANNEL_COUNT);
    SoundManager::Instance().Load(catalogue);
    Log::Info("SoundData All Load Complete!");
}

void BriefLoader::InitInGameTester() {
    LocalDataManager::Instance().Init(ServerRequestManager::Instance().userId());
    AppControllers::Instance().Clear();
    AppControllers::Instance().Register({std::make_shared<PushNotificationController>(),
                                         std::make_shared<MaintenanceController>(),
                                         std::make_shared<EventController>()});
    Say("IT'S ALL SET!!");
    _deployButtonContainer->SetActive(false);
    _testButtonContainer->SetActive(true);
}

// The screens

void BriefLoader::OnButtonClicked(int inType) {
    if (inType == 0) TEST_A();
}

void BriefLoader::TEST_A() {
    BriefOfferManager& offers = BriefOfferManager::it();
    offers.Init();
    if (offers.HasRunningOffer())
        PopupManager::Instance().Show<PopupBriefSpecialOffer>({{"offerData", offers.RunningOfferData()}});
}

void BriefLoader::OpenCashShopV2() { PopupCashShopV2::OpenPopup(true, {}, {}, nullptr); }

void BriefLoader::ReInitServer() { StartRoutine(LoginGameServiceServer(NO_TABLES, true)); }
