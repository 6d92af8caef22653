#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// Sells a booster.
// Not built: the shops
class PopupPassiveItemShop : public QorPopup {
public:
    enum class EParam { ITEM_ID, OPEND_BY_RESTART_POPUP };

    static constexpr const char *CLOSED_BY = "CLOSED_BY", *CLOSED_BY_NOT_ENOUGH_CASH = "CLOSED_BY_NOT_ENOUGH_CASH";

    void OnButtonEvent(Button&) override { Exit(); }
};

inline const bool knowsPopupPassiveItemShop = ComponentClasses::Add<PopupPassiveItemShop>("PopupPassiveItemShop");
