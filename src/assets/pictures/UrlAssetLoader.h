#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/objects/Component.h"

// Saves pictures from the network as PNG files, one for each StartDownload. A file is named after the end of its
// address, which comes from outside: so all lie in "url_assets" below the given folder, where nothing else does.
class UrlAssetLoader {
public:
    // The path is none when the download failed; the address too when none was waiting.
    using CompleteCallback = std::function<void(std::optional<std::string> url, std::optional<std::string> path)>;

    UrlAssetLoader(const std::string& folder, Ref<Component> runner, CompleteCallback onComplete);

    void RegistDownloadUrl(const std::string& url);
    void StartDownload();
    void Dispose() { _urlRequestStack.clear(); }

private:
    static Routine Co_Download(std::string url, std::string folder, CompleteCallback onComplete);

    std::string _relPath;
    Ref<Component> _mono;
    CompleteCallback _completeCallback;
    std::deque<std::string> _urlRequestStack;
};
