#pragma once

#include "ui/popup/QorPopup.h"

// Asks the player whether they would like to rate the game in the store. AppReview knows when.
class PopupAppReview : public QorPopup {
public:
    void OnYes();
    void OnLater() { Exit(); }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Button> BTN_yes;
};
