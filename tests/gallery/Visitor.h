#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Headless.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/objects/GameObject.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

// The clock and the hand of whoever walks through the gallery.
struct Visitor : Headless {
    using Headless::Frames;
    using Headless::TapAtOnce;
    using Headless::Wait;
    using Headless::WaitUntil;

    template <class Popup> static void Show(Parameters param = nullptr) {
        PopupManager::Instance().Show<Popup>(std::move(param));
    }
    static Ref<QorPopup> Top() { return PopupManager::Instance().topPopup(); }
    static Ref<QorPopup> AwaitPopup(const std::type_info& popupType);  // on top and open; null when it doesn't come

    static void Press(std::string_view buttons);  // waits until they can reach one of these names, separated by blanks
    static void Write(std::string_view field, std::string text);
    static void HangBanners(const std::vector<ServerStatics::EWorldBannerId>& banners);  // no others on the map
    static void AwaitScene(std::string_view scene);  // until the loading screen has gone

    // A popup or a panel. They try the back key, the usual buttons and a tap on the middle; then it is taken away.
    static bool Leave(Ref<Component> shown);
    // All popups, with those that follow them, until none has come for so long. Gives up when there is no end to them.
    static void LeaveAll(double secondsOfQuiet);
};
