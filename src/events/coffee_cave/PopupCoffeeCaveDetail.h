#pragma once

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;

// How the coffee race works, on six cards, and the tick that shows the player's name to others.
class PopupCoffeeCaveDetail : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Image> IMG_show_profile;
    Ref<Button> BTN_show_profile, BTN_close;
    NameTick _myName;
};
