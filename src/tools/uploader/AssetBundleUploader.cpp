/*
 * Compares the local bundles with those in the storages and sends chosen ones there, in routines
 * that wait for a client's callbacks. Sync keeps the settings and, storage by storage, lists the
 * remote manifests, fetches their checksums and sorts the differences into _found.
 * ApplyModifiedAssets goes over the same settings and reads from the localPath that the comparison
 * has set, so a Sync has to come first. Both share _client and the paths, which is why neither
 * starts while the other is at work.
 */
#include "tools/uploader/AssetBundleUploader.h"

#include <algorithm>
#include <filesystem>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "tools/files/WorkFolder.h"
#include "tools/uploader/FolderStorage.h"
#include "ui/popup/SimplePopup.h"

namespace AWSUploader {

COMPONENT(AssetBundleUploader);

namespace {

constexpr std::string_view MANIFEST = ".manifest";

// Single keeps one object for each type, so a type of its own keeps this text apart from other
// strings.
struct UploadLog {
    std::string text;
};

// What a client answers, for the routine that waits for it. Either of them may end first.
template <class T> struct Answer {
    bool hasCome = false;
    T value{};

    // The callback shares ownership of the answer, so one that comes after the routine has ended
    // still finds it alive. The value is set before the flag, as the waiting routine looks at the
    // flag alone.
    static auto To(const std::shared_ptr<Answer>& answer) {
        return [answer](T value) {
            answer->value = std::move(value);
            answer->hasCome = true;
        };
    }
};

template <class T> Until Arrival(const std::shared_ptr<Answer<T>>& answer) {
    return Until([answer] { return answer->hasCome; });
}

// With the folder "live/bundles/" the key "live/bundles/world1.bundle.manifest" becomes
// "world1.bundle". Local paths and remote keys take the same cut, which lets them be matched by
// name.
std::string Without(std::string_view key, std::string_view folder) {
    return Text::Replace(Text::Replace(key, folder, ""), MANIFEST, "");
}

}  // namespace

std::string& AssetBundleUploader::processLog() { return Single<UploadLog>().text; }

void AssetBundleUploader::LogProcess(const std::string& line) {
    processLog() += "\n" + line;
    Log::Warning(line);
}

std::string AssetBundleUploader::ProjectFolder() { return WorkFolder::Path() + "/"; }

std::unique_ptr<ObjectStorage> AssetBundleUploader::CreateFolderStorage(const AWSSettings&) {
    return std::make_unique<FolderStorage>(ProjectFolder() + "build/storage");
}

std::string AssetBundleUploader::RemoteFolderOf(const AWSSettings& settings) const {
    // "live" and the platform "bundles" give "live/bundles/". File names are appended directly, so
    // the slash at the end is needed.
    return Text::Format("{0}/{1}/", settings.remotePath, syncPlatform);
}

void AssetBundleUploader::Awake() { Log::Info("<color=#FCDC79FF>S3 Uploader 로드완료!</color>"); }

// Comparing

void AssetBundleUploader::Sync(const std::string& inPlatform, std::vector<AWSSettings> inAwsSettings, bool checkOnly) {
    // Asked before anything is assigned, because a running routine reads these fields again after
    // each wait.
    if (IsBusy()) return Log::Info("<color=#FCDC79FF>S3 Uploader가 이미 로드중입니다!</color>");
    applySettings = std::move(inAwsSettings);
    syncPlatform = inPlatform;
    _found.Clear();
    StartRoutine(Co_Sync(checkOnly));
}

Routine AssetBundleUploader::Co_Sync(bool checkOnly) {
    _loading = true;
    // Three storages give 1 without checkOnly, and an empty list gives 0, so that the loop never
    // reads past it.
    const size_t count = checkOnly ? applySettings.size() : std::min<size_t>(1, applySettings.size());
    for (size_t i = 0; i < count; ++i) {
        applySetting = applySettings[i];
        // Entered as unknown before the comparison, so that a storage that can't be listed still
        // appears in the report.
        _found.Set(applySetting.bucketName, {});
        _client = createClient(applySetting);
        remotePath = RemoteFolderOf(applySetting);
        // Keeps its value after the routine; the upload takes its files from here.
        localPath = ProjectFolder() + _baseLocalPath + "/" + syncPlatform + "/";
        co_await Co_Compare();
    }
    if (checkOnly) Report();
    _loading = false;
    Log::Warning("업로드할 에셋을 선택해주세요!");
}

Routine AssetBundleUploader::Co_Compare() {
    // Loaded before the listing, which keeps just the remote manifests whose bundle is in _local.
    _local = LoadLocalChecksums();
    Log::Warning(Text::Format("[{0}] Sync AssetBundles.", syncDeploy()));
    Log::Warning("잠시만 기다려주세요!");
    co_await Co_ListManifests();
    co_await Co_FetchChecksums();

    Log::Info("Compare CRC");
    Differences& found = _found[applySetting.bucketName];
    if (!found.isKnown) co_return;  // all would seem to be missing
    // The local names lead, so a bundle that lies in the storage alone isn't reported. One whose
    // remote manifest was given up or holds no checksum counts as missing.
    for (const auto& [name, checksum] : _local) {
        const std::string* remote = _remote.Find(name);
        if (!remote) found.missing.push_back(name);
        else if (*remote != checksum) found.changed.push_back(name);
    }
}

AssetBundleUploader::Checksums AssetBundleUploader::LoadLocalChecksums() const {
    if (!Files::FolderExists(localPath)) {
        Log::Info("<color=#FF0000>에셋 번들 로컬 경로가 없습니다!</color>");
        return {};
    }
    Log::Info("Load Local Resources");
    Names paths;
    // With an error code the walk ends at a folder that can't be read instead of throwing, and the
    // paths found so far are kept.
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(localPath, error), end; !error && file != end;
         file.increment(error))
        if (file->path().extension() == MANIFEST) paths.push_back(file->path().string());
    // A directory walk promises no order. Sorted, the bundles are compared in the same order each
    // time.
    std::ranges::sort(paths);

    Checksums checksums;
    // A file that can't be read counts as empty, holds no checksum and so drops out of the
    // comparison.
    for (const std::string& path : paths)
        if (const auto checksum = ReadChecksum(Files::Read(path).value_or("")))
            checksums.Set(Without(path, localPath), *checksum);
    return checksums;
}

// None for a manifest without one.
std::optional<std::string> AssetBundleUploader::ReadChecksum(const std::string& manifest) {
    // The first line with "CRC" decides: "CRC: 123" gives "123".
    for (const std::string& line : Text::Split(manifest, '\n'))
        if (Text::Contains(line, "CRC")) return std::string(Text::Trim(Text::Replace(line, "CRC:", "")));
    return std::nullopt;
}

Routine AssetBundleUploader::Co_ListManifests() {
    _remoteKeys.clear();
    std::string page;
    // An empty text asks for the first page and also marks the end, so the test has to follow the
    // request.
    do {
        const auto answer = std::make_shared<Answer<std::optional<ObjectStorage::Page>>>();
        _client->List(applySetting.bucketName, remotePath, page, answer->To(answer));
        co_await Arrival(answer);
        if (!answer->value) {
            Log::Error(Text::Format("[{0}] The bucket {1} can't be listed", syncDeploy(), applySetting.bucketName));
            // The keys of earlier pages go, too: with half a list, the bundles on the other pages
            // would seem to be missing. isKnown stays false.
            _remoteKeys.clear();
            co_return;
        }
        for (const std::string& key : answer->value->keys) {
            Log::Info(Text::Format("[{0}] Response [{1}].", syncDeploy(), key));
            if (Text::Contains(key, MANIFEST) && _local.Has(Without(key, remotePath))) _remoteKeys.push_back(key);
        }
        page = answer->value->next;
    } while (!page.empty());
    _found[applySetting.bucketName].isKnown = true;
}

Routine AssetBundleUploader::Co_FetchChecksums() {
    _remote.Clear();
    Log::Info(Text::Format("[{0}] Load Remote Manifest.", syncDeploy()));
    // The index moves on after a success or when the operator declines; a yes in the popup asks
    // for the same key again.
    for (size_t i = 0; i < _remoteKeys.size();) {
        const std::string key = _remoteKeys[i];
        Log::Info(Text::Format("[{0}] DownLoading : {1} Remain.", syncDeploy(), std::uint64_t(_remoteKeys.size() - i)));
        const auto answer = std::make_shared<Answer<std::optional<std::string>>>();
        _client->Get(applySetting.bucketName, key, answer->To(answer));
        co_await Arrival(answer);
        if (answer->value) {
            if (const auto checksum = ReadChecksum(*answer->value)) _remote.Set(Without(key, remotePath), *checksum);
            ++i;
            continue;
        }
        Log::Error(Text::Format("responseObj [{0}/{1}] is null", applySetting.bucketName, key));
        const auto again = std::make_shared<Answer<bool>>();
        // Builds a handler for each button. It holds the answer by value, since the popup calls it
        // after this statement is over.
        const auto choose = [say = again->To(again)](bool isYes) { return [=] { say(isYes); }; };
        SimplePopup::Alert_YesNo(
            Text::Format("[{0}/{1}] is null.\n다시 다운 받겠습니까?", applySetting.bucketName, key), choose(true),
            choose(false));
        co_await Arrival(again);
        if (!again->value) ++i;
    }
}

void AssetBundleUploader::Report() const {
    std::string added = "[추가가 필요한 번들]\n\n", modified = "[수정이 필요한 번들]\n\n";
    const auto section = [](const std::string& bucket, const Differences& found, const Names& names) {
        std::string text = Text::Format("  서버 : {0}\n", bucket);
        // An empty list means "없음", none, when the bucket could be listed, and "확인 실패", check
        // failed, when it couldn't.
        if (names.empty()) text += found.isKnown ? "    없음\n" : "    확인 실패\n";
        for (const std::string& name : names) text += Text::Format("    {0}\n", name);
        return text + "\n";
    };
    for (const auto& [bucket, found] : _found) {
        added += section(bucket, found, found.missing);
        modified += section(bucket, found, found.changed);
    }
    Log::Warning("addKeyLog : " + added);
    Log::Warning("modifyKeyLog : " + modified);
}

// Uploading

void AssetBundleUploader::ApplyModifiedAssets(std::function<void(bool)> inCallback, Names inAddKeyList) {
    if (IsBusy()) {
        Log::Warning("Nothing is uploaded: the uploader is still at work");
        // Called even though nothing is started, so that the caller isn't left waiting for an
        // answer.
        if (inCallback) inCallback(false);
        return;
    }
    Log::Info("<color=#FCDC79FF>서버 동기화 성공</color>");
    StartRoutine(Co_Apply(std::move(inCallback), std::move(inAddKeyList)));
}

Routine AssetBundleUploader::Co_Apply(std::function<void(bool)> inCallback, Names names) {
    Names files;
    // "world1.bundle" becomes "world1.bundle" and "world1.bundle.manifest". Co_Upload relies on
    // each bundle standing right before its manifest.
    for (const std::string& name : names) files.insert(files.end(), {name, name + std::string(MANIFEST)});

    _uploading = true;
    bool haveAllArrived = true;
    const auto count = std::uint64_t(applySettings.size());
    for (std::uint64_t n = 1; n <= count; ++n) {
        const AWSSettings settings = applySettings[n - 1];
        LogProcess(Text::Format("[{0}/{1}][{2}] - Try! ", n, count, settings.bucketName));
        // Set anew for each storage, since Co_Upload does no more than clear it. A missing file
        // skips the upload altogether.
        _hasArrived = AreReadable(files);
        if (_hasArrived) co_await Co_Upload(settings, files);
        LogProcess(Text::Format(_hasArrived ? " - [{0}/{1}] - Complete! " : " - [{0}/{1}] - Failed! ", n, count));
        // One failure doesn't keep the next storages from their turn, but it makes the final
        // result false.
        haveAllArrived &= _hasArrived;
    }
    // Cleared before the callback, so that the callback may itself begin a Sync or another upload.
    _uploading = false;
    LogProcess(haveAllArrived ? "Apply Complete!" : "Apply Failed!");
    if (inCallback) inCallback(haveAllArrived);
}

// Half of a bundle and its manifest would be worse than none, so this is asked before each storage gets its first file.
bool AssetBundleUploader::AreReadable(const Names& files) const {
    // Stops at the first missing file, so the log names one even if several are absent.
    return std::ranges::all_of(files, [this](const std::string& file) {
        if (Files::Exists(localPath + file)) return true;
        Log::Error("There is no file " + localPath + file);
        return false;
    });
}

// A manifest follows its bundle. Alone it would make the next comparison believe that the bundle is there.
Routine AssetBundleUploader::Co_Upload(AWSSettings settings, Names files) {
    _client = createClient(settings);
    auto remaining = std::uint64_t(files.size());
    bool isBundleThere = true;
    for (const std::string& file : files) {
        const bool isManifest = file.ends_with(MANIFEST);
        // Without bytes nothing is sent and the answer keeps its false. A manifest held back and a
        // file that can't be read thus count as failed, just like a refused one.
        const auto bytes = isManifest && !isBundleThere ? std::nullopt : Files::Read(localPath + file);
        const auto answer = std::make_shared<Answer<bool>>();
        if (bytes) {
            _client->Put({settings.bucketName, RemoteFolderOf(settings) + file, *bytes}, answer->To(answer));
            co_await Arrival(answer);
        }
        // Decided afresh by each bundle, so a failure holds back its own manifest while the pairs
        // after it are still sent.
        if (!isManifest) isBundleThere = answer->value;
        if (!answer->value) {
            Log::Error(Text::Format("{0} didn't arrive in {1}", file, settings.bucketName));
            _hasArrived = false;
        }
        Log::Info(Text::Format("Apply : {0} Remain", --remaining));
    }
}

}  // namespace AWSUploader
