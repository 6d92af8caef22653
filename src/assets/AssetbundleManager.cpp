#include "assets/AssetbundleManager.h"

#include <algorithm>

#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/title/TitleWaits.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "assets/download/ContentNetwork.h"
#include "assets/download/WebRequestUnit.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "engine/files/Archive.h"
#include "engine/files/Crypto.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerLog.h"
#include "stage/InGame.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/Stored.h"
#include "ui/GaugeBar.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/script/HVNLuaStateManager.h"

COMPONENT(AssetbundleManager);

namespace {

constexpr const char* DATA_TYPE_NAMES[] = {"sound", "tiled", "lua", "all"};
constexpr std::uint64_t BYTES_CHECKED_IN_A_FRAME = 2'000'000;
constexpr DeviceValue<std::string> WHOLE_BUNDLES{
    "WHOLE_BUNDLES"};  // a line for each: its path and the stamp of its file

std::vector<AssetbundleUrlExtension::Row> ListedBundles() {
    return AssetbundleUrlExtension::GetList(Statics::Instance().assetbundle_url);
}

std::string BuiltInAddressOf(const ServerStatics::DataUrl& row) {
    return Text::Format("{0}/DataUrl/{1}.{2}", QORCommon::streamingAssetPath(), Crypto::Md5Hex(row.url), row.group);
}

// To find that out takes a while with a map, so the sum of a readable text is kept for the next time.
bool IsReadable(const ServerStatics::DataUrl& row, std::string_view text) {
    static constexpr DeviceValue<int> SUM_OF_READABLE{"READABLE_{0}"};
    const auto known = SUM_OF_READABLE.Of(row.group);
    const int sum = int(Crypto::Crc32(text));
    if (known.Has() && known.Get() == sum) return true;
    if (!DataUrlExtension::IsReadable(row, text)) return false;
    known.Set(sum);
    return true;
}

const std::string& NameOfTransfer(const WebRequestUnit& transfer) {
    return transfer.DataUrlInfo ? transfer.DataUrlInfo->group : transfer.URL;
}

}  // namespace

AssetbundleManager& AssetbundleManager::Instance() {
    if (!_instance)
        Template::LoadFor<AssetbundleManager>("Prefabs/AssetbundleManager")->Instantiate<AssetbundleManager>();
    return *_instance;
}

// What is missing

bool AssetbundleManager::HasToDownloadAssetBundles(int limitOrder, bool printLog) {
    auto rows = ListedBundles();
    if (checkedAllFiles == rows) return false;
    for (const auto& row : rows) {
        if (row->order > limitOrder || HasAssetBundle(row->path())) continue;
        if (printLog) Log::Error("assetbundle path is not cached!! " + row->path());
        return true;
    }
    if (limitOrder == ALL) checkedAllFiles = std::move(rows);
    return false;
}

bool AssetbundleManager::HasToDownload_DataUrl(std::string_view partOfGroup) {
    return std::ranges::any_of(DataUrlExtension::GetList(Statics::Instance().data_url), [&](const auto& row) {
        return Text::Contains(row->group, partOfGroup) && !HasDataFile(*row);
    });
}

bool AssetbundleManager::HasAssetBundle(std::string_view path) const {
    return WorldMapAssetBundleManager::HasCachedFile(path);
}

std::vector<std::string> AssetbundleManager::MissingBundles() {
    std::vector<std::string> paths;
    for (const auto& row : ListedBundles()) {
        std::string path = row->path();
        if (WorldMapAssetBundleManager::HasCachedFile(path) || WorldMapAssetBundleManager::HasMemoryCache(path))
            continue;
        if (std::ranges::find(paths, path) == paths.end()) paths.push_back(std::move(path));
    }
    return paths;
}

bool AssetbundleManager::HasDataFile(const ServerStatics::DataUrl& row) {
    const std::string path = DataUrlExtension::GetFullPath(row);
    if (!Files::Exists(path)) return false;
    bool& isReadable = _checkedDataFiles[path];
    isReadable = isReadable || IsReadable(row, Files::Read(path).value_or(""));
    if (isReadable) return true;
    Log::Warning("The data file " + row.group + " is damaged");
    Files::Remove(path);
    return false;
}

// The game's own content

// To read them all takes a while, so those found whole are known to the next starts by their stamps. One that rots
// later gets another stamp when its damage is met (Archive.cpp).
Routine AssetbundleManager::Co_RemoveDamagedBundles() {
    const std::string known = WHOLE_BUNDLES.Get();
    std::string whole;
    std::uint64_t checked = 0;
    for (const auto& row : ListedBundles()) {
        const std::string file = WorldMapAssetBundleManager::GetFilePath(row->path()), stamp = Disk::StampOf(file);
        if (stamp.empty()) continue;
        const std::string line = row->path() + " " + stamp + "\n";
        if (Text::Contains(known, line)) {
            whole += line;
            continue;
        }
        checked += Files::Size(file).value_or(0);
        if (const auto archive = Archive::Open(file); archive && archive->IsIntact()) {
            whole += line;
        } else {
            Log::Warning("The bundle " + row->path() + " is damaged");
            Files::Remove(file);
        }
        if (checked < BYTES_CHECKED_IN_A_FRAME) continue;
        checked = 0;
        co_await NextFrame();
    }
    if (whole != known) WHOLE_BUNDLES.Set(whole);
}

Routine AssetbundleManager::Co_CopyFromStreamingAssets() {
    co_await Co_RemoveDamagedBundles();
    Transfers copies;
    for (const std::string& path : MissingBundles())
        copies.push_back(std::make_shared<WebRequestUnit>(path, false, true));
    if (copies.empty()) co_return;

    checkedAllFiles.reset();
    const auto onCopied = [this](WebRequestUnit& copy, bool succeeded) {
        if (succeeded && Hold(copy)) Log::Info(Text::Format("[copy success] - {0} {1}", copy.URL, copy.FullURL));
    };
    Log::Info("[copy start] - bundle");
    co_await ParallelRequest(copies, onCopied, {}, 0, SHORT_REQUESTS_AT_A_TIME);
    Log::Info("[copy end] - bundle");
}

// Downloading

bool AssetbundleManager::DownloadAssetBundle(Callback onDone, std::shared_ptr<Progress> progress) {
    // The run of an earlier visit to the title gives way; what it has fetched is held.
    _downloadRoutine.Stop();
    OnTouchToTryAgain();
    _isDownloading = HasToDownloadAssetBundles() || HasToDownload_DataUrl();
    if (!_isDownloading) {
        HideView();
        if (onDone) onDone();
        return false;
    }
    ChangePreset(E_PRESET::small);
    _downloadRoutine.Start(*this, Co_Download(std::move(onDone), std::move(progress)));
    return true;
}

Routine AssetbundleManager::Co_Download(Callback onDone, std::shared_ptr<Progress> progress) {
    co_await DOWNLOAD_DATA_URL(E_DATA_URL_TYPE::all, progress);
    co_await DOWNLOAD_ASSETBUNDLE(progress);
    HideView();
    _isDownloading = false;
    if (onDone) onDone();
}

Routine AssetbundleManager::DOWNLOAD_DATA_URL(E_DATA_URL_TYPE type, std::shared_ptr<Progress> progress) {
    const std::string typeName = DATA_TYPE_NAMES[int(type)];
    const auto isHeld = [this](const auto& row) { return dataUrlCach.Has(DataUrlExtension::GetFullPath(*row)); };
    auto rows = DataUrlExtension::GetList(Statics::Instance().data_url);
    std::erase_if(rows, [&](const auto& row) {
        return (type != E_DATA_URL_TYPE::all && row->group != typeName) || isHeld(row) || HasDataFile(*row);
    });
    if (rows.empty()) co_return;

    Transfers copies;
    for (const auto& row : rows)
        copies.push_back(std::make_shared<WebRequestUnit>(BuiltInAddressOf(*row), false, row, true));
    const auto onCopied = [this](WebRequestUnit& copy, bool succeeded) {
        if (succeeded) Hold(copy);
    };
    Log::Info("[copy start] - " + typeName);
    co_await ParallelRequest(copies, onCopied, {}, 0, 1);
    Log::Info("[copy end] - " + typeName);
    std::erase_if(rows, isHeld);

    Transfers downloads;
    for (const auto& row : rows) {
        downloads.push_back(std::make_shared<WebRequestUnit>(ContentNetwork::AddressOf(row->url), false, row, false));
        progress->AddTotalSize(float(row->kbytes_size) * 1024);
        progress->AddTotalCount(1);
    }
    co_await Co_Fetch(typeName, downloads, progress, 1);
}

static constexpr Setting DOWNLOAD_REQUEST_COUNT{"download_request_count", 1};  // bundles that are downloaded at a time

Routine AssetbundleManager::DOWNLOAD_ASSETBUNDLE(std::shared_ptr<Progress> progress) {
    Transfers downloads;
    for (const std::string& path : MissingBundles())
        downloads.push_back(std::make_shared<WebRequestUnit>(path, false, false));
    const int parallelCount = DOWNLOAD_REQUEST_COUNT();
    co_await Co_Fetch("bundle", downloads, progress, parallelCount);
}

Routine AssetbundleManager::Co_Fetch(std::string what, Transfers transfers, std::shared_ptr<Progress> progress,
                                     int parallelCount) {
    if (transfers.empty()) co_return;
    const auto onEach = [this](WebRequestUnit& transfer, bool succeeded) {
        if (succeeded && Hold(transfer)) return ServerLog::SendInitLog("downloaded " + NameOfTransfer(transfer));
        Log::Error(Text::Format("[cdn fail] - <color=#00ffff>{0}</color> {1}\n{2}", NameOfTransfer(transfer),
                                transfer.AddressForLog(), transfer.ErrorText()));
    };
    const auto showProgress = [&] { progress->UpdateUI(transfers, Gauge(), m_texts); };
    Log::Info("[cdn start] - " + what);
    showProgress();
    co_await ParallelRequest(transfers, onEach, showProgress, 0, parallelCount);
    progress->doneByteSize = progress->downloadByteSize;
    Log::Info("[cdn end] - " + what);
}

bool AssetbundleManager::Hold(WebRequestUnit& transfer) {
    const auto& row = transfer.DataUrlInfo;
    if (!row) return WorldMapAssetBundleManager::CachBundleFiles(transfer.URL, transfer.TakeData());
    dataUrlCach.RemoveIf([&](const std::string&, const HeldText& older) { return older.row->group == row->group; });
    return dataUrlCach.Add(DataUrlExtension::GetFullPath(*row), {row, transfer.Text()});
}

Routine AssetbundleManager::ParallelRequest(Transfers requests, std::function<void(WebRequestUnit&, bool)> onEach,
                                            Callback onUpdate, std::uint64_t start, int parallelCount) {
    const size_t window = size_t(std::max(parallelCount, 1));
    while (true) {
        if (!requests.empty() && requests.front()->mustBeSuccess()) co_await Co_WaitUntilOnline();
        Transfers inFlight, failed;
        for (size_t next = 0; next < requests.size() || !inFlight.empty(); co_await NextFrame()) {
            for (; next < requests.size() && inFlight.size() < window; ++next) {
                requests[next]->Send(start);
                inFlight.push_back(requests[next]);
            }
            for (size_t i = inFlight.size(); i-- > 0;) {
                const auto transfer = inFlight[i];
                if (!transfer->IsDone()) continue;
                inFlight.erase(inFlight.begin() + long(i));
                if (!transfer->IsBuiltIn()) _hasMissedLast = !transfer->IsSucceed();
                if (!transfer->IsSucceed() && transfer->mustBeSuccess()) failed.push_back(transfer);
                if (onEach) onEach(*transfer, transfer->IsSucceed());
            }
            if (onUpdate) onUpdate();
        }
        co_await NextFrame();
        if (failed.empty()) co_return;

        co_await Co_WaitForRetry(failed);
        requests = std::move(failed);
        start = 0;
    }
}

// When it fails

// Whoever waits for the map in vain is led to the next stage, while stages can be played without the map.
static void ReturnToStage(AssetbundleManager& downloads) {
    if (!downloads.IsPrePlayableLevel() || !ServerModel::Instance().HasHeart()) return;
    downloads.CancelMoveToWorldMap();
    PopupInGameStart::GoStage({}, {}, {}, true);
}

// Whoever plays meanwhile isn't troubled.
Routine AssetbundleManager::Co_WaitUntilOnline() {
    while (!NetworkHelper::IsOnline()) {
        if (_isDownloading && ePreset == E_PRESET::small) {
            co_await NextFrame();
            continue;
        }
        co_await TitleWaits::Co_NetworkUnavailable(false);
        if (!NetworkHelper::IsOnline() && _isDownloading) ReturnToStage(*this);
    }
}

Routine AssetbundleManager::Co_WaitForRetry(Transfers failed) {
    if (!NetworkHelper::IsOnline()) co_return;  // Co_WaitUntilOnline tells of that
    const std::string forDevelopers = QorBuildSettings::IsService()
                                          ? ""
                                          : Text::Format("\n==== Only Dev ====\nTotal Fail Count : {0}\n{1}",
                                                         failed.size(), NameOfTransfer(*failed.front()));
    for (_disConnected = true; _disConnected; co_await NextFrame()) SetDisconnected(forDevelopers);
    if (!IsFullScreenDownloading()) co_return;
    ReturnToStage(*this);
    co_await Until([this] { return IsFullScreenDownloading() || InGame::IsGamePlaying; });  // as the player decides
}

// Saving, and starting the scripts

bool AssetbundleManager::SaveCachDataToLocal(bool dontCheckLimit) {
    if (HasToDownload_DataUrl() && !SaveDataUrl()) return false;
    // Bundles that a scene change can't write stay held. The player is told when they need them.
    if (WorldMapAssetBundleManager::SaveCachDataToLocal(dontCheckLimit) || !dontCheckLimit) return true;
    ShowAlert(DEVICE_IS_FULL);
    return false;
}

bool AssetbundleManager::CheckDataUrlAllCached() { return dataUrlCach.IsEmpty() || SaveDataUrl(); }

bool AssetbundleManager::SaveDataUrl() {
    bool wroteScripts = false;
    const char* failure = nullptr;
    std::string failed;
    // What can't be read is dropped and fetched again at the next start; what can't be written stays held.
    dataUrlCach.RemoveIf([&](const std::string& path, const HeldText& held) {
        const bool isReadable = IsReadable(*held.row, held.text);
        if (!isReadable || !DataUrlExtension::WriteFile(*held.row, held.text)) {
            failure = isReadable ? DEVICE_IS_FULL : DOWNLOAD_HAS_FAILED;
            failed = Text::Format("[{0}]\n{1}\n", held.row->group, path.substr(path.rfind('/') + 1));
            return !isReadable;
        }
        _checkedDataFiles[path] = true;
        wroteScripts = wroteScripts || held.row->group == DataUrlExtension::LUA_SCRIPT();
        return true;
    });
    if (failure) {
        ShowAlert(failure, failed);
        return false;
    }
    return (!wroteScripts && HasToDownload_DataUrl("lua")) || StartScripts();
}

bool AssetbundleManager::StartScripts() {
    const ScriptResult started = HVNLuaStateManager::Instance().Init();
    if (started) return true;
    const std::string group = DataUrlExtension::LUA_SCRIPT();
    RefuseDataFile(group, Text::Format("LUA Init ERROR!![AssetbundleManager]\n{0}\n\n{1}\n", group, started.error));
    return false;
}

void AssetbundleManager::RefuseDataFile(const std::string& group, const std::string& forDevelopers) {
    if (const auto row = DataUrlExtension::Get(Statics::Instance().data_url, group))
        DataUrlExtension::RemoveFilesWithGroup(*row);
    ShowAlert(DOWNLOAD_HAS_FAILED, forDevelopers);
}

void AssetbundleManager::ShowAlert(std::string_view textKey, const std::string& forDevelopers) {
    const std::string text = ProjectExtensions::Locale(textKey);
    SimplePopup::Alert(
        QorBuildSettings::IsService() ? text : forDevelopers + text, [] { AppManager::GoToTitle(false); }, "!",
        LoadingManager::Instance().IsShowing());
}
