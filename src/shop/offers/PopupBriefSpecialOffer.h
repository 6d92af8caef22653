#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
class Skeleton;
namespace ServerStatics {
struct BriefSpecialOffer;
struct Payment;
}  // namespace ServerStatics

// Sells a brief offer: coins and up to three items. Its row says how it looks, see BriefOfferLook.h.
class PopupBriefSpecialOffer : public QorPopup {
public:
    static constexpr const char* OFFER = "offerData";  // a std::shared_ptr<ServerStatics::BriefSpecialOffer>

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetTitleText();
    void SetSaleText();
    void SetContentsImages();
    void SetSpineCharacter(const std::string& name, Vector2 shift);
    static void SetExtraImage(Image& image, std::string_view pictures);
    void SetItems();

    void Purchase();
    void OnBought();

    Ref<Button> BTN_confirm, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_title, TXT_newPrice, TXT_currencyMarkNewPrice, TXT_SalePercent, TXT_CashCount;
    Ref<Image> IMG_title, IMG_ExtraImageLeftTop, IMG_ExtraImageRightTop, IMG_ExtraImageLeftBottom;
    Ref<Skeleton> _spineCharacter;
    std::vector<Ref<GameObject>> OBJ_Items;  // left, middle, right
    std::vector<Ref<Image>> IMG_Items;
    std::vector<Ref<Label>> TXT_ItemCounts;

    std::shared_ptr<ServerStatics::Payment> _payment;
    std::shared_ptr<ServerStatics::BriefSpecialOffer> _offerData;
    bool _buttonTouchable = true;  // no purchase is under way
};
