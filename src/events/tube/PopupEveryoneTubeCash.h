#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Sells a run while the next free one isn't ready, and goes by itself when it is. The answer "game_start" is true when
// the run is prepared and paid.
class PopupEveryoneTubeCash : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Routine Co_Price();
    void OnConfirm();
    void Pay();

    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_confirm;
    int _currentCashAmount = 0;  // the price shown now
};
