#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/DateTime.h"
#include "shop/PopupCashShopV2.h"
#include "shop/panels/PrefabCashShopBonusItem.h"

class CashShopFactory;
class PrefabCashShopEdge;
class Skeleton;

namespace ServerStatics {
struct Payment;
}

// What the large and the small panel of the cash shop share: buying their product, and the parts that both show.
// Panels are used again for other products, so each setting of data draws everything.
class CashShopPanelBase : public QORBehaviour {
public:
    using EPanelType = PopupCashShopV2::EPanelType;
    using Product = std::shared_ptr<ServerStatics::Payment>;
    enum class ESize { SMALL, LARGE };

    EPanelType PanelType = EPanelType::CASH_PACK;
    virtual ESize Size() const = 0;
    const Product& Payment() const { return _paymentInfo; }  // null for "More"

    virtual void Clear();               // before it is used again
    void DisplayCoinEffect(int count);  // coins that the player has just got fly to the shop's counter

    static int GetRemainPayableCount(const ServerStatics::Payment& payment);  // 0 also for one without a limit
    static std::string RemainTimeText(TimeSpan left);

protected:
    // A figure of the shop's bundle, and how it stands in its container.
    struct Motion {
        std::string name;
        Vector2 place = {}, scale = {1, 1};
        std::string skin = {};
    };

    virtual void SetInfo(Product payment) = 0;
    void Purchase();  // asks for the player's consent first
    virtual void OnPurchaseComplete() {}

    void ShowPrice(Label& number, Label& currency) const;
    void ShowCashCount(Label& label) const;  // its child "Coin" stands before the number
    // The items of the product's package, and these points after them.
    void CreateItems(Transform& parent, const std::vector<PrefabCashShopBonusItem::RewardEventPoint>& eventPoints);
    static void SetTopImage(Image& image, std::string_view colour);  // clear for ""
    void SetRemainEventTime(DateTime endDate, Label& label);
    void DisplayEdge(Transform& parent);
    void HideEdge();
    static bool LoadSpine(Skeleton& spine, const Motion& motion);  // false, and hidden, when the bundle lacks it
    static void SetSpineData(Skeleton& spine, const Motion& motion);
    // Plays the first animation so many times, then the second once, and so on.
    static void Alternate(Skeleton& spine, std::string usual, int times, std::string special, int played = 0);

    // To the columns.
    static void LockScrolling(bool isLocked);
    void AnnounceRemoval();

    Product _paymentInfo;
    CashShopFactory* _factory = nullptr;
    std::vector<Ref<PrefabCashShopBonusItem>> _items;

private:
    static constexpr int sortOrderEffect = 11;  // above the shop

    void OnBought();
    void UpdatePaymentInfo();
    Routine Co_ShowRemainTime(DateTime endDate, Ref<Label> label);

    Ref<PrefabCashShopEdge> _edge;
    CoroutineStarter _ticker;
};
