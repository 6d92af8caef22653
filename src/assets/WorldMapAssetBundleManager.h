#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "core/objects/Singleton.h"
#include "engine/files/Asset.h"
#include "engine/values/OrderedMap.h"

class Bundle;
class Sprite;

// The downloaded bundles: their files, the bytes that wait to be written, and those that are open. A bundle goes by
// its path, which holds its version:
//
//   const std::string path = AssetbundleUrlExtension::GetPath("world1");
//   if (const auto bakery = WorldMapAssetBundleManager::GetObject<Template>(path, "Bakery")) bakery->Instantiate();
//
// Asking for an asset opens its bundle, which stays open until RemoveAssetBundle or Clear.
class WorldMapAssetBundleManager : public Singleton<WorldMapAssetBundleManager> {
public:
    enum class EBundleStatus {
        DoesNotSetupStatics,  // the path is empty: the table has no such bundle
        Downloading,          // there is no file yet
        IsNotLoadedMemory,    // there is a file
        Done,                 // it is open
    };
    static EBundleStatus CheckBundleStatus(std::string_view path);
    static bool IsLoadedMemory(std::string_view path);

    // Assets. Null when the bundle or the asset is missing.
    template <class T> static Ref<T> GetObject(std::string_view path, std::string_view name) {
        return Cast<T>(GetObject(typeid(T), path, name));
    }
    static Ref<Asset> GetObject(const std::type_info& type, std::string_view path, std::string_view name);
    // Calls back when the asset's pictures are ready too; inside this call when there is nothing to read.
    template <class T>
    static void GetObjectAsync(std::function<void(Ref<T>)> onLoaded, std::string_view path, std::string_view name) {
        GetObjectAsync([onLoaded](Ref<Asset> asset) { onLoaded(Cast<T>(asset)); }, typeid(T), path, name);
    }
    static void GetObjectAsync(std::function<void(Ref<Asset>)> onLoaded, const std::type_info& type,
                               std::string_view path, std::string_view name);
    static std::vector<Ref<Sprite>> GetSpriteSheetInChildren(std::string_view path, std::string_view sheet);
    static int GetHashName(const std::type_info& type, std::string_view path, std::string_view name);

    // Gives the map's light to the renderers tagged "MyLight": those of an object, or of all copies of a template.
    static void RebindShader(Ref<Object> object);

    // Opening ahead of use. A file that is no bundle is deleted, so that the next start fetches it again.
    static Ref<Bundle> LoadAssetBundle(std::string_view path);
    static void LoadAllAssets(std::string_view path);
    template <class T> static void LoadAllAssets(std::string_view path) { OpenAndLoadAll(typeid(T), path); }

    // Closing destroys the assets; what shows one goes on showing it.
    static void RemoveAssetBundle(std::string_view path);
    static void Clear();  // also ends downloads and loads without their callbacks; held bytes stay

    // Files.
    static std::string GetFilePath(std::string_view path);
    static bool HasCachedFile(std::string_view path);
    // Also deletes the files of versions that the table no longer names. When it fails nothing has changed.
    static bool SaveFile(std::string_view path, std::string_view bytes);
    static void Co_SaveFileAsync(std::string_view path, std::string bytes,
                                 std::function<void()> onSaved);  // called on the thread that wrote
    static void RemoveFiles(std::string_view path);

    // Downloads are held in memory, and written a few at a time while a loading screen shows.
    static bool CachBundleFiles(std::string_view path, std::string bytes);  // false when the path is held already
    static bool HasMemoryCache(std::string_view path);
    static bool CheckCachDataDownloadDone();               // nothing is held
    static bool SaveCachDataToLocal(bool dontCheckLimit);  // false when a file can't be written; all stays held then

    // One bundle by itself, from the game's own content or from the content network. Download holds it in memory.
    // Download_Continue writes its file, and goes on where an earlier call was cut off.
    using DoneCallback = std::function<void(bool isThere)>;
    using ResumeProgress = std::function<void(std::uint64_t bytes, std::uint64_t total)>;
    static void Download(DoneCallback onDone, std::function<void(float bytes)> onProgress, std::string_view path,
                         bool isBuiltIn);
    static void Download_Continue(DoneCallback onDone, ResumeProgress onProgress, std::string_view path,
                                  bool isBuiltIn);

    WorldMapAssetBundleManager();
    ~WorldMapAssetBundleManager() override;

protected:
    void OnDestroy() override { CloseAll(); }

private:
    static Ref<Bundle> Open(std::string_view path, const char* failure);
    static void OpenAndLoadAll(const std::type_info& type, std::string_view path);  // nothing for an open bundle
    void CloseAll();
    Routine Co_Download(DoneCallback onDone, std::function<void(float)> onProgress, std::string path, bool isBuiltIn);

    OrderedMap<std::string, Owned<Bundle>> _assetBundles;
    OrderedMap<std::string, std::string> cachBundleData;
};
