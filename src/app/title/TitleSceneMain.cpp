#include "app/title/TitleSceneMain.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/title/TitleWaits.h"
#include "core/GameConfig.h"
#include "core/objects/QorSingletonManager.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/Unasked.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "device/AnalyticsManager.h"
#include "device/AppLogCollector.h"
#include "device/TinyTrack.h"
#include "device/push/QorFcmInit.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/FontChanger.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerLog.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

COMPONENT(TitleSceneMain);

static SingleValue<bool> isFirstPassOver{false};

void TitleSceneMain::Describe(Fields& field) {
    FIELDS(field, _loadingBar, m_LoadingStatus, _copyrightVellicor, _copyrightLumerline, _bi, _bgm, _userId);
}

void TitleSceneMain::Awake() {
    FontChanger::ChangeAllFonts();
    MessageBroker::Subscribe<QorVXP::MessageEvent>(*this, [this](const QorVXP::MessageEvent& message) {
        using enum QorVXP::MessageEvent::EMessageType;
        switch (message.MessageType) {
            case ACCOUNT_LINKED:
                _checkingAccountLinked = message.Param.Get<bool>(QorVXP::MessageEvent::EParamType::LINKING);
                break;
            case GO_TO_TITLE: GoToTitle(); break;
            case PAUSE_PROCESSING: ++_waitingCount; break;
            case RESUME_PROCESSING: Resume(); break;
        }
    });
    InitLogger();
    ShowSnsLoginButton(false);
}

void TitleSceneMain::InitLogger() {
    if (!IsFirstPass()) return;
    AppLogCollector::Instance().Initialize();
    if (!QorBuildSettings::IsService()) AppLogCollector::Instance().EnableRemoteReport(true);
}

void TitleSceneMain::Start() {
    UpdateLoadingInfo(0, 0, "");
    LoadingManager::Initialize();
    StartRoutine(Co_initialize());
    IndicatorUI::CreateInstance();
}

void TitleSceneMain::Update() {
    if (!Input::KeyPressed(EKey::BACK) || !QorSingletonManager::Has<PopupManager>()) return;
    const auto popup = PopupManager::Instance().topPopup();
    if (LoadingManager::Instance().IsShowing() || SimpleLoading::Covers(popup)) return;
    if (popup) popup->OnAndroidBackbutton();
}

Routine TitleSceneMain::Co_initialize() {
    co_await Co_Prepare();

    // A player whose offline log was rejected is told why they are back here, and why progress is missing.
    const WaitForAnswer rejectionRead;
    OfflineValidationDataManager::Instance().ShowErrorPopup(rejectionRead.Receiver());
    co_await rejectionRead.Wait();

    ListSteps();
    co_await Co_RunSteps();
}

// Before the steps

Routine TitleSceneMain::Co_Prepare() {
    Statics& statics = Statics::Instance();
    ServerLog::Clear();
    GameConfig::ResetWorldInfo();
    if (!statics.locale) statics.locale.emplace();
    co_await NextFrame();

    SendBeacon(1);
    if (IsFirstPass()) ServerLog::SendInitLog("start");
    _cachedStaticsVersions = statics.GetLocalSavedVersions();  // which also fills the tables
    // A new version of the game asks for all tables anew. Until they come it plays with those of the one before.
    const bool isUpdated = LAST_CLIENT_VERSION.Has() && LAST_CLIENT_VERSION.Get() != QorBuildSettings::CLIENT_VERSION();
    if (isUpdated) _cachedStaticsVersions = Statics::NO_VERSIONS;
    co_await NextFrame();

    ServerLog::SendInitLog("cachedStatic_ok");
    co_await Co_PrepareLanguage();
    co_await NextFrame();

    SendBeacon(2);
    if (IsFirstPass()) ServerLog::SendInitLog("languagePack_ok");
    else PlayMusic();  // in the first pass it waits for PROC_INIT_SYSTEM
    WaitForSignal uncovered;
    LoadingManager::Instance().Hiding(uncovered);
    co_await uncovered.Wait();

    ServerLog::SendInitLog("loadingHide_ok");
    if (IsFirstPass()) co_await Co_WaitForAnalytics();
    ServerLog::SendInitLog(AnalyticsManager::IsInitializedFirebaseAnalytics() ? "firebase_ok" : "firebase_fail");
    SendBeacon(3);

    _copyrightVellicor->gameObject->SetActive(true);
    _copyrightVellicor->SetText(ProjectExtensions::Locale("COPYRIGHT_VELLICOR"));
    _copyrightLumerline->gameObject->SetActive(true);
    _copyrightLumerline->SetText(ProjectExtensions::Locale("COPYRIGHT_LUMERLINE"));
}

// How long the title waits for analytics: about six seconds for each 1
static constexpr Setting FIREBASE_INIT_TIMEOUT{"firebase_init_timeout", 3.f};

// The budget loses one frame's time at each look, so it lasts about six times as many seconds.
Routine TitleSceneMain::Co_WaitForAnalytics() {
    AnalyticsManager::InitializeFirebaseAnalytics();
    float budget = FIREBASE_INIT_TIMEOUT();
    while (!AnalyticsManager::IsInitializedFirebaseAnalytics() && budget > 0) {
        budget -= float(Time::delta);
        co_await Seconds(0.1);
    }
    co_await NextFrame();
    if (!AnalyticsManager::IsInitializedFirebaseAnalytics()) co_return;
    // Signing out has forgotten the push token, and the service tells it to whoever listens anew.
    QorFcmInit::ConnectFirebaseAction(AnalyticsManager::DependencyStatus());
    co_await NextFrame();
}

// The steps

void TitleSceneMain::ListSteps() {
    const auto add = [this](const char* name, Routine (TitleSceneMain::*run)(), bool isDue = true) {
        if (isDue) _initProcedures.push_back({name, run});
    };
    add("PROC_INIT_PLUGINS", &TitleSceneMain::PROC_INIT_PLUGINS, IsFirstPass());
    add("PROC_INIT_SYSTEM", &TitleSceneMain::PROC_INIT_SYSTEM, IsFirstPass());
    add("PROC_INIT_LOCAL_DATA", &TitleSceneMain::PROC_INIT_LOCAL_DATA);
    add("PROC_GAMESERVER_INIT", &TitleSceneMain::PROC_GAMESERVER_INIT);
    add("PROC_UPDATE_LANGUAGE", &TitleSceneMain::PROC_UPDATE_LANGUAGE);
    add("PROC_LOGIN_VXP", &TitleSceneMain::PROC_LOGIN_VXP);
    add("PROC_LOAD_PARLO_DATA", &TitleSceneMain::PROC_LOAD_PARLO_DATA);
    add("PROC_LOGIN_PARLO", &TitleSceneMain::PROC_LOGIN_PARLO);
    add("PROC_LOGIN_GAMESERVER", &TitleSceneMain::PROC_LOGIN_GAMESERVER);
    add("PROC_POLICY_AGREEMENT", &TitleSceneMain::PROC_POLICY_AGREEMENT);
    add("PROC_WATERMARK", &TitleSceneMain::PROC_WATERMARK, !QorBuildSettings::IsService());
    add("PROC_UPDATE_INGAME_CACHED_DATA", &TitleSceneMain::PROC_UPDATE_INGAME_CACHED_DATA);
    add("PROC_UPDATE_INAPP_PRODUCTS", &TitleSceneMain::PROC_UPDATE_INAPP_PRODUCTS);
    add("PROC_SEND_PUSH_TOKEN", &TitleSceneMain::PROC_SEND_PUSH_TOKEN);
    add("PROC_SUCSCRIBE", &TitleSceneMain::PROC_SUCSCRIBE);
    add("PROC_PRELOAD", &TitleSceneMain::PROC_PRELOAD);
    add("PROC_DOWNLOAD_DATA_URL", &TitleSceneMain::PROC_DOWNLOAD_DATA_URL);
    add("PROC_DOWNLOAD_ASSETBUNDLES", &TitleSceneMain::PROC_DOWNLOAD_ASSETBUNDLES);
    add("PROC_GOTO_LOBBY", &TitleSceneMain::PROC_GOTO_LOBBY);
}

// GoToTitle may empty the list during any wait. Where a step needs an answer of the server, it says so itself.
Routine TitleSceneMain::Co_RunSteps() {
    const Unasked start;
    double mark = Time::real;
    for (size_t index = 0; index < _initProcedures.size(); ++index) {
        co_await Until([this] { return _waitingCount == 0; });
        if (index >= _initProcedures.size()) break;

        const Step step = _initProcedures[index];
        UpdateLoadingInfo(int(index) + 1, int(_initProcedures.size()), ProjectExtensions::Locale(step.name));
        ServerLog::SendInitLog(std::string(step.name) + "_start");
        co_await (this->*step.run)();
        ServerLog::SendInitLog(Text::Format("{0} => {1:0.00}", step.name, Time::real - mark));
        mark = Time::real;
    }
    isFirstPassOver = true;
}

void TitleSceneMain::Resume() { _waitingCount = std::max(0, _waitingCount - 1); }

bool TitleSceneMain::IsFirstPass() { return !isFirstPassOver; }

void TitleSceneMain::ResetInitFlag() { isFirstPassOver = false; }

void TitleSceneMain::SendBeacon(int number) {
    if (IsFirstPass()) TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Initialize, number);
}

void TitleSceneMain::UpdateLoadingInfo(int step, int maxSteps, const std::string& message, GaugeBar::Callback onSet) {
    const std::string text = _loadingBar->ShowStep(step, maxSteps, message, false, std::move(onSet));
    m_LoadingStatus->SetText(text);
    if (!text.empty()) Log::Info(text);
}

void TitleSceneMain::ShowSnsLoginButton(bool show) {
    _loadingBar->gameObject->SetActive(!show);
    m_LoadingStatus->gameObject->SetActive(!show);
}

// Beginning anew

void TitleSceneMain::GoToTitle() {
    if (std::exchange(_goToTitleBegan, true)) return;
    _initProcedures.clear();
    if (_preloadStep == EPreloadStep::BEGAN) {
        StartRoutine(Co_GoToTitle());
        return;
    }
    AppManager::GoToTitle(false);
}

void TitleSceneMain::End() {
    _goToTitleBegan = true;
    _initProcedures.clear();
    StopAllRoutines();
}

Routine TitleSceneMain::Co_GoToTitle() {
    co_await Until([this] { return _preloadStep == EPreloadStep::ENDED; });
    AppManager::GoToTitle(false);
}
