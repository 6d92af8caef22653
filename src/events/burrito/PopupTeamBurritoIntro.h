#pragma once

#include "events/shared/InvitationPopup.h"
#include "events/shared/NextStage.h"

// Invites the player to a new race of their team. Its button leads to the next stage.
class PopupTeamBurritoIntro : public InvitationPopup {
protected:
    void PostClose() override { _nextStage.OnPopupClosed(); }

private:
    std::string Texts() const override { return "POPUP_TEAM_BURRITO_INTRO"; }
    void Accept() override { _nextStage.GoAtOnce(*this); }

    NextStage _nextStage;
};
