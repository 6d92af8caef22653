/*
 * Declares a popup that fills its title, sale texts, pictures, character and item slots from a
 * single offer row held in _offerData. It plugs into OfferPopup through overrides that describe
 * its fields, prepare it before it opens and name its schedule and banner.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "shop/offers/OfferPopup.h"

class Image;
namespace ServerStatics {
// A forward declaration is enough for the shared_ptr below; code that reads the row's fields needs
// the full type.
struct BriefSpecialOffer;
}

// Sells a brief offer: coins and up to three items. Its row says how it looks, see BriefOfferLook.h.
class PopupBriefSpecialOffer : public OfferPopup {
public:
    static constexpr const char* OFFER = "offerData";  // a std::shared_ptr<ServerStatics::BriefSpecialOffer>

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    ScheduledOffer& Schedule() const override;
    ServerStatics::EWorldBannerId Banner() const override {
        return ServerStatics::EWorldBannerId::BANNER_ID_BRIEF_SPECIAL_OFFER;
    }

private:
    void SetTitleText();
    void SetSaleText();
    void SetContentsImages();
    void SetSpineCharacter(const std::string& name, Vector2 shift);
    static void SetExtraImage(Image& image, std::string_view pictures);
    void SetItems();

    Ref<Label> TXT_SalePercent, TXT_CashCount;
    Ref<Image> IMG_title, IMG_ExtraImageLeftTop, IMG_ExtraImageRightTop, IMG_ExtraImageLeftBottom;
    std::vector<Ref<GameObject>> OBJ_Items;  // left, middle, right
    std::vector<Ref<Image>> IMG_Items;
    std::vector<Ref<Label>> TXT_ItemCounts;

    std::shared_ptr<ServerStatics::BriefSpecialOffer> _offerData;
};
