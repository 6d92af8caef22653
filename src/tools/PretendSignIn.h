#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// The publishing platform's sign-in screen in developers' builds. It offers a few accounts of each kind, the same on
// every device, so that a player who has linked one can be fetched back with --player.
class PretendSignIn : public QorPopup {
public:
    enum class EParam { KIND, ACCOUNT };  // the text key of the kind of account; the answer, unless they cancel

    // Also friends at Facebook, coupons that the game server knows, and a notice in the place of all other pages, those
    // in the browser too.
    static void Install();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_close;
    Ref<Label> TXT_desc;
};
