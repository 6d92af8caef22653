#pragma once

#include "shop/panels/CashShopPanelBase.h"

class Animator;

// The half-height panel of the cash shop. It has five views: a pack, coins, the day's free coins, coins for watching an
// advertisement, and "More". Once free coins are taken it turns over to the advertisement, and then to its product.
class PrefabCashShopSmallPanel : public CashShopPanelBase {
public:
    void SetData(EPanelType panelType, Product payment, CashShopFactory& factory);
    void ChangePanelTo(EPanelType inNextType);  // lets the columns scroll again when it has turned

    ESize Size() const override { return ESize::SMALL; }
    void Clear() override;
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void SetInfo(Product payment) override { _paymentInfo = payment; }
    void OnPurchaseComplete() override;

private:
    void ShowView(EPanelType type);
    void ShowItemPack();
    void ShowCashPack();
    void ShowBonus();
    void ShowPackPicture();
    void ShowFreeCash();
    void ShowAds();
    void GetFreeCash();
    Routine Co_ChangePanel(EPanelType next);

    Ref<GameObject> OBJ_more, OBJ_cashPack, OBJ_cashPackEventTime, OBJ_itemPack, OBJ_items, OBJ_ads, OBJ_freeCash;
    Ref<GameObject> OBJ_freeCashEdge;
    Ref<Image> IMG_cashPackTop, IMG_cashPackIcon, IMG_cashPackBonus;
    Ref<Button> BTN_more, BTN_buyCashPack, BTN_buyItemPack, BTN_watchAds, BTN_GetFreeCash;
    Ref<Label> TXT_cashPackCount, TXT_bonus_percent, TXT_remainCount, TXT_cashPackEventRemainTime;
    Ref<Label> TXT_cashPackPrice, TXT_cashPackPriceSymbol;
    Ref<Label> TXT_itemPackCashCount, TXT_itemPackPrice, TXT_itemPackPriceSymbol;
    Ref<Animator> _openPanelAnimator;
    Ref<Skeleton> _cashPackSpine, _adsSpine, _freeCashSpine;

    double _newFaceUntil = 0;  // by Time::scene; a tap was meant for the old one
    bool _isTouchable = true;  // not while free coins are asked for, nor while it turns
};
