#pragma once

#include <functional>
#include <memory>

#include "shop/offers/OfferPopup.h"

class Image;
namespace ServerStatics {
struct SpecialOfferHvn;
}

// Sells a special offer, or gives it if it is free. It shows coins and up to three items, or a picture from the
// content network.
class PopupSpecialOffer : public OfferPopup {
public:
    static constexpr const char* OFFER = "specialOfferData";  // a std::shared_ptr<ServerStatics::SpecialOfferHvn>

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

    ScheduledOffer& Schedule() const override;
    ServerStatics::EWorldBannerId Banner() const override {
        return ServerStatics::EWorldBannerId::BANNER_ID_SPECIAL_OFFER;
    }
    void OpenWithdrawalPage() const override;
    void Pay(std::function<void(bool isBought)> onDone) override;
    void NoteBought() override;

private:
    void SetContents();
    void SetItems();

    void PurchaseFreeItem(std::function<void(bool isTaken)> onDone);

    Ref<GameObject> OBJ_Default, OBJ_Type0Container, OBJ_Type1Container, OBJ_ItemContainer, OBJ_DiscountPercent;
    Ref<GameObject> OBJ_Cdn;
    Ref<Image> IMG_background, IMG_CdnImage;
    Ref<Label> TXT_itemCountType0, TXT_itemCountType1, TXT_saleRatio, TXT_app_info;

    std::shared_ptr<ServerStatics::SpecialOfferHvn> _offerData;
};
