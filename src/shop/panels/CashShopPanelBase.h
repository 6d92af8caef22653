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
class Sprite;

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

    // The rules for showing and selling a product. The grid of PopupCashShop follows them too.
    static int GetRemainPayableCount(const ServerStatics::Payment& payment);  // 0 also for one without a limit
    static std::string RemainTimeText(TimeSpan left);
    static void ShowPrice(const ServerStatics::Payment& payment, Label& number, Label& currency);
    static void ShowCashCount(const ServerStatics::Payment& payment,
                              Label& label);                           // its child "Coin" stands before it
    static void ReportPurchase(const ServerStatics::Payment& bought);  // to its campaign
    static Product SuccessorOf(const Product& bought);                 // itself, unless it is used up

    static void ShowAppInfo(Label& label);  // on tax and returning, where a shop has to say it
    // How many more coins a pack has, and how often it is still to be had. False when it has no more.
    static bool ShowBonus(const ServerStatics::Payment& pack, Image& badge, Label& percent, Label& remaining);

    // The two largest packs of coins, by their order, have a figure that moves.
    static constexpr int SACK_ORDER = 5, CHEST_ORDER = 6;
    static bool IsLargePack(int order) { return order == SACK_ORDER || order == CHEST_ORDER; }
    static bool ShowLargePack(int order, Skeleton& figure, Vector2 place);  // false, and hidden, for the others
    static Ref<Sprite> PictureOfPack(int order);                            // null until the shop's bundle is there

    // A figure of the shop's bundle, and how it stands in its container.
    struct Motion {
        std::string name;
        Vector2 place = {}, scale = {1, 1};
        std::string skin = {};
    };
    struct Plays {
        std::string animation;
        int times;
    };
    static bool LoadSpine(Skeleton& spine, const Motion& motion);  // false, and hidden, when the bundle lacks it
    static void Alternate(Skeleton& spine, Plays usual, Plays special, int played = 0);  // for ever

protected:
    virtual void SetInfo(Product payment) = 0;
    void Purchase();  // asks for the player's consent first
    virtual void OnPurchaseComplete() {}

    // The items of the product's package, and these points after them.
    void CreateItems(Transform& parent, const std::vector<PrefabCashShopBonusItem::RewardEventPoint>& eventPoints);
    static void SetTopImage(Image& image, std::string_view colour);  // clear for ""
    void SetRemainEventTime(DateTime endDate, Label& label);
    void DisplayEdge(Transform& parent);
    void HideEdge();
    static void SetSpineData(Skeleton& spine, const Motion& motion);

    // To the columns.
    static void LockScrolling(bool isLocked);
    void AnnounceRemoval();

    Product _paymentInfo;
    CashShopFactory* _factory = nullptr;
    std::vector<Ref<PrefabCashShopBonusItem>> _items;

private:
    static constexpr int sortOrderEffect = 11;  // above the shop

    void OnBought();
    Routine Co_ShowRemainTime(DateTime endDate, Ref<Label> label);

    Ref<PrefabCashShopEdge> _edge;
    CoroutineStarter _ticker;
};
