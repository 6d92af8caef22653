#include "account/QorVXP.h"
#include "account/SNS.h"
#include "account/WhoPlays.h"
#include "app/AppManager.h"
#include "app/title/TitleSceneMain.h"
#include "app/title/TitleWaits.h"
#include "assets/download/ContentNetwork.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/WorldFiles.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/EUserStatus.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Statics.h"
#include "device/AnalyticsManager.h"
#include "device/AppLogCollector.h"
#include "device/SoomlaTracebackHelper.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/DateTime.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/LoginUnderWay.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/SessionManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/LocalDataManager.h"
#include "storage/Stored.h"
#include "ui/popup/SimplePopup.h"

// The title's steps that log in to the game server

namespace {

// The first start of the day, and whether the player has come back after a day and after a week.
void ReportVisit() {
    static constexpr DeviceValue<std::string> LAST_REPORTED_DAY{"Daily_First_Applaunch"};
    using enum AnalyticsManager::EventType;

    const ServerModel& model = ServerModel::Instance();
    const auto created = model.user_info ? DateTime::Parse(model.user_info->created) : std::nullopt;
    if (!created) return;

    const DateTime now = model.localServerTime();
    const auto last = DateTime::Parse(LAST_REPORTED_DAY.Get());
    if (!last || last->DayOfYear() != now.DayOfYear()) {
        LAST_REPORTED_DAY.Set(now.ToText("yyyy-MM-dd"));
        AnalyticsManager::SendEvent(Daily_First_AppLaunch);
    }

    const double age = (model.serverTime() - *created).TotalDays();
    const auto reportOnce = [age](const PlayerFlag<bool>& isReported, int days, AnalyticsManager::EventType event) {
        if (isReported.Get() || age < days) return;
        isReported.Set(true);
        AnalyticsManager::SendEvent(event);
    };
    reportOnce(UserFlagExtension::RETENTION_NRU_D1, 1, D1_Retention);
    reportOnce(UserFlagExtension::RETENTION_NRU_D7, 7, D7_Retention);
}

void NameUserForTraceback() {
    const ServerModel& model = ServerModel::Instance();
    SoomlaTracebackHelper& traceback = SoomlaTracebackHelper::Instance();
    traceback.ChangeUserId(model.user_id());
    if (model.registered)
        traceback.SetRegisteredTime(model.user_id(), Text::From(model.serverTime().UnixMilliseconds() / 1000));
}

}  // namespace

// The steps

Routine TitleSceneMain::PROC_GAMESERVER_INIT() {
    LoginUnderWay::isOpen = true;
    // A reply on the way here may have brought something of a player who has left.
    if (!LoadCachedState()) ServerModel::Instance().QorServerModel::Clear();
    ContentNetwork::Choose();
    ServerRequestManager::Instance().Initialize(ServerModel::Instance(), QorBuildSettings::DEPLOY_LEVEL());
    static constexpr double LONGEST_WAIT = 13;  // seconds that the server gets in all, when there is a cached state
    if (_localServerDataLoaded) ServerReach::secondsLeft = LONGEST_WAIT;
    co_return;
}

bool TitleSceneMain::LoadCachedState() {
    ServerModel& model = ServerModel::Instance();
    // Their account has brought another player, whose town only the server knows.
    const bool isSomebodyNew = !WhoPlays::Now().nextPlayer.empty();
    const bool isMoving = Files::Exists(LoginUnderWay::MoveOf(QorVXP::SERVER_PID()));
    _localServerDataLoaded = !isSomebodyNew && !isMoving && model.LoadFromFile();
    if (_localServerDataLoaded) model.UpdateStm();
    model.AutoSave = false;  // a start that is cut off must leave the cache as it was
    return _localServerDataLoaded;
}

Routine TitleSceneMain::PROC_LOGIN_GAMESERVER() {
    co_await LoginToGameServiceServer(_cachedStaticsVersions, false);

    ServerModel& model = ServerModel::Instance();
    model.timeSimulator->Stop();
    model.timeSimulator->Start();

    const auto& locale = Statics::Instance().locale;
    const bool hasReachedServer = _needServerModelUpdate;
    if (hasReachedServer && !locale->IsLatestVersion() && !locale->GetUrl().empty())
        co_await LoadLocaleFromRemote(locale->GetUrl());

    ProcSaveLocalData();
    SessionManager::Instance().UpdateLastPlayedTime();
    Application::SetFrameRate(QORCommon::fps());
    QORCommon::ResetSDModeChecker();
    HVN_TEXTURE_SIZE.Set(QORCommon::IsSDMode() ? "sd" : "hd");
    const auto world = GameConfig::GetWorldInfo();
    CollectStaticData();
    if (GameConfig::GetWorldInfo() != world)
        co_await TitleWaits::Co_Alert(ProjectExtensions::Locale("EVENT_WORLD_HAS_CLOSED"));
    model.device_id_updated = false;
    AnalyticsManager::Login(QorVXP::ACCOUNT_TYPE());
    SendBeacon(6);
}

void TitleSceneMain::ProcSaveLocalData() {
    Log::Info("[TitleSceneMain] ProcSaveLocalData()");
    LocalDataManager::Instance().Init(ServerModel::Instance().user_id());
}

Routine TitleSceneMain::LoginToGameServiceServer(std::string staticsVersions, bool reInit) {
    Log::Info("[VXSERVER] Login GameService Server...");
    _isLoginToGameServiceServer = _isOnAnotherDevice = false;
    const bool isOnline = NetworkHelper::IsOnline();
    if (!isOnline && _localServerDataLoaded) {
        Log::Info("[VXSERVER] Network is offline. But local server data is loaded");
        ContinueOffline();
    } else {
        Log::Info(isOnline ? "[VXSERVER] Network is Online" : "[VXSERVER] Network is offline.");
        if (!isOnline) co_await TitleWaits::Co_NetworkUnavailable();
        Server::Instance().init(LoginCallback(&TitleSceneMain::OnInitializedServer), staticsVersions, reInit);
    }
    co_await Until([this] { return _isLoginToGameServiceServer || _isOnAnotherDevice; });
    co_await Co_CheckAccountStatus(staticsVersions);
    co_await Co_MoveHere(false);
    LoginUnderWay::isOpen = false;

    ReportVisit();
    AppLogCollector::Instance().EnableRemoteReport(Statics::Instance().IsEnabledRemoteReport());
    if (reInit) {
        GoToTitle();
        co_await TitleWaits::Forever();
    }
    if (UsesTraceback()) NameUserForTraceback();
    ADsWrapper::Instance().Init();
    ADsWrapper::Instance().CheckAds();
}

// Other devices, and accounts that are blocked or about to go

// The town stays where it is until the player has read so. Whoever has just chosen to keep it reads only what they
// lose: it is safe when it has moved.
Routine TitleSceneMain::Co_MoveHere(bool isChosen) {
    while (_isOnAnotherDevice) {
        const std::string loss =
            OfflineValidationDataManager::Instance().LossByMove(*ServerModel::Instance().user_info);
        if (!isChosen || !loss.empty())
            co_await TitleWaits::Co_Alert(ProjectExtensions::Locale("E_CHANGED_DEVICE") +
                                          (loss.empty() ? "" : "\n\n" + loss));
        ServerReach::secondsLeft = ServerReach::NO_LIMIT;
        const WaitForAnswer isNamed;
        QorVXP::NamePlayer(isNamed.Receiver());
        co_await isNamed.Wait();
        LogInAnew();
        co_await Until([this] { return _isLoginToGameServiceServer || _isOnAnotherDevice; });
    }
}

// This device goes back to whoever played on it before. The platform's account leaves now, or with the next start.
static void LeaveDeletedAccount() {
    if (SNS::Instance()) SNS::Instance()->Logout();
    AppManager::GoToTitle(true);
    WhoPlays::SignOut(false);
}

// Ends only for an account in good standing.
Routine TitleSceneMain::Co_CheckAccountStatus(std::string staticsVersions) {
    using ProjectExtensions::Locale;
    const auto user = ServerModel::Instance().user_info;
    const int status = user ? ExtensionMethod::IntValue(user->status) : EUserStatus::NORMAL;

    if (status == EUserStatus::BLOCKED) {
        co_await TitleWaits::Co_Alert(Locale("E_USER_BANNED"), true);
        Application::Quit();
        co_await TitleWaits::Forever();
    }
    if (status != EUserStatus::UNREGISTERED) co_return;

    using SimplePopup::EAnswer;
    const auto answer = std::make_shared<std::optional<EAnswer>>();
    SimplePopup::Ask({.text = "ALERT_DELETE_PROGRESS_USER_DESC_V2",
                      .yesButtonText = "BT_CANCEL_DELETE_ACCOUNT",
                      .noButtonText = "BT_DELETE_ACCOUNT",
                      .forGood = EAnswer::NO,
                      .isLoadingLayer = true},
                     [answer](EAnswer given) { *answer = given; });
    co_await Until([answer] { return answer->has_value(); });
    if (*answer == EAnswer::NONE) {  // the next start asks again
        AppManager::Quit();
        co_await TitleWaits::Forever();
    }
    if (*answer == EAnswer::YES) co_await Co_MoveHere(true);

    // Whoever was never told that their account goes has played on, and both answers throw that away. Any call
    // takes it to the server.
    const WaitForAnswer isSent;
    if (_isOnAnotherDevice) isSent.Receiver()(true);
    else Server::Instance().userflag(isSent.Receiver(), false);
    co_await isSent.Wait();
    bool isDone = isSent.IsYes();
    if (isDone && *answer == EAnswer::NO) {
        const WaitForAnswer isFree;
        QorVXP::FreeGuest(isFree.Receiver());
        co_await isFree.Wait();
        isDone = isFree.IsYes();
        if (isDone) {
            LeaveDeletedAccount();
            AppManager::Quit();
            co_await TitleWaits::Forever();
        }
    }
    if (!isDone) {  // and ask again
        co_await TitleWaits::Co_Alert(Locale("E_NETWORK_ERROR"));
        GoToTitle();
        co_await TitleWaits::Forever();
    }
    LogInAnew();
    co_await LoginToGameServiceServer(staticsVersions, true);
}

// The calls and their answers

// An answer that comes after the start-up was given up concerns nobody.
std::function<void(bool)> TitleSceneMain::LoginCallback(void (TitleSceneMain::*onAnswered)(bool)) {
    return WhileThere(*this, [this, onAnswered](bool isSuccess) {
        if (!_goToTitleBegan) (this->*onAnswered)(isSuccess);
    });
}

void TitleSceneMain::OnInitializedServer(bool isSuccess) {
    const ServerModel& model = ServerModel::Instance();
    if (!isSuccess)
        return ServerFailure::IsAnswerLost() && _localServerDataLoaded ? ContinueOffline() : ShowLoginFailure();

    if (model.registered) AnalyticsManager::SendEvent(AnalyticsManager::EventType::title_scene_loading);
    SendUUIDToServer(true);
    OfflineValidationDataManager::Instance().Init();
    if (!model.user_info || ExtensionMethod::IsNullOrEmpty(model.user_info->device_id)) return ShowLoginFailure();

    _needServerModelUpdate = true;
    _isLoginToGameServiceServer = model.user_info->device_id == QORCommon::DeviceUniqueIdentifier();
    _isOnAnotherDevice = !_isLoginToGameServiceServer;
}

// Moves the account to this device or, when it is here, calls off its deletion.
void TitleSceneMain::LogInAnew() {
    _isLoginToGameServiceServer = _isOnAnotherDevice = false;
    _localServerDataLoaded = false;
    ServerReach::secondsLeft = ServerReach::NO_LIMIT;
    Server::Instance().init_re(LoginCallback(&TitleSceneMain::OnReinitializedServer));
}

void TitleSceneMain::OnReinitializedServer(bool isSuccess) {
    if (isSuccess) return OnInitializedServer(true);
    ShowSnsLoginButton(true);
    ShowLoginFailure();
}

void TitleSceneMain::ContinueOffline() {
    _needServerModelUpdate = false;
    _isLoginToGameServiceServer = true;
    OfflineValidationDataManager::Instance().Init();
    GameConfig::ReturnToPulledWorld();
}

void TitleSceneMain::ShowLoginFailure() {
    const std::string text = Text::Format("{0}\n[{1}]", ProjectExtensions::Locale("USER_INFO_UPDATE_FAILED"),
                                          ServerModel::Instance().latestErrorCode());
    const auto beginAnew = WhileThere(*this, [this] { GoToTitle(); });
    SimplePopup::Alert(text, beginAnew, {}, true);
}
