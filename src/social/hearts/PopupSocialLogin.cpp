/*
 * Turns each button into one step: close, share an invitation, or go to Facebook, where the state
 * of the connection decides between inviting friends and connecting first. The callback of Connect
 * leaves the popup and publishes a refresh for the heart box.
 */
#include "social/hearts/PopupSocialLogin.h"

#include "account/QorVXP.h"
#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "social/FacebookConnection.h"
#include "social/PopupHeartBox.h"

COMPONENT(PopupSocialLogin);

void PopupSocialLogin::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_facebook, BTN_share);
}

void PopupSocialLogin::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_share == &button) TryToShare();
    else if (BTN_facebook == &button) QorVXP::IsFacebookConnected() ? ShowFacebookFriendsList() : TryFacebookConnect();
}

void PopupSocialLogin::TryFacebookConnect() {
    FacebookConnection::Connect([self = Ref(this)] {
        // The popup may be gone by the time of this call; the message goes out either way.
        if (self) self->Exit();
        MessageBroker::Publish(PopupHeartBox::MessageEventOnRefreshed());
    });
}

void PopupSocialLogin::ShowFacebookFriendsList() { QorVXP::FacebookInvite(); }
void PopupSocialLogin::TryToShare() { QorVXP::ShareInvite(); }
