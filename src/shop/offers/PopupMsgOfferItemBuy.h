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

// A part of the jukebox that is sold, with what comes along.
class PopupMsgOfferItemBuy : public QorPopup {
public:
    enum class EPARAM {
        item_index,    // the part, from 2
        buy_success,   // the answer: the player has it
        msgOfferInfo,  // a std::shared_ptr<ServerStatics::MsgSpecialOffer>
    };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void ShowProduct();

    void Begin();  // looks whether the part can be had, and buys it
    void Purchase();
    void OnBought();
    void Finish(const std::string& rewards);

    Ref<Image> IMG_reward;
    Ref<Button> BTN_buy, BTN_close;
    Ref<Label> TXT_content, TXT_title, TXT_price, TXT_currency;

    std::shared_ptr<ServerStatics::MsgSpecialOffer> _mso;
    std::shared_ptr<ServerStatics::Payment> _paymentInfo;
    int _part = 0;
    bool _isBusy = false;
};
