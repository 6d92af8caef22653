#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Says that the game server can't be reached, and asks whether to try again. With a text of its own it is the notice
// of a feature that needs the network.
class PopupNetworkUnavailable : public QorPopup {
public:
    enum class EParam {
        B_EXIT_BTN_ENABLED,  // whether there is a cross; there is when this is missing
        B_IS_RETRY,          // the answer: true for the button, false for the cross
        S_DESCRIPTION,
    };

    void OnButtonEvent(Button& button) override;
    void OnRetry(bool isRetry);

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_Confirm, BTN_close;
    Ref<Label> TXT_desc;
};
