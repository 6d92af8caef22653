#pragma once

#include <functional>
#include <memory>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
class Skeleton;
class Sprite;
class Texture;
namespace ServerStatics {
struct Payment;
struct SpecialOfferHvn;
}  // namespace ServerStatics

// Sells a special offer, or gives it if it is free. It shows coins and up to three items, or a picture from the
// content network.
class PopupSpecialOffer : public QorPopup {
public:
    static constexpr const char* OFFER = "specialOfferData";  // a std::shared_ptr<ServerStatics::SpecialOfferHvn>

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void OnDestroy() override;

private:
    void SetContents();
    void SetItems();
    void SetCdnImage();
    void ShowPicture(Ref<Texture> picture);

    void Purchase();
    void PurchaseFreeItem(std::function<void(bool isTaken)> onDone);
    void OnBought();

    Ref<GameObject> OBJ_Default, OBJ_Type0Container, OBJ_Type1Container, OBJ_ItemContainer, OBJ_DiscountPercent;
    Ref<GameObject> OBJ_Cdn;
    Ref<Image> IMG_background, IMG_CdnImage;
    Ref<Button> BTN_confirm, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_itemCountType0, TXT_itemCountType1, TXT_saleRatio, TXT_title, TXT_newPrice;
    Ref<Label> TXT_currencyMarkNewPrice, TXT_app_info;
    Ref<Skeleton> _spineCharacter;

    std::shared_ptr<ServerStatics::Payment> _payment;
    std::shared_ptr<ServerStatics::SpecialOfferHvn> _offerData;
    Ref<Sprite> _picture;          // null until it is loaded
    bool _buttonTouchable = true;  // no purchase is under way
};
