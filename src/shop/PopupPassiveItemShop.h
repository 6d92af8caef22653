#pragma once

#include <memory>

#include "ui/popup/QorPopup.h"

class Image;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

// Sells one booster for coins, in a small package and in a large one that is a bargain. Whoever lacks the coins goes to
// the cash shop and comes back here; that second shop then leads them to where they began.
class PopupPassiveItemShop : public QorPopup {
public:
    enum class EParam { ITEM_ID, OPEND_BY_RESTART_POPUP };

    // The answer. It is missing after a purchase and after the back key.
    static constexpr const char* CLOSED_BY = "CLOSED_BY";
    static constexpr const char* CLOSED_BY_CLOSE_BUTTON = "CLOSED_BY_CLOSE_BUTTON";
    static constexpr const char* CLOSED_BY_NOT_ENOUGH_CASH = "CLOSED_BY_NOT_ENOUGH_CASH";

    // A closed callback: back to the start popup, or to the hammer's button, unless the cash shop comes first.
    static void ReturnFromShop(const Parameters& answer);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    using Package = std::shared_ptr<ServerStatics::ItemPackage>;

    void SetItemPackage();
    Routine Co_ShowOffers();
    void SetContents();
    static int GetItemCount(const std::string& itemIds);

    void BuyItem(const Package& package);
    void OpenCashShopPopup();
    void CloseBy(const char* reason);

    Ref<GameObject> OBJ_item_1, OBJ_item_2, OBJ_purse;
    Ref<Image> IMG_item1, IMG_item2;
    Ref<Button> BTN_close, BTN_buy1, BTN_buy2;
    Ref<Label> TXT_title, TXT_content, TXT_item1_count, TXT_price1, TXT_item2_count, TXT_price2, TXT_price2_origin;

    int _itemId = 0;
    Package _item1, _item2;
};
