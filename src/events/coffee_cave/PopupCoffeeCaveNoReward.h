#pragma once

#include "ui/popup/QorPopup.h"

class Label;

// The race is over, and the player's place, an int under "rank", has no prize.
class PopupCoffeeCaveNoReward : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> TXT_result;
};
