#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"

class Button;
class Image;
class Label;
class Skeleton;
class Sprite;
namespace ServerStatics {
struct Payment;
}

// One pack of coins in the grid of PopupCashShop. The two largest move, and have a card of their own.
class PrefabCashShopNormalCell : public QORBehaviour {
public:
    static constexpr const char* TEMPLATE = "Prefabs/UI/Popup/WorldMap/Shop/PrefabCashShopNormalCell";

    void SetInfo(std::shared_ptr<ServerStatics::Payment> payment);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    void SetImages(int order);
    void Purchase();

    Ref<Image> IMG_cellBg, IMG_cashIcon, IMG_bonus;
    Ref<Button> BTN_buy;
    Ref<Label> TXT_bonus_percent, TXT_remainCount, TXT_cash, TXT_price, TXT_currencySymbol;
    Ref<Skeleton> _itemSpine;
    std::vector<Ref<Sprite>> _bgImages;  // the usual card, the sack's and the chest's
    std::shared_ptr<ServerStatics::Payment> _paymentInfo;
};
