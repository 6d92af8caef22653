#pragma once

#include "events/shared/InvitationPopup.h"

// Invites the player to Lantern Wood, and takes them there.
class PopupHalloween19Intro : public InvitationPopup {
    std::string Texts() const override { return "POPUP_HALLOWEEN_INTRO"; }
    void Accept() override;
};
