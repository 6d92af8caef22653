#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Confirms, with the date, that push messages were switched on or off, as the flag "isDisabled" says.
class PopupPushOnOff : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_confirm;
    Ref<Label> TXT_title, TXT_date, TXT_desc;
    Ref<GameObject> OBJ_on, OBJ_off;  // a bell that rings, and one that is struck out
};
