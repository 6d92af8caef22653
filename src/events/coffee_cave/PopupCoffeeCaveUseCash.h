#pragma once

#include <memory>

#include "data/statics/events/CoffeeCave.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;

// Offers a coffee without a bean, or clean cups at once, for cash.
class PopupCoffeeCaveUseCash : public QorPopup {
public:
    enum class EParam {
        raceId,    // an int
        type,      // an EType: buy_wash for clean cups, else that of the coffee
        callback,  // the answer: true when the player has got it
        noCash,    // the answer: true when they lack cash, and want to buy some
    };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    using EType = ServerStatics::CoffeeCave::EType;

    std::shared_ptr<ServerStatics::CoffeeCave> FindPrice() const;  // null when the table has none
    void Buy();

    Ref<Image> IMG_icon;
    Ref<Label> TXT_title, TXT_content, TXT_cash;
    Ref<Button> BTN_useCash, BTN_close;
    bool _isWashType = false;
    int _race_id = 0, _cash = 0;
    EType _type{};
};
