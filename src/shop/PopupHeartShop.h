#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// Sells hearts.
// Not built: the shops
class PopupHeartShop : public QorPopup {
public:
    enum class EParam { C_FROM_POPUP };  // a std::function<void()>, run after a purchase

    void OnButtonEvent(Button&) override { Exit(); }
};

inline const bool knowsPopupHeartShop = ComponentClasses::Add<PopupHeartShop>("PopupHeartShop");
