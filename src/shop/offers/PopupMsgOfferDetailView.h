#pragma once

#include "ui/popup/QorPopup.h"

// Explains how the jukebox comes together.
class PopupMsgOfferDetailView : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
};
