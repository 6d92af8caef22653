#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/DataUrlExtension.h"
#include "assets/download/DownloadProgress.h"
#include "core/QORBehaviour.h"
#include "core/routines/CoroutineStarter.h"
#include "engine/Math.h"

class Animator;
class Canvas;
class Image;
namespace GameConfig {
enum EWorldInfo : int;
}

// Brings the bundles and data files of the tables onto the device, while the player waits or plays their first stages,
// and takes them to the world map when all is there. The title runs it in this order:
//
//   co_await manager.DOWNLOAD_DATA_URL(E_DATA_URL_TYPE::sound, std::make_shared<Progress>());
//   manager.CheckDataUrlAllCached();
//   co_await manager.Co_CopyFromStreamingAssets();
//   co_await manager.ShowPopupAgree(...);                   its answer goes into the totals of a Progress
//   manager.DownloadAssetBundle(onDone, progress);
//   manager.WaitDownloadAndMoveWorldMap(false);
//
// The consent is in AssetbundleManager_Consent.cpp, the view and the way to the map in AssetbundleManager_View.cpp.
class AssetbundleManager : public QORBehaviour {
public:
    // The ranks in the column "order" of the bundle table.
    enum E_ORDER {
        NONE = 0,  // not downloaded
        ESSENTIAL_MIN = 1,
        ESSENTIAL_MAX = 9,  // up to here they are needed for the first stage
        WORLDMAP_MIN = 10,
        WORLDMAP_MAX = 99,
        EVENT_MIN = 100,
        EVENT_MAX = 999999,
        ALL = 1000000,
    };
    enum class E_DATA_URL_TYPE { sound, tiled, lua, all };
    enum class E_PRESET { large, small };  // the view covers the screen, or sits in a corner
    using Progress = DownloadProgress;
    using Transfers = std::vector<std::shared_ptr<WebRequestUnit>>;
    using Callback = std::function<void()>;

    static AssetbundleManager& Instance();

    // What is missing. Only files count, not what is held in memory; a damaged data file is deleted on the way.
    bool HasToDownloadAssetBundles(int limitOrder = ALL, bool printLog = false);
    bool HasToDownload_DataUrl(std::string_view partOfGroup = {});
    bool HasAssetBundle(std::string_view path) const;

    // Takes what the game's own content has. Damaged bundle files are deleted first, so that they are fetched again.
    Routine Co_CopyFromStreamingAssets();

    // Measures the missing bundles and asks the player. With playsFirst the download is too large to wait for, or can't
    // begin.
    Routine ShowPopupAgree(std::function<void(bool playsFirst, float bytes, int count)> onAgreed);
    // The player is asked to try again until each file has answered. hasAll is false when the network refuses one.
    Routine CheckTotalDownloadSize(std::vector<std::string> paths,
                                   std::function<void(float bytes, bool hasAll)> onChecked);

    // Fetches all that is missing, across scene changes. False when nothing is; onDone has run then.
    bool DownloadAssetBundle(Callback onDone, std::shared_ptr<Progress> progress);
    bool IsDownloading() const { return _isDownloading; }
    bool IsInterrupted() const { return _disConnected; }   // until the player tries it again
    bool HasMissedLast() const { return _hasMissedLast; }  // the content network's last answer hasn't come
    bool IsFullScreenDownloading() const { return _isDownloading && ePreset == E_PRESET::large; }
    Routine DOWNLOAD_DATA_URL(E_DATA_URL_TYPE type, std::shared_ptr<Progress> progress);
    Routine DOWNLOAD_ASSETBUNDLE(std::shared_ptr<Progress> progress);

    // Runs so many transfers at a time. Downloads that fail run again when the player says so, until all are there.
    Routine ParallelRequest(Transfers requests, std::function<void(WebRequestUnit&, bool succeeded)> onEach,
                            Callback onUpdate, std::uint64_t start, int parallelCount);
    void SetDisconnected(const std::string& forDevelopers = {});  // asks the player, unless they are asked already
    void OnTouchToTryAgain();

    // After these the caller goes no further when they are false: the player was shown an alert, which leads to the
    // title.
    bool SaveCachDataToLocal(bool dontCheckLimit);  // this and the next two write what is held in memory
    bool SaveDataUrl();
    bool CheckDataUrlAllCached();
    bool StartScripts();    // of the present world
    bool CheckWorldData();  // its map and its scripts
    // The same alert for a data file that is of no use. The title fetches it again.
    static void RefuseDataFile(const std::string& group, const std::string& forDevelopers);

    bool IsPrePlayableLevel() const;  // the player may go from stage to stage before all bundles are there
    bool SkipGoToWorldMap();          // the player may, and some bundles are still missing
    void WaitDownloadAndMoveWorldMap(bool showIntroScene);
    void CancelMoveToWorldMap();  // also the preload; the download goes on
    // Opens the map's bundles and boots it, unless it is there. A map that is refused gives an alert instead.
    void LoadWorldMapData(Callback onReady);
    static Routine Co_OpenWorldMapBundles();
    bool HasMapOf(GameConfig::EWorldInfo world);  // on this device
    void ChangePreset(E_PRESET preset);
    // Whatever a stage shows lies above the small view, until the stage has gone: its display, lessons and popups.
    static void ShowBelow(const Canvas& display);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr const char *DEVICE_IS_FULL = "INSUFFICIENT_STORAGE_SPACE",
                                *DOWNLOAD_HAS_FAILED = "ASSETBUNDLE_DOWNLOAD_IS_FAILED";
    static constexpr std::int64_t SIZE_VALUE = 1024000;  // bytes in one unit of the size limit
    static constexpr int SHORT_REQUESTS_AT_A_TIME = 8;   // one by one they kept a new player waiting at the title

    struct HeldText {
        DataUrlExtension::Row row;
        std::string text;
    };

    static std::vector<std::string> MissingBundles();  // neither in a file nor held
    bool HasDataFile(const ServerStatics::DataUrl& row);
    Routine Co_RemoveDamagedBundles();
    Routine Co_Download(Callback onDone, std::shared_ptr<Progress> progress);
    Routine Co_Fetch(std::string what, Transfers transfers, std::shared_ptr<Progress> progress, int parallelCount);
    bool Hold(WebRequestUnit& transfer);
    Routine Co_WaitUntilOnline();
    Routine Co_WaitForRetry(Transfers failed);
    // It leads to the title, and lies above the loading screen, if that shows.
    static void ShowAlert(std::string_view textKey, const std::string& forDevelopers = {});

    bool CanRetryInView() const;
    GaugeBar& Gauge() const { return *m_gauge[size_t(ePreset)]; }
    void HideView();
    void PlaceSmallView(Vector2 corner, float y);
    Routine Co_MoveToWorldMap(bool showIntroScene);
    Routine CO_PRELOAD_WORLDMAP(Callback onReady);

    // The view; its objects, gauges and texts go by E_PRESET.
    std::vector<Ref<GameObject>> m_preset;
    std::vector<Ref<GaugeBar>> m_gauge;
    std::vector<Ref<Label>> m_texts;
    std::vector<Color> m_color;  // of the small view's text: normal, disconnected
    Ref<Image> m_DisConnected;
    Ref<Button> BTN_DisConnect;
    Ref<Animator> Boat;  // of the large view
    E_PRESET ePreset = E_PRESET::small;

    bool _isDownloading = false, _hasMissedLast = false;
    bool _disConnected = false;                                                // a batch waits for the player's retry
    std::optional<std::vector<AssetbundleUrlExtension::Row>> checkedAllFiles;  // the list that was found complete
    OrderedMap<std::string, bool> _checkedDataFiles;                           // those found readable, by path
    OrderedMap<std::string, HeldText> dataUrlCach;                             // by the path they will be written to
    CoroutineStarter _downloadRoutine, moveToWorldMapRoutine, _preloadRoutine;

    static inline Ref<AssetbundleManager> _instance;
};
