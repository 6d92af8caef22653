/*
 * Keeps addresses waiting in a queue, and with each StartDownload takes the oldest and runs a
 * routine for it on the given component. The routine fetches, decodes, writes a PNG and then
 * reports through the callback. Nothing starts the next address by itself: that takes another
 * StartDownload.
 */
#include "assets/pictures/UrlAssetLoader.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/network/HttpRequest.h"

UrlAssetLoader::UrlAssetLoader(const std::string& folder, Ref<Component> runner, CompleteCallback onComplete)
    : _relPath(folder + "/url_assets"), _mono(runner), _completeCallback(std::move(onComplete)) {}

void UrlAssetLoader::RegistDownloadUrl(const std::string& url) {
    if (std::ranges::find(_urlRequestStack, url) == _urlRequestStack.end()) _urlRequestStack.push_back(url);
}

void UrlAssetLoader::StartDownload() {
    if (_mono && !_urlRequestStack.empty()) {
        std::string url = std::move(_urlRequestStack.front());
        _urlRequestStack.pop_front();
        // The routine is static and gets its own folder and callback, so it touches no member of
        // the loader while it waits.
        _mono->StartRoutine(Co_Download(std::move(url), _relPath, _completeCallback));
    } else if (_completeCallback) {
        _completeCallback(std::nullopt, std::nullopt);
    } else {
        Log::Info("[UrlAssetLoader] not asigned completeCallback.");
    }
}

Routine UrlAssetLoader::Co_Download(std::string url, std::string folder, CompleteCallback onComplete) {
    // "a/b.png?v=2" becomes "a/b.png" and then "b.png". Without a slash, rfind gives npos, and
    // npos + 1 is 0, so the whole text stays.
    const std::string withoutQuery = url.substr(0, url.find_first_of("?#"));
    const std::string name = withoutQuery.substr(withoutQuery.rfind('/') + 1);
    std::optional<std::string> saved;
    // An address that ends in a slash leaves an empty name.
    if (name.empty() || name == "." || name == "..") {
        Log::Warning("[UrlAssetLoader] This address names no file: " + url);
    } else {
        HttpRequest request(url);
        request.Send();
        co_await Until([&request] { return request.IsDone(); });
        if (const auto picture = request.IsSuccess() ? Texture::Decode(request.Body()) : nullptr) {
            const std::string path = folder + "/" + Files::SafeName(name);
            if (Files::Write(path, picture->EncodePng())) saved = path;
            Resources::Unload(picture);
        }
    }
    if (onComplete) onComplete(url, saved);
}
