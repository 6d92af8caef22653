#pragma once

#include <memory>
#include <string>

#include "core/QORBehaviour.h"

class Image;
class Label;
class PopupSeasonOffer;
class RectTransform;
class Skeleton;
class Sprite;
namespace ServerStatics {
struct Payment;
struct SeasonOffer;
}  // namespace ServerStatics

// A step of the season's offer: what it brings and costs, before a picture that shows once the player has it. It tells
// PopupSeasonOffer of each purchase by PURCHASE_SEASON_OFFER.
class PopupSeasonOfferCell : public QORBehaviour {
public:
    bool Init(int inSeasonOfferId);  // false for an unknown row
    bool IsFree() const { return _isFree; }
    Vector2 GetSizeDelta() const;
    void OpenIfBought();  // for a purchase that went through late

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    void SetPanelImages();
    void SetContents();
    void SetPrice();
    void CreateItems(const std::string& itemIds);
    void SetContentsVisible(bool inVisible);

    void Purchase();
    void PurchaseItem();
    void OnPurchaseEnded(bool isBought);
    void OnPurchased();
    Routine Co_DisplayOpenPanel();
    Routine Co_DisplayFreeItemRewardPopup();

    Ref<Image> IMG_origin, IMG_cover_translucence, IMG_cover_items;
    Ref<Button> BTN_purchase;
    Ref<GameObject> OBJ_free;       // the colour of what costs nothing; older bundles have only that one
    Ref<GameObject> OBJ_cashPlate;  // behind the coins; older bundles lack it
    Ref<Label> TXT_cashCount, TXT_ItemPrice, TXT_ItemPriceSymbol, TXT_GetFree;
    Ref<RectTransform> RT_items;
    Ref<Skeleton> _fingerSpine;

    std::shared_ptr<ServerStatics::SeasonOffer> _staticData;
    std::shared_ptr<ServerStatics::Payment> _paymentInfo;  // null for a gift
    Ref<Sprite> _seasonalEventReward;
    bool _isFree = false, _purchased = false;
};
