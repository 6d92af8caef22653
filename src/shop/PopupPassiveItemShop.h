#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// Sells a booster.
// Not built: the shops
class PopupPassiveItemShop : public QorPopup {
public:
    enum class EParam { ITEM_ID, OPEND_BY_RESTART_POPUP };

    static constexpr const char *CLOSED_BY = "CLOSED_BY", *CLOSED_BY_NOT_ENOUGH_CASH = "CLOSED_BY_NOT_ENOUGH_CASH";

    static constexpr const char* CLOSED_BY_CLOSE_BUTTON = "CLOSED_BY_CLOSE_BUTTON";

    void OnButtonEvent(Button&) override {
        SetParam(CLOSED_BY, std::string(CLOSED_BY_CLOSE_BUTTON));
        Exit();
    }
};

inline const bool knowsPopupPassiveItemShop = ComponentClasses::Add<PopupPassiveItemShop>("PopupPassiveItemShop");
