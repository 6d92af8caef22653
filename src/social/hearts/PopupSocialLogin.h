#pragma once

#include "ui/popup/QorPopup.h"

class Button;

// Where players without friends find some: with their Facebook account, or by an invitation that they share.
class PopupSocialLogin : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    void TryFacebookConnect();
    static void ShowFacebookFriendsList();  // an invitation through Facebook
    static void TryToShare();

    Ref<Button> BTN_close, BTN_facebook, BTN_share;
};
