#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;
class RectTransform;

// Tells what teams are and who plays in them, and asks the player to agree to their rules. The home of the teams comes
// after that.
class PopupTeamIntro : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void Agree();

    Ref<Label> TXT_content1, TXT_content2;
    Ref<RectTransform> RT_content;  // scrolls
    Ref<Button> BTN_confirm, BTN_close;
};
