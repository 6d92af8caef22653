#pragma once

#include <memory>

#include "ui/popup/QorPopup.h"

class Button;
class Label;
namespace ServerStatics {
struct PermanentEvent;
}

// Invites the player to a new race of their team. Its button leads to the next stage.
class PopupTeamBurritoIntro : public QorPopup {
public:
    using Event = std::shared_ptr<const ServerStatics::PermanentEvent>;
    static constexpr const char* EVENT = "event";  // the race, an Event

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    Routine Co_RemainTime(Event event);

    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_title, TXT_content, TXT_confirm, TXT_remainTime;
    bool _isEventRunning = true;
    bool _isHighLevel = false;  // the button led to the ranking after the last stage
};
