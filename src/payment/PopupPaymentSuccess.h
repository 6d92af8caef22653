#pragma once

#include "ui/popup/QorPopup.h"

class Skeleton;

// Tells the player that a purchase went through.
class PopupPaymentSuccess : public QorPopup {
public:
    // With this parameter the counters of hearts and coins stay above the popup, so that the player sees them change.
    static constexpr const char* BUY_HEART = "buy_heart";

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Skeleton> m_spine;
};
