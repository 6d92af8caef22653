#pragma once

#include "ui/popup/QorPopup.h"

class Label;

// Tells the player that a mission costs more stars than they have, and leads to the next stage, where they earn one.
class PopupNotEnoughNormalJuice : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_title, TXT_content, TXT_confirm;
};
