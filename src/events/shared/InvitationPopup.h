#pragma once

#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Invites the player to an event's round, and says how long it lasts. Once it is over, every button only closes.
class InvitationPopup : public QorPopup {
public:
    static constexpr const char* EVENT = "event";  // the round, a ServerStatics::PermanentEvent

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    virtual std::string Texts() const = 0;  // "POPUP_REGATTA_INTRO" for its _TITLE, _CONTENT and _CONFIRM
    virtual void Accept() = 0;

    void PrevOpen() override;

private:
    Routine Co_Timer();

    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_title, TXT_content, TXT_confirm, TXT_remainTime;
    bool _isRunning = true;
};
