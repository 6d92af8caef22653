#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// Offers another quest for cash.
class PopupQuillonQuestRefresh : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void Buy();
    static void OpenCashShopPopup();

    Ref<Button> BTN_close, BTN_buy;
    Ref<Label> TXT_price;
    int price = 0;
};
