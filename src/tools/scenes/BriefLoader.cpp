/*
 * Starts the game's services step by step after a server is picked, then offers buttons for single
 * screens. A deploy button leads to Co_StartUp, which sets up the models, asks for the language,
 * logs in, downloads bundles and loads sounds in that order, while the platform sign-in runs
 * beside it. The login spans several methods: LoginGameServiceServer sends the request and waits
 * on _isLoginToGameServiceServer, which LoadLocaleFromRemote raises once the texts are there.
 * InitInGameTester ends the start and shows the test buttons.
 */
#include "tools/scenes/BriefLoader.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "account/platform/SNSParlo.h"
#include "app/AppControllers.h"
#include "app/DevicePlugins.h"
#include "assets/AssetbundleManager.h"
#include "assets/download/ContentNetwork.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/Statics.h"
#include "device/push/PushNotificationController.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "locale/LanguagePack.h"
#include "server/MaintenanceController.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "shop/PopupCashShopV2.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "storage/LocalDataManager.h"
#include "tools/QuickStart.h"
#include "ui/IndicatorUI.h"

COMPONENT(BriefLoader);

void BriefLoader::Describe(Fields& field) {
    FIELDS(field, _deployButtonContainer, _testButtonContainer, _logText, _deployButtons, _testButtons, BTN_cashShop,
           BTN_reInitServer);
}

void BriefLoader::Awake() {
    // Created before a button can start any of the steps.
    IndicatorUI::CreateInstance();
    Say("SELECT A SERVER");
}

void BriefLoader::Say(const std::string& step) {
    Log::Info(step);
    _logText->SetText(step);
}

void BriefLoader::OnButtonEvent(Button& button) {
    const auto typeAmong = [&](const std::vector<Ref<Button>>& buttons) {
        // The index of the button is its type. A button that isn't in the list gives the size of
        // the list: with three deploy buttons, the second gives 1 and a stranger gives 3.
        return int(std::ranges::find(buttons, &button, &Ref<Button>::Get) - buttons.begin());
    };
    if (BTN_cashShop == &button) OpenCashShopV2();
    else if (BTN_reInitServer == &button) ReInitServer();
    else if (const int deploy = typeAmong(_deployButtons); deploy < int(_deployButtons.size()))
        OnDeployButtonClicked(deploy);
    else OnButtonClicked(typeAmong(_testButtons));
}

void BriefLoader::OnDeployButtonClicked(int inType) {
    // The server is chosen before the routine starts, as the steps in it set up the connection.
    QuickStart::ChooseServer(inType);
    // Hidden at once, so that a second press can't begin another start beside this one.
    _deployButtonContainer->SetActive(false);
    StartRoutine(Co_StartUp());
}

// The start

Routine BriefLoader::Co_StartUp() {
    Say("Initialize");
    ServerModel::Instance().Init(true);
    ContentNetwork::Choose();
    ServerRequestManager::Instance().Initialize(ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    StartRoutine(Co_SignInToPlatform());

    co_await DevicePlugins::Co_Start();
    co_await DevicePlugins::Co_AskLanguage();
    // The download comes after this wait, so it begins with the login answered and the texts
    // renewed.
    co_await LoginGameServiceServer(NO_TABLES, false);
    co_await DownloadAssetbundles();
    Say("Initialize sounds");
    QuickStart::LoadSounds();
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
    // The versions are taken by value, so the routine has its own copy however long it is
    // suspended.
    Say("LoginGameServiceServer() : " + versions);
    // Lowered before the request goes out. Otherwise a second login would find the flag still
    // raised by the first and not wait at all.
    _isLoginToGameServiceServer = false;
    const auto onAnswered = WhileThere(*this, [this](bool isSuccess) { OnInitializedServer(isSuccess); });
    Server::Instance().init(onAnswered, versions, isReLogin);
    co_await Until([this] { return _isLoginToGameServiceServer; });
}

void BriefLoader::OnInitializedServer(bool isSuccess) {
    Say(Text::Format("OnInitializedServer : {0}", isSuccess));
    // A failure starts nothing and leaves the flag down, so the wait in LoginGameServiceServer
    // goes on.
    if (isSuccess) StartRoutine(LoadLocaleFromRemote());
}

Routine BriefLoader::LoadLocaleFromRemote() {
    Say("Download the texts");
    co_await LanguagePack::Co_RenewTexts();
    ServerModel::Instance().timeSimulator->Stop();
    ServerModel::Instance().timeSimulator->Start();
    // Raised last: whoever waits for the login goes on with the new texts and a restarted time
    // simulator.
    _isLoginToGameServiceServer = true;
}

Routine BriefLoader::DownloadAssetbundles() {
    AssetbundleManager& downloads = AssetbundleManager::Instance();
    // With nothing to download, neither the copying nor the question to the player takes place.
    if (!downloads.HasToDownloadAssetBundles()) co_return;
    co_await downloads.Co_CopyFromStreamingAssets();

    // Shared, because the callback of the popup adds the totals to the same object that the
    // download then gets.
    const auto progress = std::make_shared<AssetbundleManager::Progress>();
    co_await downloads.ShowPopupAgree([progress](bool, float bytes, int count) {
        progress->AddTotalSize(bytes);
        progress->AddTotalCount(count);
    });
    WaitForSignal done;
    // The return value decides about the preset alone; the wait for the signal follows in either
    // case.
    if (downloads.DownloadAssetBundle(done, progress)) downloads.ChangePreset(AssetbundleManager::E_PRESET::large);
    co_await done.Wait();
    // Saved after the signal, when the download has reported its end.
    downloads.SaveCachDataToLocal(true);
    co_await NextFrame();
}

void BriefLoader::InitInGameTester() {
    // As the last step of the start, this reads the user id after the login has been answered.
    LocalDataManager::Instance().Init(ServerRequestManager::Instance().userId());
    // Emptied first, so that the three controllers below are the ones registered.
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
    // Type 0 is the one with an action; other numbers, such as the size that stands for an unknown
    // button, do nothing.
    if (inType == 0) TEST_A();
}

void BriefLoader::TEST_A() {
    BriefOfferManager& offers = BriefOfferManager::it();
    // Called at each press, before the offers are asked whether one is running.
    offers.Init();
    if (offers.HasRunningOffer())
        PopupManager::Instance().Show<PopupBriefSpecialOffer>({{"offerData", offers.RunningOfferData()}});
}

void BriefLoader::OpenCashShopV2() { PopupCashShopV2::OpenPopup(true, {}, {}, nullptr); }

// Runs the login and the texts again, but not the download or the sounds. If the start is still
// waiting after a failed login, a success here raises the flag that both wait for.
void BriefLoader::ReInitServer() { StartRoutine(LoginGameServiceServer(NO_TABLES, true)); }
