#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/objects/ComponentClasses.h"

// What the game knows of a popup class before one is made.
struct PopupAttribute {
    // The bars of the world map while the popup is on top. A popup that knows better overrides QorPopup::Bars.
    enum class EBars { AS_THEY_ARE, TOP_BAR, NO_BARS };
    using enum EBars;

    std::string local_path;  // of its template
    EBars bars = EBars::AS_THEY_ARE;
    bool first_state = false;  // opens only when no other popup is there

    static const PopupAttribute* Of(const std::type_info& popupType);  // null for a class that is no popup of the game

    // For popups that are not in the table of PopupAttribute.cpp.
    static void Add(std::string_view className, PopupAttribute attribute);
    static bool Enter(std::string_view className, const std::string& folder, EBars bars = AS_THEY_ARE,
                      bool first_state = false);
};

// Enters the popup of an event in its own source file, in place of COMPONENT. The template is
// "Prefabs/UI/Popup/Event/Punch/PopupPunch".
//
//   POPUP(PopupPunch, "Event/Punch", PopupAttribute::NO_BARS);
#define POPUP(Class, ...) \
    COMPONENT(Class);     \
    [[maybe_unused]] static const bool is##Class##Entered = PopupAttribute::Enter(#Class, __VA_ARGS__)
