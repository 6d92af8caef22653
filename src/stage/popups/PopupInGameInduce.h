#pragma once

#include <memory>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
namespace ServerStatics {
struct FailItemOffer;
struct ItemPackage;
}  // namespace ServerStatics

// Offers a booster for the next try of a lost stage: one that the player owns, or a package to buy.
class PopupInGameInduce : public QorPopup {
public:
    enum class EParam { TARGET };  // a std::shared_ptr<ServerStatics::FailItemOffer>
    enum class EType { USE_OWN_ITEM, BUY_ITEM, BUY_DISCOUNTED_ITEM };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Routine Co_SetSlicedImage();
    void SetData();
    void Refresh();  // the player may get the booster elsewhere meanwhile
    void SetType();
    void SetContents();
    void SetButtonText();
    void LogOffer() const;

    void PurchaseItem();
    void OnPurchased();
    void EquipAndClose();

    Ref<Image> IMG_itemImage, IMG_freeFerrow;
    Ref<Button> BTN_close, BTN_use, BTN_buy;
    Ref<Label> TXT_title, TXT_itemCount, TXT_price, TXT_oldPrice, TXT_discountedPrice;

    std::shared_ptr<ServerStatics::FailItemOffer> _targetOffer;
    std::shared_ptr<ServerStatics::ItemPackage> _targetItemPackage;
    int _itemId = 0, _itemCount = 0;  // the package's first item
    EType _type = EType::USE_OWN_ITEM;
};
