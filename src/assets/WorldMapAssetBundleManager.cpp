/*
 * Brings map bundles from the network into use in three stages. Download puts the bytes into
 * cachBundleData, SaveCachDataToLocal writes them to the save folder, and Open reads a file from
 * there into _assetBundles, which GetObject and the other loading methods draw on. Bytes that are
 * merely held can't be opened, so saving has to come before loading. Download_Continue skips the
 * first stage. A file's name follows from the bundle's path, and the assetbundle_url table decides
 * which files are outdated.
 */
#include "assets/WorldMapAssetBundleManager.h"

#include <algorithm>

#include "assets/download/ResumableDownload.h"
#include "assets/download/RoomForSaves.h"
#include "assets/download/WebRequestUnit.h"
#include "core/ExtensionMethod.h"
#include "core/files/FileIOExtension.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "engine/drawing/Renderer.h"
#include "engine/files/AssetLoading.h"
#include "engine/files/Bundle.h"
#include "engine/files/Files.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"

namespace {

constexpr const char* LIGHT_TAG = "MyLight";

// The hash covers the whole path, version included, and the part after the last dot follows it:
// "maps/world1.v12" with the hash -1234 becomes "-1234.v12".
std::string BundleFileName(std::string_view path) {
    return Text::From(Text::Hash(path)) + "." + Files::SafeName(path.substr(path.rfind('.') + 1));
}

// "-1234.v12"
bool IsBundleFileName(std::string_view name) {
    const auto parts = Text::Split(name, ".v");
    // Both parts must be numbers, so that other files in the save folder aren't taken for outdated
    // bundles: "-1234_temp.dat" has no ".v" and fails.
    return parts.size() == 2 && Text::ParseLong(parts[0]) && Text::ParseLong(parts[1]);
}

std::vector<std::string> FilesOfBundle(std::string_view path) {
    // The dot ends the hash: without it -12 would also match "-1234.v12", and the checkpoint
    // "-1234_temp.dat" of a running download would be listed.
    const std::string start = Text::From(Text::Hash(path)) + ".";
    std::vector<std::string> names = Files::List(Files::SaveFolder());
    std::erase_if(names, [&](const std::string& name) { return !name.starts_with(start); });
    return names;
}

// The files that are of no use once this bundle is written.
std::vector<std::string> OutdatedBundleFiles(std::string_view path) {
    std::vector<std::string> outdated = FilesOfBundle(path);
    const auto& table = Statics::Instance().assetbundle_url;
    if (!table.IsEmpty()) {  // without a table every file would look outdated
        for (const std::string& name : Files::List(Files::SaveFolder()))
            if (IsBundleFileName(name)) outdated.push_back(name);
        for (const auto& [index, row] : table) std::erase(outdated, BundleFileName(row->path()));
    }
    // Needed with and without a table: FilesOfBundle has listed the very file that SaveFile has
    // just written, and it would be deleted again.
    std::erase(outdated, BundleFileName(path));
    return outdated;
}

void RemoveSavedFiles(const std::vector<std::string>& names) {
    for (const std::string& name : names) Files::Remove(Files::SaveFolder() + "/" + name);
}

void GiveMapLight(GameObject& object) {
    const auto map = WorldMapManager::Instance();
    const auto weather = map ? map->WeatherManager() : nullptr;
    // Without a map or its weather the renderers keep the material they have.
    if (!weather) return;
    for (const auto& renderer : object.GetComponentsInChildren<Renderer>(true))
        if (renderer->gameObject->tag == LIGHT_TAG) renderer->material = weather->LightMaterial();
}

}  // namespace

// Defined here, where Bundle.h is included: the header only declares the Bundle that _assetBundles
// owns.
WorldMapAssetBundleManager::WorldMapAssetBundleManager() = default;
WorldMapAssetBundleManager::~WorldMapAssetBundleManager() = default;

// Memory is asked before the disk, so an open bundle is Done even if its file has been deleted.
// Downloading only means that there is no file: it is also the answer when no download runs, or
// when the bytes are still held.
WorldMapAssetBundleManager::EBundleStatus WorldMapAssetBundleManager::CheckBundleStatus(std::string_view path) {
    if (ExtensionMethod::IsNullOrEmpty(path)) return EBundleStatus::DoesNotSetupStatics;
    if (IsLoadedMemory(path)) return EBundleStatus::Done;
    return HasCachedFile(path) ? EBundleStatus::IsNotLoadedMemory : EBundleStatus::Downloading;
}

bool WorldMapAssetBundleManager::IsLoadedMemory(std::string_view path) {
    return HasInstance() && Instance()._assetBundles.Has(path);
}

Ref<Asset> WorldMapAssetBundleManager::GetObject(const std::type_info& type, std::string_view path,
                                                 std::string_view name) {
    const auto bundle = LoadAssetBundle(path);
    const auto asset = bundle ? bundle->LoadKind(name, type) : nullptr;
    RebindShader(asset);
    return asset;
}

void WorldMapAssetBundleManager::GetObjectAsync(std::function<void(Ref<Asset>)> onLoaded, const std::type_info& type,
                                                std::string_view path, std::string_view name) {
    // The path and name are copied because the load can run after the caller's strings are gone.
    // The type can stay a reference, since what typeid yields lives as long as the program.
    auto load = [&type, path = std::string(path), name = std::string(name)] { return GetObject(type, path, name); };
    Instance().StartRoutine(AssetLoading::Co_Load(std::move(load), std::move(onLoaded)));
}

std::vector<Ref<Sprite>> WorldMapAssetBundleManager::GetSpriteSheetInChildren(std::string_view path,
                                                                              std::string_view sheet) {
    const auto bundle = LoadAssetBundle(path);
    return bundle ? bundle->LoadAll<Sprite>(sheet) : std::vector<Ref<Sprite>>();
}

int WorldMapAssetBundleManager::GetHashName(const std::type_info& type, std::string_view path, std::string_view name) {
    return Text::Hash(Text::Format("{0},{1},{2}", TypeName(type), path, name));
}

void WorldMapAssetBundleManager::RebindShader(Ref<Object> object) {
    // A template only stores the function, so the weather is looked up when a copy is prepared.
    // Other objects get the light of this moment. A component stands for its whole game object, so
    // renderers beside and below it are lit too.
    if (const auto original = Cast<Template>(object)) original->prepareCopy = GiveMapLight;
    else if (const auto root = Cast<GameObject>(object)) GiveMapLight(*root);
    else if (const auto component = Cast<Component>(object)) GiveMapLight(*component->gameObject);
}

// The map owns the bundle and callers get a mere reference, of use until the bundle is closed. A
// missing file takes the same way out as a broken one: the error is logged and null returned.
Ref<Bundle> WorldMapAssetBundleManager::Open(std::string_view path, const char* failure) {
    auto& open = Instance()._assetBundles;
    if (const Owned<Bundle>* bundle = open.Find(path)) return bundle->get();

    Owned<Bundle> bundle = HasCachedFile(path) ? Bundle::Open(GetFilePath(path)) : nullptr;
    if (bundle) return open.Set(path, std::move(bundle)).get();
    Log::Error(failure + std::string(path));
    Files::Remove(GetFilePath(path));
    return nullptr;
}

Ref<Bundle> WorldMapAssetBundleManager::LoadAssetBundle(std::string_view path) {
    return Open(path, "Assetbundle is Null : ");
}

void WorldMapAssetBundleManager::LoadAllAssets(std::string_view path) {
    if (const auto bundle = LoadAssetBundle(path)) bundle->LoadEverything();
}

void WorldMapAssetBundleManager::OpenAndLoadAll(const std::type_info& type, std::string_view path) {
    // A bundle that GetObject has opened counts as done here, though its other assets may not be
    // loaded. LoadAllAssets without a type has no such check.
    if (IsLoadedMemory(path)) return;
    if (const auto bundle = Open(path, "Fail Load AssetBundle : ")) bundle->LoadAllKind({}, type);
}

void WorldMapAssetBundleManager::RemoveAssetBundle(std::string_view path) {
    if (!IsLoadedMemory(path)) return;
    auto& open = Instance()._assetBundles;
    open[path]->Close(true);
    open.Remove(path);
}

void WorldMapAssetBundleManager::Clear() {
    if (HasInstance()) Instance().CloseAll();
}

void WorldMapAssetBundleManager::CloseAll() {
    // Comes first, since a load that is still waiting could otherwise open a bundle again after
    // the map has been cleared.
    StopAllRoutines();
    for (const auto& [path, bundle] : _assetBundles) bundle->Close(true);
    _assetBundles.Clear();
}

std::string WorldMapAssetBundleManager::GetFilePath(std::string_view path) {
    return Files::SaveFolder() + "/" + BundleFileName(path);
}

bool WorldMapAssetBundleManager::HasCachedFile(std::string_view path) { return Files::Exists(GetFilePath(path)); }

bool WorldMapAssetBundleManager::SaveFile(std::string_view path, std::string_view bytes) {
    if (!Files::Write(GetFilePath(path), bytes)) return false;
    // Only after the write has succeeded, so that a full disk doesn't cost the player the older
    // files.
    RemoveSavedFiles(OutdatedBundleFiles(path));
    return true;
}

void WorldMapAssetBundleManager::Co_SaveFileAsync(std::string_view path, std::string bytes,
                                                  std::function<void()> onSaved) {
    const std::string file = GetFilePath(path);
    // The outdated files are listed now, on the calling thread, so that the writing thread needn't
    // read the tables.
    const auto tidyUp = [file, outdated = OutdatedBundleFiles(path), onSaved = std::move(onSaved)] {
        if (FileIOExtension::LastResult(file) == FileIOExtension::EReturn::SUCCESS) RemoveSavedFiles(outdated);
        // Runs after a failed write too, so the call alone doesn't mean that the file is there.
        if (onSaved) onSaved();
    };
    FileIOExtension::AsyncSaveBytes(std::move(bytes), file, tidyUp, std::nullopt);
}

// Touches files only: an open bundle stays open, and held bytes stay held.
void WorldMapAssetBundleManager::RemoveFiles(std::string_view path) { RemoveSavedFiles(FilesOfBundle(path)); }

bool WorldMapAssetBundleManager::CachBundleFiles(std::string_view path, std::string bytes) {
    return Instance().cachBundleData.Add(path, std::move(bytes));
}

bool WorldMapAssetBundleManager::HasMemoryCache(std::string_view path) {
    return HasInstance() && Instance().cachBundleData.Has(path);
}

bool WorldMapAssetBundleManager::CheckCachDataDownloadDone() {
    return !HasInstance() || Instance().cachBundleData.IsEmpty();
}

// The stage from which bundles are kept on the device
static constexpr Setting DOWNLOAD_SAVE_LIMIT_LEVEL{"download_save_limit_level", 2};
// Bundles that are written to the device at a time
static constexpr Setting DOWNLOAD_SAVE_LIMIT_COUNT{"download_save_limit_count", 5};

// Each call writes one portion: at a limit of 5, twelve held bundles take three calls, for 5, 5
// and 2. With dontCheckLimit one call writes them all, at any stage.
bool WorldMapAssetBundleManager::SaveCachDataToLocal(bool dontCheckLimit) {
    if (CheckCachDataDownloadDone()) return true;
    auto& held = Instance().cachBundleData;
    const int firstStage = dontCheckLimit ? 0 : DOWNLOAD_SAVE_LIMIT_LEVEL();
    const int most = dontCheckLimit ? held.Count() : DOWNLOAD_SAVE_LIMIT_COUNT();
    // True only says that nothing failed. The bytes stay held, and CheckCachDataDownloadDone goes
    // on answering false.
    if (ServerModel::Instance().currentStage() < firstStage) return true;

    std::vector<std::string> written;
    for (const auto& [path, bytes] : held) {
        if (!RoomForSaves::IsLeftBeside(bytes.size(), dontCheckLimit) || !SaveFile(path, bytes)) {
            Log::Warning("The bundle " + path + " can't be written");
            // Leaves before anything is removed from held, so bundles that this call did write are
            // written again by the next.
            return false;
        }
        written.push_back(path);
        // Checked after a write, so even a limit of 0 lets one bundle through on each call.
        if (int(written.size()) >= most) break;
    }
    Log::Info(Text::Format("{0} bundles are stored", written.size()));
    for (const std::string& path : written) held.Remove(path);
    return true;
}

void WorldMapAssetBundleManager::Download(DoneCallback onDone, std::function<void(float)> onProgress,
                                          std::string_view path, bool isBuiltIn) {
    auto& cache = Instance();
    cache.StartRoutine(cache.Co_Download(std::move(onDone), std::move(onProgress), std::string(path), isBuiltIn));
}

Routine WorldMapAssetBundleManager::Co_Download(DoneCallback onDone, std::function<void(float)> onProgress,
                                                std::string path, bool isBuiltIn) {
    HttpRequest request(WebRequestUnit::AddressOfBundle(path, isBuiltIn));
    request.SetHeader("Range", "bytes=0-");
    WebRequestUnit::SendForFile(request);
    while (!request.IsDone()) {
        co_await NextFrame();
        // A count of bytes, not a share, reported every second frame. The last bytes may go
        // unreported, as the loop can end first.
        if (onProgress) onProgress(float(request.ReceivedBytes()));
        co_await NextFrame();
    }
    co_await NextFrame();
    // Also false when the path is held already, so a second download of the same bundle reports
    // failure although its bytes are there.
    const bool isHeld =
        request.IsSuccess() && WebRequestUnit::IsBundle(request.Body()) && CachBundleFiles(path, request.Body());
    if (onDone) onDone(isHeld);
}

void WorldMapAssetBundleManager::Download_Continue(DoneCallback onDone, ResumeProgress onProgress,
                                                   std::string_view path, bool isBuiltIn) {
    // The routine runs on this instance, so Clear stops it as well. A later call can go on from
    // its last checkpoint.
    Instance().StartRoutine(ResumableDownload::Co_Download_Continue(std::move(onDone), std::move(onProgress),
                                                                    std::string(path), isBuiltIn));
}
