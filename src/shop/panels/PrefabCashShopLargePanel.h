#pragma once

#include "shop/panels/CashShopPanelBase.h"

class Animator;

namespace ServerDatas {
struct CashshopTargetedOffer;
}
namespace ServerStatics {
struct TargetedOffer;
}

// The tall panel of the cash shop, for a targeted offer or a pack that suits the player. An offer comes wrapped, and
// opening it gives a few coins. Its row says how it looks, and which points of a season come with it:
//
//   popup_data    {"title": "TEXT_KEY", "bg": "purple", "motion": {"name": "UI_TARGETED_OFFER_captain", "y": -65}}
//   reward_info   {"event_point": [{"event_id": 734, "cnt": 50}]}
//
// "bg" is one of the bundle's pictures popup_top_..., and a motion may also have "x", "scaleX", "scaleY" and "skin".
class PrefabCashShopLargePanel : public CashShopPanelBase {
public:
    void SetTargetedOfferData(const ServerDatas::CashshopTargetedOffer& offer, CashShopFactory& factory);
    void SetCustomOfferData(Product payment, int index, CashShopFactory& factory);  // index 0 or 1

    ESize Size() const override { return ESize::LARGE; }
    void Clear() override;
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void SetInfo(Product payment) override;
    void OnPurchaseComplete() override;

private:
    static constexpr double OPENING_SECONDS = 1.5;
    static constexpr Vector2 CASH_ABOVE_ITEMS{14, -17}, CASH_ALONE{14, -110};

    void ShowDefaultView();
    void ShowOpenBonusView();
    void SetPopupData(const std::string& popupData);
    void ShowContents(const std::string& rewardInfo);
    void OpenTargetedOffer();
    Routine Co_Open();

    Ref<GameObject> OBJ_default, OBJ_eventTimeDefaultPanel, OBJ_items, OBJ_openBonusPanel, OBJ_edge;
    Ref<Image> IMG_topImage, IMG_discount, IMG_newIcon;
    Ref<Button> BTN_Buy, BTN_openBonus;
    Ref<Label> TXT_title, TXT_remainTimeDefaultPanel, TXT_cashCount, TXT_ItemPrice, TXT_ItemPriceSymbol;
    Ref<Label> TXT_discountPercent, TXT_remainTimeBonusPanel;
    Ref<Animator> _bonusPanelAnimator;
    Ref<Skeleton> _defaultSpine, _openBonusSpine, _fingerSpine;

    std::shared_ptr<ServerStatics::TargetedOffer> _offer;  // null for a pack
    DateTime _endDate;
    bool _isOpeningTargetedOffer = false;
};
