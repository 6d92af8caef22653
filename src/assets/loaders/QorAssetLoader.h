#pragma once

#include <functional>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "assets/loaders/CachedData.h"
#include "engine/objects/Component.h"
#include "engine/values/OrderedMap.h"

// Base of a component that fetches bundles by their whole address and counts who uses their assets. Every asset is
// handed to a holder, a scene object or a component; a bundle of which no living holder holds anything is closed within
// a second. It shares nothing with WorldMapAssetBundleManager.
class QorAssetLoader : public Component {
public:
    using Callback = std::function<void(Ref<Object>)>;

    // Calls back inside the call, unless GetAsync is busy with the same bundle; with null when something is missing.
    // T is a kind of asset, or Bundle for the bundle itself.
    template <class T>
    void Get(std::function<void(Ref<T>)> onLoaded, const std::string& url, Ref<Object> holder,
             const std::string& name) {
        const auto asT = [onLoaded](Ref<Object> object) {
            if (onLoaded) onLoaded(Cast<T>(object));
        };
        Get({0, url, holder, asT, &typeid(T), name});
    }
    // Requests are served one at a time, the lowest order first. A holder that is gone by then hears nothing.
    template <class T>
    void GetAsync(Callback onLoaded, const std::string& url, Ref<Object> holder, const std::string& name, int order) {
        GetAsync({order, url, holder, std::move(onLoaded), &typeid(T), name});
    }
    bool isDone() const { return _requestABCachingDataList.empty() && !_processingUrl; }
    void CheckLoader();

    Ref<Object> GetCachedObject(const std::string& url, Ref<Object> holder, const std::type_info& type,
                                const std::string& name) const;  // that this holder holds already
    // Keeps the bundle, unless one of this address is open, and counts the asset for the holder.
    void AddAssetBundle(const std::string& url, Owned<Bundle> bundle, Ref<Object> holder, Ref<Object> output,
                        const std::type_info& type, const std::string& name);

    void Release(Ref<GameObject> holder);  // all that it holds; bundles close with the next check
    void Release(const std::string& url);  // closes it, whatever is held
    // These close the bundle at once when nothing of it is held any more.
    void Release(const std::string& url, Ref<Object> holder);
    void Release(const std::string& url, Ref<Object> holder, Ref<Object> output);
    void GC();
    void Clear();  // forgets all requests and closes all bundles

    // Calls back at once when the file is there. A download that fails leaves no file.
    void Download(std::function<void()> onDone, const std::string& url);
    static bool SaveFile(const std::string& url, std::string_view bytes);
    static std::string GetFilePath(const std::string& url);

protected:
    QorAssetLoader() = default;
    void OnEnable() override;
    void OnDisable() override { _processingUrl.reset(); }  // its routines have ended
    void OnDestroy() override { CloseAll(); }

private:
    static constexpr double SECONDS_BETWEEN_CHECKS = 1;

    struct ABCacheData {
        int order;
        std::string url;
        Ref<Object> linkedObj;
        Callback callback;
        const std::type_info* outputType;
        std::string outputName;

        bool IsEquals(const ABCacheData& other) const;
    };

    void Get(ABCacheData request);
    void GetAsync(ABCacheData request);
    bool ServeFromCache(const ABCacheData& request);
    Routine LoadAsset(ABCacheData request);
    void LoadAssetDirect(const ABCacheData& request);
    Routine LoadAssetAsync(ABCacheData request);
    Ref<Bundle> Open(const std::string& url);
    void Retain(const ABCacheData& request, Ref<Object> output);
    void ServeEqualRequests(const ABCacheData& served, Ref<Object> output);
    void CloseIfUnused(const std::string& url);
    void CloseAll();
    Routine Co_CheckEverySecond();
    Routine Co_Download(std::function<void()> onDone, std::string url);

    OrderedMap<std::string, CachedData> _loadedCachedDataList;
    std::vector<ABCacheData> _requestABCachingDataList;
    std::optional<std::string> _processingUrl;  // of the request that is being served
};
