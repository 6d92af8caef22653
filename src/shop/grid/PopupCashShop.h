#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/CoroutineStarter.h"
#include "data/model/ServerModelListeners.h"
#include "ui/popup/QorPopup.h"

class Button;
class CashShopPremiumItem;
class Image;
class Label;
class PrefabCashShopNormalCell;
class Skeleton;
class Sprite;
namespace ServerStatics {
struct CashShopPremiumPack;
struct Payment;
}  // namespace ServerStatics

// The cash shop's earlier layout: six packs of coins in a grid, and one premium pack beside them. The game's own
// buttons all lead to PopupCashShopV2; this one is shown like any popup.
class PopupCashShop : public QorPopup, public IServerModelListener {
public:
    enum class EParam { C_FROM_POPUP };  // a std::function<void()>, called as the player leaves
    static constexpr int ITEM_MAX_COUNT = 6;

    void SetNormalItemPanel();
    void PurchasePremiumPack();

    void Exit() override;
    void OnButtonEvent(Button& button) override;
    void ReceiveEvent(EEventListenerKey) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;
    void PostClose() override { Release(); }
    void OnDestroy() override { Release(); }  // a popup that is swept away doesn't close

private:
    static constexpr const char* SPECIAL_PACK_BUNDLE = "special_premium_pack";

    void InitData();
    void Release();

    void SetPremiumPanel();
    void SetDefaultPremiumPackImages();
    void SetSpecialPremiumPackImages(const ServerStatics::CashShopPremiumPack& look);
    void SetEventData();

    void SetCashInfoByCountry();
    void SetCashInfoVisible(bool isVisible);
    void WriteCashInfo();

    Ref<GameObject> OBJ_premiumPackSpineContainer, OBJ_premiumItemContainer, OBJ_items;
    Ref<Image> IMG_premiumPackBg, IMG_premiumPackContents, IMG_premiumPackTitle, IMG_eventTime;
    Ref<Button> BTN_premiumBuy, BTN_close, BTN_withdrawal_right, BTN_cashInfo, BTN_cashInfoBalloon;
    Ref<Label> TXT_premiumPanelTitle, TXT_premiumItemPrice, TXT_premiumItemPriceSymbol, TXT_premiumCashCount;
    Ref<Label> TXT_popupTitle, TXT_app_info, TXT_eventTime;
    Ref<Label> TXT_cashInfoPaid, TXT_cashInfoFree, TXT_cashInfoTotal, TXT_cash;
    Ref<Skeleton> _premiumPackSpineDefault, _premiumPackSpineSpecial;

    std::vector<Ref<PrefabCashShopNormalCell>> _prefabNormals;
    std::shared_ptr<ServerStatics::Payment> _premiumPayment;  // null when none is on sale
    int _coinCount = 0;                                       // as shown
    int _currentEventId = 0;                                  // of the largest bonus in the grid
    bool _buttonTouchable = true;                             // no premium purchase is under way
    std::optional<bool> isMultiTouch;                         // as it was before; none once it is restored
    CoroutineStarter autoHideCashInfo;
};
