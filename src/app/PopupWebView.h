#pragma once

#include <functional>
#include <string>

#include "engine/platform/Device.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Shows a page of the web.
// Not built: the popup; the page opens in the player's browser
class PopupWebView : public QorPopup {
public:
    enum class EParam { S_URL, S_JAVASCRIPT, S_JAVASCRIPT_FUNCTION };

    static bool IsNotSupportedOS() { return true; }
    static void OpenPopup(const std::string& url, bool /*isTopLayer*/, std::function<void()> onClosed) {
        Device::OpenAddress(url);
        if (onClosed) onClosed();
    }
};

inline const bool isPopupWebViewUnbuilt = UnbuiltPopup::Add(typeid(PopupWebView));
