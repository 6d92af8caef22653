#pragma once

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// How the ranking works, with a picture of its prizes from the content network, and the tick that hides the player's
// name from others.
class PopupHighLevelInfo : public QorPopup {
public:
    static constexpr const char* IMG_URL = "img_url";  // the address of the picture

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Image> IMG_reward, IMG_check;
    Ref<Button> BTN_close, BTN_check_agree;

    NameTick _myName;
};
