#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"
#include "engine/objects/Object.h"

class GameObject;
class Sprite;
class Texture;

// Pictures from the network, kept on the device.
// Not built: pictures from the network
class UrlImageLoader {
public:
    using CompleteCallback = std::function<void(const std::string& address, Ref<Texture> picture)>;

    static UrlImageLoader& Instance() { return Single<UrlImageLoader>(); }

    void Init(const std::string& /*savePath*/, Ref<Sprite> /*mask*/, Ref<Sprite> /*defaultPicture*/,
              std::int64_t /*localCacheExpiry*/, std::int64_t /*missingRetryMilliseconds*/, int /*memoryCapacity*/,
              int /*diskCapacity*/) {}

    // The callback gets none when there is no picture to be had.
    void GetImage(const std::string& address, Ref<GameObject> /*target*/, CompleteCallback onLoaded,
                  bool /*defaultFirst*/ = false, int /*downloadLimit*/ = 0, bool /*masked*/ = false) {
        if (onLoaded) onLoaded(address, nullptr);
    }
    void CleanResource(bool /*includingFiles*/) {}
    void ReturnToPool(const std::string& /*address*/) {}
};
