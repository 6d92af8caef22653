#pragma once

#include <memory>

#include "ui/popup/QorPopup.h"

class Button;
class Label;
namespace ServerStatics {
struct PermanentEvent;
}

// Invites to a new coffee race, once for each. Its button leads into the cellar.
class PopupCoffeeCaveStart : public QorPopup {
public:
    enum class E_PHASE { PLAYING, REWARD, END };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Routine Co_Timer();
    void ChangePhase(E_PHASE phase);

    Ref<Label> TXT_enter, TXT_remainTime;
    Ref<Button> BTN_enter, BTN_close;
    std::shared_ptr<const ServerStatics::PermanentEvent> _eventData;  // null when there is no race any more
    E_PHASE _phase = E_PHASE::PLAYING;
};
