#pragma once

#include "data/statics/events/PermanentEvent.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Invites the player to Lantern Wood. Its parameter "event" is the round that runs, a ServerStatics::PermanentEvent.
class PopupHalloween19Intro : public QorPopup {
public:
    void OnButtonEvent(Button& inButton) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Routine Co_Timer(ServerStatics::PermanentEvent event);

    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_confirm, TXT_title, TXT_content, TXT_remainTime;
    bool isEvent = true;  // false once the round is over
};
