#pragma once

#include <functional>

#include "ui/popup/SimplePopup.h"

// Keeps players who are too young from what the law forbids them. A feature with an age limit begins with
//
//   PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ACCOUNT, [](bool mayGoOn) { ... });
class PopupAgeGate {
public:
    enum class EReason { ADVERT, SHARING, ACCOUNT };

    // Asks for the age of a player who hasn't told it, and why. It also tells one who is too young.
    static void CheckProcess(EReason reason, std::function<void(bool mayGoOn)> onChecked);

    // Both are false while their age is unknown.
    static bool IsUnderBasisAge();
    static bool IsOverBasisAge();  // or just as old

    static void ShowSoYoung(SimplePopup::Callback callback);
};
