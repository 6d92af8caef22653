#pragma once

#include <functional>

#include "ui/popup/SimplePopup.h"

// Keeps players who are too young from what the law forbids them.
// Not built: the age gate; everybody may go on
class PopupAgeGate {
public:
    static void CheckProcess(std::function<void(bool mayGoOn)> onChecked) { onChecked(true); }
    static bool IsUnderBasisAge() { return false; }
    static void ShowSoYoung(SimplePopup::Callback callback) { SimplePopup::Alert("POPUP_SO_YOUNG", callback); }
};
