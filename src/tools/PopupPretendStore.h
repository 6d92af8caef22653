#pragma once

#include "tools/PretendStore.h"
#include "ui/popup/QorPopup.h"

class Label;

// The pretend store's screen: it says that no money moves, and lets a developer choose how the purchase ends.
class PopupPretendStore : public QorPopup {
public:
    enum class EParam { TITLE, PRICE, OUTCOME };  // two texts, and the answer: a PretendStore::EOutcome

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void Answer(PretendStore::EOutcome outcome);

    Ref<Button> BTN_close, BTN_cancel, BTN_buy, BTN_fail, BTN_lose, BTN_forge;
    Ref<Label> TXT_product, TXT_price;
};
