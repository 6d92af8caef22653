#pragma once

#include <memory>
#include <string>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
namespace ServerStatics {
struct MsgSpecialOffer;
struct Payment;
}  // namespace ServerStatics

// One part of the jukebox: the first is a gift, the others are sold.
class PopupMsgOfferItemBuy : public QorPopup {
public:
    enum class EPARAM {
        item_index,    // the part, from 1
        buy_success,   // the answer: the player has it
        msgOfferInfo,  // a std::shared_ptr<ServerStatics::MsgSpecialOffer>
    };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void ShowGift();
    void ShowProduct();

    void Begin();  // looks whether the part can be had, and takes or buys it
    void TakeGift();
    void Purchase();
    void OnBought();
    void Finish(const std::string& rewards);

    Ref<Image> IMG_reward;
    Ref<Button> BTN_confirm, BTN_buy, BTN_close;
    Ref<Label> TXT_content, TXT_title, TXT_confirm, TXT_price, TXT_currency;

    std::shared_ptr<ServerStatics::MsgSpecialOffer> _mso;
    std::shared_ptr<ServerStatics::Payment> _paymentInfo;  // null for the gift
    int _part = 0;
    bool _isBusy = false;
};
