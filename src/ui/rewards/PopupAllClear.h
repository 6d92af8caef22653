#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Tells the player that they have cleared every stage there is, and offers the update when a newer game has more.
class PopupAllClear : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> _btnYes, _btnLater, _btnConfirm;
    Ref<Label> _textDesc;
};
