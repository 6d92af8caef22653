#pragma once

#include "ui/popup/QorPopup.h"

class Button;

// How the team's burrito grows, and what it brings.
class PopupTeamBurritoInfo : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
private:
    Ref<Button> BTN_close;
};
