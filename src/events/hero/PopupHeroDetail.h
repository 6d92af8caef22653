#pragma once

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// How the hero race works, and whether others see the player's name.
class PopupHeroDetail : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static std::string PageAddress();  // "" for none

    Ref<Image> IMG_check;
    Ref<Button> BTN_close, BTN_confirm, BTN_check_agree, BTN_see_detail;
    Ref<Label> TXT_title, TXT_confirm, TXT_content1, TXT_content2, TXT_see_detail;
    NameTick _myName;
};
