/*
 * Opens bundles from files in the save folder, loads assets from them and counts their holders.
 * Get loads directly, while GetAsync puts requests into a sorted queue, from which CheckLoader
 * starts one at a time; _processingUrl marks the one under way. Both first look for an asset that
 * the same holder has already, and a finished load also answers the equal requests in the queue.
 * Nothing here downloads on demand: Download or SaveFile has to put the file there before a bundle
 * can be opened from it.
 */
#include "assets/loaders/QorAssetLoader.h"

#include <algorithm>

#include "assets/download/WebRequestUnit.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/files/AssetLoading.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

bool QorAssetLoader::ABCacheData::IsEquals(const ABCacheData& other) const {
    // Order, holder and callback don't matter, so one load can serve several holders.
    return url == other.url && *outputType == *other.outputType && outputName == other.outputName;
}

void QorAssetLoader::OnEnable() {
    // Keeps a single check running, however often the component is enabled.
    StopRoutine("check");
    StartRoutine(Co_CheckEverySecond(), "check");
    // Takes up requests that were queued while the object was inactive, when CheckLoader starts
    // nothing.
    CheckLoader();
}

Routine QorAssetLoader::Co_CheckEverySecond() {
    while (true) {
        co_await Seconds(SECONDS_BETWEEN_CHECKS);
        GC();
    }
}

void QorAssetLoader::Get(ABCacheData request) {
    if (ServeFromCache(request)) return;
    if (_processingUrl == request.url) StartRoutine(LoadAsset(std::move(request)));
    else LoadAssetDirect(request);
}

Routine QorAssetLoader::LoadAsset(ABCacheData request) {
    co_await Until([&] { return _processingUrl != request.url; });
    LoadAssetDirect(request);
}

// The output stays null when the bundle doesn't open or the name is empty, and the callback still
// runs. Here a name is needed even when the bundle itself is asked for; LoadAssetAsync needs none
// for that.
void QorAssetLoader::LoadAssetDirect(const ABCacheData& request) {
    Ref<Object> output;
    if (const auto bundle = Open(request.url)) {
        if (request.outputName.empty())
            Log::Error(Text::Format("[Asset bundle load error]{0}'s object name is null.", request.url));
        else if (*request.outputType == typeid(Bundle)) output = bundle;
        else output = bundle->LoadKind(request.outputName, *request.outputType);
    }
    // Counted before any callback runs: one that releases another asset of this bundle would
    // otherwise find it unused and close it.
    Retain(request, output);
    ServeEqualRequests(request, output);
    request.callback(output);
}

void QorAssetLoader::GetAsync(ABCacheData request) {
    if (ServeFromCache(request)) return;
    auto& queue = _requestABCachingDataList;
    // The queue stays sorted, with equal orders in the sequence of their arrival: in a queue of 0,
    // 1, 1, 3, a new 1 goes in before the 3.
    const auto place = std::ranges::upper_bound(queue, request.order, {}, &ABCacheData::order);
    queue.insert(place, std::move(request));
    CheckLoader();
}

void QorAssetLoader::CheckLoader() {
    auto& queue = _requestABCachingDataList;
    // A request held back here isn't lost: LoadAssetAsync calls again when it ends, and OnEnable
    // when the object is active again.
    if (_processingUrl || queue.empty() || !gameObject->IsActive()) return;
    ABCacheData request = std::move(queue.front());
    // Taken out before the load, or ServeEqualRequests would answer it a second time.
    queue.erase(queue.begin());
    StartRoutine(LoadAssetAsync(std::move(request)));
}

Routine QorAssetLoader::LoadAssetAsync(ABCacheData request) {
    // While this is set, no other queued request starts, Get waits if it wants the same bundle,
    // and CloseIfUnused leaves the bundle open although nothing may be counted yet.
    _processingUrl = request.url;
    co_await NextFrame();
    const Ref<Bundle> bundle = Open(request.url);
    Ref<Object> output;
    if (*request.outputType == typeid(Bundle)) {
        output = bundle;
    } else if (bundle && !request.outputName.empty()) {
        co_await AssetLoading::Co_Load([&] { return bundle->LoadKind(request.outputName, *request.outputType); },
                                       [&](Ref<Asset> asset) { output = asset; });
    }
    Retain(request, output);
    // An exception that escaped from the receiver would leave _processingUrl set, and the queue
    // would stand still.
    if (request.linkedObj && request.callback) Guarded("the receiver of an asset", [&] { request.callback(output); });
    ServeEqualRequests(request, output);
    // Has to come before CheckLoader, which does nothing while an address is set.
    _processingUrl.reset();
    CheckLoader();
}

// Finds only what this same holder has, of the same type and name. A hit calls back inside the
// call, even for GetAsync, and adds one count, which needs a Release of its own.
bool QorAssetLoader::ServeFromCache(const ABCacheData& request) {
    const auto held = GetCachedObject(request.url, request.linkedObj, *request.outputType, request.outputName);
    if (!held) return false;
    Retain(request, held);
    if (request.callback) request.callback(held);
    return true;
}

void QorAssetLoader::ServeEqualRequests(const ABCacheData& served, Ref<Object> output) {
    const auto isEqual = [&](const ABCacheData& waiting) { return waiting.IsEquals(served); };
    std::vector<ABCacheData> equal;
    std::ranges::copy_if(_requestABCachingDataList, std::back_inserter(equal), isEqual);
    // The equal requests are copied and removed before the first callback, because a callback may
    // ask for more assets and so change the queue.
    std::erase_if(_requestABCachingDataList, isEqual);
    for (const ABCacheData& request : equal) {
        Retain(request, output);
        if (request.linkedObj && request.callback)
            Guarded("the receiver of an asset", [&] { request.callback(output); });
    }
}

// The list owns the bundle; the caller gets a reference that is good only until the bundle is
// closed.
Ref<Bundle> QorAssetLoader::Open(const std::string& url) {
    if (!_loadedCachedDataList.Has(url)) {
        Owned<Bundle> bundle = Files::Exists(GetFilePath(url)) ? Bundle::Open(GetFilePath(url)) : nullptr;
        if (!bundle) {
            Files::Remove(GetFilePath(url));  // or Download would never fetch it again
            return nullptr;
        }
        _loadedCachedDataList.Add(url, CachedData(std::move(bundle)));
    }
    return _loadedCachedDataList.Find(url)->assetBundle.get();
}

void QorAssetLoader::Retain(const ABCacheData& request, Ref<Object> output) {
    // Without a bundle to add, this only counts. If the bundle didn't open, the address isn't in
    // the list and nothing is recorded.
    AddAssetBundle(request.url, nullptr, request.linkedObj, output, *request.outputType, request.outputName);
}

void QorAssetLoader::AddAssetBundle(const std::string& url, Owned<Bundle> bundle, Ref<Object> holder,
                                    Ref<Object> output, const std::type_info& type, const std::string& name) {
    if (bundle) _loadedCachedDataList.Add(url, CachedData(std::move(bundle)));
    if (CachedData* cached = _loadedCachedDataList.Find(url)) cached->Retain(holder, output, type, name);
}

Ref<Object> QorAssetLoader::GetCachedObject(const std::string& url, Ref<Object> holder, const std::type_info& type,
                                            const std::string& name) const {
    const CachedData* cached = _loadedCachedDataList.Find(url);
    return cached ? cached->GetObject(holder, type, name) : nullptr;
}

void QorAssetLoader::Release(Ref<GameObject> holder) {
    for (auto& [url, cached] : _loadedCachedDataList) cached.ReleaseAll(holder);
}

void QorAssetLoader::Release(const std::string& url) {
    if (CachedData* cached = _loadedCachedDataList.Find(url)) cached->assetBundle->Close(true);
    _loadedCachedDataList.Remove(url);
}

void QorAssetLoader::Release(const std::string& url, Ref<Object> holder) {
    if (CachedData* cached = _loadedCachedDataList.Find(url)) cached->ReleaseAll(holder);
    CloseIfUnused(url);
}

void QorAssetLoader::Release(const std::string& url, Ref<Object> holder, Ref<Object> output) {
    if (CachedData* cached = _loadedCachedDataList.Find(url)) cached->Release(holder, output);
    CloseIfUnused(url);
}

// The asset that is being loaded has no holder yet.
void QorAssetLoader::CloseIfUnused(const std::string& url) {
    const CachedData* cached = _loadedCachedDataList.Find(url);
    // A load that found no asset counts nothing, so a bundle opened just for it is closed by the
    // next check.
    if (cached && cached->TotalRefCount() == 0 && _processingUrl != url) Release(url);
}

void QorAssetLoader::GC() {
    // The addresses are copied, since CloseIfUnused removes entries from the list that would
    // otherwise be walked at the time.
    std::vector<std::string> urls;
    for (const auto& [url, cached] : _loadedCachedDataList) urls.push_back(url);
    for (const std::string& url : urls) CloseIfUnused(url);
}

void QorAssetLoader::Clear() {
    _requestABCachingDataList.clear();
    _processingUrl.reset();
    CloseAll();
    // Ends the load under way, waiting Get calls and downloads, whose callbacks then never run.
    // The check ends too, so OnEnable has to start it again.
    StopAllRoutines();
    OnEnable();
}

void QorAssetLoader::CloseAll() {
    for (const auto& [url, cached] : _loadedCachedDataList) cached.assetBundle->Close(true);
    _loadedCachedDataList.Clear();
}

void QorAssetLoader::Download(std::function<void()> onDone, const std::string& url) {
    if (!Files::Exists(GetFilePath(url))) StartRoutine(Co_Download(std::move(onDone), url));
    else if (onDone) onDone();
}

Routine QorAssetLoader::Co_Download(std::function<void()> onDone, std::string url) {
    HttpRequest request(url);
    WebRequestUnit::SendForFile(request);
    co_await Until([&] { return request.IsDone(); });
    // The body is checked before it is saved, because Download takes any existing file for a
    // finished one. onDone runs after a failure too and isn't told of it.
    if (!request.IsSuccess() || !WebRequestUnit::IsBundle(request.Body()) || !SaveFile(url, request.Body()))
        Log::Error("The bundle " + url.substr(url.rfind('/') + 1) + " was not downloaded. " + request.Error());
    if (onDone) onDone();
}

bool QorAssetLoader::SaveFile(const std::string& url, std::string_view bytes) {
    // The start of an address may hold a secret.
    Log::Info(Text::Format("[{0}] is [{1}]", url.substr(url.rfind('/') + 1), Crypto::Md5Hex(url)));
    return Files::Write(GetFilePath(url), bytes);
}

// The hash covers the whole address and gives a name without slashes. An address that differs only
// in its query therefore has a file of its own.
std::string QorAssetLoader::GetFilePath(const std::string& url) {
    return Text::Format("{0}/{1}.dat", Files::SaveFolder(), Crypto::Md5Hex(url));
}
