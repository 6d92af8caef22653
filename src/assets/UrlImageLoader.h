#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/DateTime.h"
#include "engine/values/OrderedMap.h"

class Sprite;
class Texture;
class UrlImageDataBase;

// Pictures from the network: of players, notices and offers. They are downloaded one at a time, and kept in memory and
// on the device. An address without a host lies in the content network; those of players are such, since they are kept.
//
//   UrlImageLoader::Instance().GetImage(address, gameObject, [](const std::string&, Ref<Texture> picture) { ... });
//   UrlImageLoader::Instance().ReturnToPool(address);            when it is no longer shown
class UrlImageLoader : public QORBehaviour {
public:
    using CompleteCallback = std::function<void(const std::string& address, Ref<Texture> picture)>;

    static UrlImageLoader& Instance();
    static bool hasInstance() { return bool(_instance); }

    UrlImageLoader();
    ~UrlImageLoader() override;

    // Only the first call counts. An empty folder stands for the save folder.
    void Init(const std::string& folder, Ref<Sprite> mask, Ref<Sprite> defaultPicture, std::int64_t expiryMilliseconds,
              std::int64_t missingRetryMilliseconds, int memoryCapacity, int diskCapacity);

    // The callback runs inside this call for a picture that is at hand, and with null when the device is offline or
    // the address failed a short while ago. It doesn't run when the download fails or the target has gone.
    // Every picture that it gets, other than the default one, is to be returned once.
    // With a download limit only about so many addresses wait, and the oldest are dropped: for lists that scroll.
    void GetImage(const std::string& address, Ref<GameObject> target, CompleteCallback onLoaded,
                  bool returnsDefaultFirst = false, int downloadLimit = 0, bool appliesMask = false);
    void ReturnToPool(const std::string& address);

    void CleanResource(bool savesDataBase);  // deletes the files that have expired or are too many
    void OnApplicationQuit() override;

    Ref<Texture> defaultTex;
    Ref<Sprite> defaultSp;

private:
    struct Held {
        Ref<Texture> picture;
        int references = 0;
    };
    struct CompleteCallbackSet {
        Ref<GameObject> target;
        CompleteCallback callback;
    };
    struct Request {
        std::string address;
        bool appliesMask;
    };

    bool IsInMemory(const std::string& address);
    bool LoadFromDisk(const std::string& address);
    void Serve(const std::string& address);

    void RegistDownloadUrl(Request request, int downloadLimit);
    void DownloadNext();
    Routine Co_Download(Request request);
    void Store(const std::string& address, Ref<Texture> picture, std::string_view png);
    void CheckMissingCachePool();

    static std::string FileNameOf(const std::string& address);
    std::string GetPath(const std::string& address) const { return _relPath + "/" + FileNameOf(address); }

    static constexpr double TIMEOUT_SECONDS = 15;

    std::unique_ptr<UrlImageDataBase> _db;  // null before Init
    std::string _relPath;
    double _timeNow = 0;  // milliseconds since 1970 at Init: all that one run uses is equally old
    std::vector<std::uint32_t> _mask;

    OrderedMap<std::string, Held> _memoryCachePool;
    int _memoryCacheCapacity = 0;
    OrderedMap<std::string, DateTime> _missingCachePool;  // when the download failed
    TimeSpan _missingSpan;

    OrderedMap<std::string, std::vector<CompleteCallbackSet>> _listenerList;
    std::deque<Request> _urlRequestQueue;
    bool _isDownloading = false;

    static inline Ref<UrlImageLoader> _instance;
};
