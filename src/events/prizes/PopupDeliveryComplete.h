#pragma once

#include "ui/popup/QorPopup.h"

// Tells the winner of a prize that the server has their address.
class PopupDeliveryComplete : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
};
