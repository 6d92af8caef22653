#pragma once

#include "ui/popup/QorPopup.h"

// Tells the player that a mission costs more stars than they have, and leads to the next stage, where they earn one.
class PopupNotEnoughNormalJuice : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PostOpen() override;

private:
    Routine Co_CloseBelowTheNext();

    Ref<Button> BTN_close, BTN_confirm;
};
