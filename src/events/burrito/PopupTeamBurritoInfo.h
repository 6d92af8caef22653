#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// How the team's burrito grows, and what it brings.
class PopupTeamBurritoInfo : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> TXT_title, TXT_upper_tip1, TXT_lower_tip1;
    Ref<Button> BTN_close;
};
