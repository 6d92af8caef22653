#pragma once

#include <functional>
#include <string>

#include "engine/platform/Device.h"

// Shows a page of the web.
// Not built: the popup; the page opens in the player's browser
class PopupWebView {
public:
    static void OpenPopup(const std::string& url, bool /*isTopLayer*/, std::function<void()> onClosed) {
        Device::OpenAddress(url);
        if (onClosed) onClosed();
    }
};
