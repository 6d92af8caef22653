#pragma once

#include <functional>
#include <memory>

#include "data/Clocks.h"
#include "data/statics/world/WorldmapBanner.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class ScheduledOffer;
class Skeleton;
namespace ServerStatics {
struct Payment;
}

// Sells the product of one offer for as long as its round runs. Once it is bought, the offer's banner leaves the map
// and the popup closes; also when an order of earlier times arrives while it is open.
class OfferPopup : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    bool SetProduct(int paymentId);  // false when the shop doesn't have it; then the popup leaves
    void ShowPrice();

    virtual ScheduledOffer& Schedule() const = 0;
    virtual ServerStatics::EWorldBannerId Banner() const = 0;
    virtual void OpenWithdrawalPage() const;
    virtual void Pay(std::function<void(bool isBought)> onDone);
    virtual void NoteBought();

    Ref<Label> TXT_title;
    Ref<Skeleton> _spineCharacter;
    std::shared_ptr<ServerStatics::Payment> _payment;

private:
    bool IsOver() const;
    void TellThatItIsOver();
    void Purchase();
    void OnBought();

    Ref<Button> BTN_confirm, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_newPrice, TXT_currencyMarkNewPrice;
    RoundTime _endTime;            // RoundTime() without a round
    bool _buttonTouchable = true;  // no purchase is under way
};
