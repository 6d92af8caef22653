#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/objects/Routine.h"
#include "storage/Stored.h"
#include "ui/GaugeBar.h"

class AudioSource;
class Bundle;
class Image;
class Label;

// The start-up: takes the player from the title to the intro, their stage or the world map, in steps behind a gauge.
// A step has no result. When it can't go on it tells the player, and then waits, tries again or reopens the title.
//
// The list of steps and its runner are in TitleSceneMain.cpp, the steps in the files named below.
class TitleSceneMain : public QORBehaviour {
public:
    // Of the client that last came through; a preference.
    static constexpr DeviceValue<std::string> LAST_CLIENT_VERSION{"LAST_CLIENT_VERSION"};

    void GoToTitle();             // ends this start-up, though never in the middle of the data pull, and begins anew
    static void ResetInitFlag();  // the next start-up does all that the first one of the program does

    void UpdateLoadingInfo(int step, int maxSteps, const std::string& message, GaugeBar::Callback onSet = {});
    void ShowSnsLoginButton(bool show);  // in the place of the gauge

    void End();  // for good; only AppManager::GoToTitle needs it

    // Narrows the static tables to the rows for this client, its player and their world (_Tables.cpp). A player in an
    // event's world without a map is back in the world before.
    void CollectStaticData();

    // Steps that no list holds at present (_Spare.cpp).
    Routine PROC_CHECK_NOTIFICATION_POLICY();
    Routine WAIT_FOR_ONLINE();
    Routine PROC_PARLO_INIT_SERVER();
    Routine PROC_GUEST_POLICY();

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;

private:
    struct Step {
        const char* name;  // also the text key of the gauge
        Routine (TitleSceneMain::*run)();
    };
    enum class EPreloadStep { NONE, BEGAN, ENDED };

    static constexpr DeviceValue<std::string> HVN_TEXTURE_SIZE{"HVN_TEXTURE_SIZE"};  // "hd" or "sd"

    void InitLogger();
    Routine Co_initialize();
    Routine Co_Prepare();
    Routine Co_WaitForAnalytics();
    void ListSteps();
    Routine Co_RunSteps();
    Routine Co_GoToTitle();
    void Resume();
    static bool IsFirstPass();
    static void SendBeacon(int number);  // in the first pass only

    // The device and the controllers (_Device.cpp).
    Routine PROC_INIT_PLUGINS();
    Routine PROC_INIT_SYSTEM();
    Routine PROC_INIT_LOCAL_DATA();
    Routine PROC_INIT_CONTROLLERS();
    void PlayMusic();
    static bool UsesTraceback();

    // Texts, fonts and logo (_Language.cpp).
    Routine Co_PrepareLanguage();
    Routine PROC_UPDATE_LANGUAGE();
    Routine LoadLocaleFromRemote(std::string address);
    Routine Co_LoadFonts(std::string bundlePath);
    static void SetDefaultLanguage();
    static void SetLanguage(Bundle& fonts);

    // Who the player is (_SignIn.cpp).
    Routine PROC_LOGIN_VXP();
    Routine LINK_FACEBOOK_ID();
    Routine PROC_LOAD_PARLO_DATA();
    Routine PROC_LOGIN_PARLO();
    Routine Co_WaitForParlo();
    void OnCharacterSet();
    void SendUUIDToServer(bool fromGameServer);
    Routine PROC_POLICY_AGREEMENT();
    Routine PROC_WATERMARK();

    // The game server (_Login.cpp).
    Routine PROC_GAMESERVER_INIT();
    Routine PROC_LOGIN_GAMESERVER();
    Routine LoginToGameServiceServer(std::string staticsVersions, bool reInit);
    Routine Co_CheckAccountStatus(std::string staticsVersions);
    Routine Co_MoveHere(bool isChosen);
    std::function<void(bool)> LoginCallback(void (TitleSceneMain::*onAnswered)(bool));
    void OnInitializedServer(bool isSuccess);
    void OnReinitializedServer(bool isSuccess);
    bool LoadCachedState();  // false when there is none
    void ContinueOffline();
    void ShowLoginFailure();
    void LogInAnew();
    static void ProcSaveLocalData();

    // Unfinished purchases and push messages (_Services.cpp).
    Routine PROC_UPDATE_INAPP_PRODUCTS();
    Routine PROC_UPDATE_INAPP_PRODUCTS_FOR_MYCARD();
    Routine PROC_UPDATE_INAPP_PRODUCTS_FOR_OTHER();
    void TellOfLateOrders();
    Routine PROC_SEND_PUSH_TOKEN();
    Routine PROC_SUCSCRIBE();

    // The player's state (_Pull.cpp).
    Routine PROC_UPDATE_INGAME_CACHED_DATA();
    Routine PROC_PRELOAD();
    Routine TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER();
    Routine TRY_TO_PULL_DATA_FROM_GAME_SERVICE_SERVER2();
    void SettleLastClears();

    // Downloads, and the way out (_Lobby.cpp).
    Routine PROC_DOWNLOAD_DATA_URL();
    Routine PROC_DOWNLOAD_ASSETBUNDLES();
    Routine PROC_GOTO_LOBBY();
    static bool CheckShowIngameStartPopup();

    Ref<GaugeBar> _loadingBar;
    Ref<Label> m_LoadingStatus, _copyrightVellicor, _copyrightLumerline, _userId;
    Ref<Image> _bi;  // the logo
    Ref<AudioSource> _bgm;

    std::vector<Step> _initProcedures;
    int _waitingCount = 0;  // requests to pause; no step starts while there is one
    bool _goToTitleBegan = false;
    EPreloadStep _preloadStep = EPreloadStep::NONE;

    std::string _cachedStaticsVersions;   // {"table": version, ...}
    bool _localServerDataLoaded = false;  // the player's state came from its cache file
    bool _checkingAccountLinked = false;
    bool isExistParloGuest = false;
    bool _vxServerInit = false;                // the game server has accepted the login
    bool _isLoginToGameServiceServer = false;  // the login is over, also when the game goes on offline
    bool _isOnAnotherDevice = false;           // the server knows the player, who has to come here first
    bool _needServerModelUpdate = true;        // false offline
    bool _goToIngame = false;                  // the download is so large that the player plays meanwhile
};
