#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

// What the game knows of a popup class before one is made.
struct PopupAttribute {
    // The bars of the world map while the popup is on top. A popup that knows better overrides QorPopup::Bars.
    enum class EBars { AS_THEY_ARE, TOP_BAR, NO_BARS };

    std::string local_path;  // of its template
    EBars bars = EBars::AS_THEY_ARE;
    bool first_state = false;  // opens only when no other popup is there

    static const PopupAttribute* Of(const std::type_info& popupType);  // null for a class that is no popup of the game

    // For popups that are not part of the game itself, such as those of tests.
    static void Add(std::string_view className, PopupAttribute attribute);
};
