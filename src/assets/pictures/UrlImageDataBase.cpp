/*
 * Keeps two maps by address: one says in which file a picture lies and since when, the other when
 * the address was last asked for. The constructor fills both from one file, and Save writes both
 * back. Registering and asking change only memory, so the owner has to call Save afterwards. To
 * clean up, pass the result of GetWillDestroyList to DeleteResource, which forgets the entries but
 * leaves the picture files alone.
 */
#include "assets/pictures/UrlImageDataBase.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "ui/popup/SimplePopup.h"

void UrlAssetModelResourceInfo::Describe(Fields& field) { FIELDS(field, url, fileName, created); }

void UrlAssetModelUrlCacheInfo::Describe(Fields& field) { FIELDS(field, url, accessTime); }

UrlImageDataBase::UrlImageDataBase(const std::string& folder, double expiryMilliseconds, int capacity)
    : _savePath(folder + "/" + Crypto::Md5Hex("URL_ASSET_DATAS")),
      _expiredTime(expiryMilliseconds),
      _cacheCapacity(capacity) {
    LoadFromFile();
}

void UrlImageDataBase::RegistResource(const std::string& url, const std::string& fileName, double now) {
    _resourceDic.Set(url, {url, fileName, Text::From(now)});
    _cacheDic.Set(url, {url, Text::From(now)});
}

std::optional<std::string> UrlImageDataBase::GetResourceFileName(const std::string& url, double now) {
    // The use is noted before the lookup, so addresses without a picture get an entry too, and the
    // second map can be longer than the first.
    _cacheDic.Set(url, {url, Text::From(now)});
    const auto* picture = _resourceDic.Find(url);
    if (!picture || IsExpired(*picture, now)) return std::nullopt;
    return picture->fileName;
}

void UrlImageDataBase::DeleteOthersOfFile(const std::string& url, const std::string& fileName) {
    // Collected first, because removing entries inside the loop would change the map it walks
    // through.
    std::vector<std::string> others;
    for (const auto& [other, picture] : _resourceDic)
        if (other != url && picture.fileName == fileName) others.push_back(other);
    if (!others.empty()) DeleteResource(others, true);
}

bool UrlImageDataBase::IsExpired(const UrlAssetModelResourceInfo& picture, double now) const {
    // A time that can't be read counts as 0. With a creation time of 1000 and an expiry of 500,
    // the picture is still good at 1500 and expired at 1501.
    return Text::ParseDouble(picture.created).value_or(0) + _expiredTime < now;
}

std::vector<std::string> UrlImageDataBase::GetWillDestroyList(double now) const {
    std::vector<std::string> urls;
    for (const auto& [url, picture] : _resourceDic)
        if (IsExpired(picture, now)) urls.push_back(url);

    auto uses = ComposeCacheList();
    // Newest first. The times are compared as texts, which gives the order of the numbers as long
    // as they have equally many digits before any point.
    std::ranges::stable_sort(uses, std::greater(), &UrlAssetModelUrlCacheInfo::accessTime);
    // With a capacity of 2 and uses at 9, 8 and 7, only the one at 7 is listed. Addresses without
    // a picture take up places but aren't listed themselves. An expired picture beyond the
    // capacity is listed by both steps.
    for (int place = _cacheCapacity; place < int(uses.size()); ++place)
        if (HasResource(uses[place].url)) urls.push_back(uses[place].url);
    return urls;
}

void UrlImageDataBase::DeleteResource(const std::vector<std::string>& urls, bool saves) {
    for (const std::string& url : urls) {
        _resourceDic.Remove(url);
        _cacheDic.Remove(url);
    }
    // Without saves the change stays in memory until the next Save, so several changes can share
    // one write.
    if (saves) Save();
}

std::vector<UrlAssetModelUrlCacheInfo> UrlImageDataBase::ComposeCacheList() const {
    std::vector<UrlAssetModelUrlCacheInfo> uses;
    for (const auto& [url, use] : _cacheDic) uses.push_back(use);
    return uses;
}

// The file

void UrlImageDataBase::LoadFromFile() {
    if (!Files::Exists(_savePath)) return;
    if (Parse(Json::FromBinary(Files::Read(_savePath).value_or("")))) return;
    Files::Remove(_savePath);
    Log::Error("[UrlImage Error] 캐싱 파일 깨져서 제거.");
}

bool UrlImageDataBase::Parse(const Json& file) {
    if (!file.IsObject()) return false;
    // The file holds plain lists, so each key is taken from the entry's own url. Set returns the
    // new record, which FromJson then fills in place.
    for (const Json entry : file["resourceDic"].Items()) FromJson(entry, _resourceDic.Set(entry["url"].View(), {}));
    for (const Json entry : file["cacheList"].Items()) FromJson(entry, _cacheDic.Set(entry["url"].View(), {}));
    return true;
}

Json UrlImageDataBase::ToJsonClass() const {
    Json pictures = Json::Array();
    for (const auto& [url, picture] : _resourceDic) pictures.Add(ToJson(picture));
    return Json::Object().Set("resourceDic", pictures).Set("cacheList", ToJson(ComposeCacheList()));
}

// Whoever ended the game on a full disk would lose what else waits to be written.
void UrlImageDataBase::Save() const {
    if (Files::Write(_savePath, ToJsonClass().ToBinary())) return;
    SimplePopup::Alert("DEVICE_OUT_OF_SPACE", {}, "", false, PopupSimple::ESoundType::fail);
}
