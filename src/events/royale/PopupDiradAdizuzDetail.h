#pragma once

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// How the lantern show works, and whether others see the player's name.
class PopupDiradAdizuzDetail : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static std::string PageAddress();  // "" for none

    Ref<Image> IMG_check;
    Ref<Button> BTN_close, BTN_confirm, BTN_check_agree, BTN_see_detail;
    Ref<Label> TXT_title, TXT_detail1, TXT_detail2, TXT_check_agree, TXT_see_detail, TXT_confirm;
    NameTick _myName;
};
