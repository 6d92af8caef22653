#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/OrderedMap.h"
#include "tools/uploader/AWSSettings.h"
#include "tools/uploader/ObjectStorage.h"

namespace AWSUploader {

// Compares the bundles that the build has made with those in each storage, by the checksums in their manifests, and
// uploads those that the operator chooses.
//
//   uploader->InitSettings("build/content/cdn");
//   uploader->Sync("bundles", {development, live}, true);      // tells in the log what is missing or has changed
//   uploader->ApplyModifiedAssets(onUploaded, {"world1.bundle"});
class AssetBundleUploader : public QORBehaviour {
public:
    using Names = std::vector<std::string>;  // of bundles, by their paths below the platform's folder

    void InitSettings(std::string localPath) { _baseLocalPath = std::move(localPath); }  // below the project's folder
    // With checkOnly all storages are compared and reported, without it only the first.
    void Sync(const std::string& inPlatform, std::vector<AWSSettings> inAwsSettings, bool checkOnly);
    // To every storage of the last Sync. The callback hears whether all of it has arrived.
    void ApplyModifiedAssets(std::function<void(bool isSuccess)> inCallback, Names inAddKeyList);

    bool IsBusy() const { return _loading || _uploading; }
    bool isLive() const { return applySetting.isLive; }
    std::string syncDeploy() const { return isLive() ? "Live" : "DEV"; }
    static std::string& processLog();  // every upload since the program started

    struct Differences {
        Names missing, changed;
        bool isKnown = false;  // the bucket could be listed
    };
    const OrderedMap<std::string, Differences>& Found() const { return _found; }  // by bucket, of the last Sync

    static std::string ProjectFolder();  // with a "/" at the end
    // Makes the client for a storage. Here every bucket is a folder in build/storage/.
    std::function<std::unique_ptr<ObjectStorage>(const AWSSettings&)> createClient = &CreateFolderStorage;

protected:
    void Awake() override;
    void OnDisable() override { _loading = _uploading = false; }  // the routines end with it

private:
    using Checksums = OrderedMap<std::string, std::string>;  // by bundle

    static std::unique_ptr<ObjectStorage> CreateFolderStorage(const AWSSettings& settings);
    static std::optional<std::string> ReadChecksum(const std::string& manifest);
    static void LogProcess(const std::string& line);
    std::string RemoteFolderOf(const AWSSettings& settings) const;

    Routine Co_Sync(bool checkOnly);
    Routine Co_Compare();
    Routine Co_ListManifests();
    Routine Co_FetchChecksums();
    Checksums LoadLocalChecksums() const;
    void Report() const;

    Routine Co_Apply(std::function<void(bool)> inCallback, Names names);
    Routine Co_Upload(AWSSettings settings, Names files);
    bool AreReadable(const Names& files) const;

    std::string _baseLocalPath;
    std::string localPath, remotePath, syncPlatform;  // of the storage that is compared; both paths end with "/"
    AWSSettings applySetting;
    std::vector<AWSSettings> applySettings;
    std::shared_ptr<ObjectStorage> _client;

    Checksums _local, _remote;
    Names _remoteKeys;  // of the manifests to fetch
    OrderedMap<std::string, Differences> _found;
    bool _loading = false, _uploading = false;
    bool _hasArrived = false;  // all that the storage at hand was sent
};

}  // namespace AWSUploader
