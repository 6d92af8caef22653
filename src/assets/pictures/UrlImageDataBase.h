#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

class Fields;

// Times in these records are the decimal texts of milliseconds since 1970.
struct UrlAssetModelResourceInfo {
    std::string url, fileName, created;
    void Describe(Fields& field);
};

struct UrlAssetModelUrlCacheInfo {
    std::string url, accessTime;
    void Describe(Fields& field);
};

// Knows which pictures from the network are on the device, since when, and when each was last asked for.
class UrlImageDataBase {
public:
    // Reads its file in the folder; an unreadable one is deleted.
    UrlImageDataBase(const std::string& folder, double expiryMilliseconds, int capacity);

    void RegistResource(const std::string& url, const std::string& fileName, double now);
    bool HasResource(const std::string& url) const { return _resourceDic.Has(url); }
    // None for an unknown or expired picture. Counts as a use.
    std::optional<std::string> GetResourceFileName(const std::string& url, double now);
    // File names are short hashes, and several addresses can have the same: before a file is written, all that lead
    // to it are forgotten.
    void DeleteOthersOfFile(const std::string& url, const std::string& fileName);

    // The expired ones, then those that were used longest ago and are beyond the capacity.
    std::vector<std::string> GetWillDestroyList(double now) const;
    void DeleteResource(const std::vector<std::string>& urls, bool saves);

    void Save() const;  // when the device is full the player is told
    Json ToJsonClass() const;

private:
    void LoadFromFile();
    bool Parse(const Json& file);
    std::vector<UrlAssetModelUrlCacheInfo> ComposeCacheList() const;
    bool IsExpired(const UrlAssetModelResourceInfo& picture, double now) const;

    std::string _savePath;
    double _expiredTime;
    int _cacheCapacity;
    OrderedMap<std::string, UrlAssetModelResourceInfo> _resourceDic;
    OrderedMap<std::string, UrlAssetModelUrlCacheInfo> _cacheDic;
};
