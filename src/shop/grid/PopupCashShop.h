#pragma once

#include <memory>
#include <vector>

#include "shop/CashShopPopup.h"

class CashShopPremiumItem;
class Image;
class PrefabCashShopNormalCell;
class Skeleton;
class Sprite;
namespace ServerStatics {
struct CashShopPremiumPack;
struct Payment;
}  // namespace ServerStatics

// The cash shop's earlier layout: six packs of coins in a grid, and one premium pack beside them. The game's own
// buttons all lead to PopupCashShopV2; this one is shown like any popup.
class PopupCashShop : public CashShopPopup {
public:
    enum class EParam { C_FROM_POPUP };  // a std::function<void()>, called as the player leaves
    static constexpr int ITEM_MAX_COUNT = 6;

    void SetNormalItemPanel();
    void PurchasePremiumPack();

    void Exit() override;
    void OnButtonEvent(Button& button) override;
    void ShowCoins() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;
    void WriteCashInfo() override;

private:
    static constexpr const char* SPECIAL_PACK_BUNDLE = "special_premium_pack";

    void InitData();

    void SetPremiumPanel();
    void SetDefaultPremiumPackImages();
    void SetSpecialPremiumPackImages(const ServerStatics::CashShopPremiumPack& look);
    void SetEventData();

    Ref<GameObject> OBJ_premiumPackSpineContainer, OBJ_premiumItemContainer, OBJ_items;
    Ref<Image> IMG_premiumPackBg, IMG_premiumPackContents, IMG_premiumPackTitle, IMG_eventTime;
    Ref<Button> BTN_premiumBuy;
    Ref<Label> TXT_premiumPanelTitle, TXT_premiumItemPrice, TXT_premiumItemPriceSymbol, TXT_premiumCashCount;
    Ref<Label> TXT_eventTime, TXT_cashInfoTotal, TXT_cash;
    Ref<Skeleton> _premiumPackSpineDefault, _premiumPackSpineSpecial;

    std::vector<Ref<PrefabCashShopNormalCell>> _prefabNormals;
    std::shared_ptr<ServerStatics::Payment> _premiumPayment;  // null when none is on sale
    int _coinCount = 0;                                       // as shown
    int _currentEventId = 0;                                  // of the largest bonus in the grid
    bool _buttonTouchable = true;                             // no premium purchase is under way
};
