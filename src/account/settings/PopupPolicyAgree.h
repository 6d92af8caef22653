#pragma once

#include "ui/popup/QorPopup.h"

class Button;

// Asks a player who links an account to agree to the terms of service and the privacy policy.
// Not built: the two texts with their checks, and recording the agreement at the game server
class PopupPolicyAgree : public QorPopup {
public:
    enum class EParam { B_AGREE };  // the answer

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Button> _btnAgreeAll, _btnClose;
};
