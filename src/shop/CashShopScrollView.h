#pragma once

#include <optional>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "data/statics/shop/Payment.h"
#include "shop/CashShopScrollViewCellData.h"
#include "shop/panels/CashShopFactory.h"
#include "ui/QORHorizontalTableView.h"

// The columns of the cash shop: which products it shows, and where.
//
//   standard    offer or pack | pack | coins 1    | coins 2        stands still
//                             |      | free coins | More
//   extended    all offers | two packs | the other packs in two rows | all coins in two rows
//
// Its panels tell it through ObserverManager when it must stand still, and when their product is gone.
class CashShopScrollView : public QORHorizontalTableView, public IHashReceiver {
public:
    using Payments = ServerStatics::Payment::List;
    static constexpr size_t CUSTOM_OFFER_COUNT = 2;

    void Init();   // as the shop opens
    void Clear();  // and closes
    void UpdateItems(bool isExtended);
    void Display();
    const std::vector<CashShopScrollViewCellData>& Items() const { return _items; }
    void SetScrollEnable(bool inEnable);

    // Takes the packs that get a large panel out of the list: the first that cost at least as much as the player's
    // last purchase, or else the last ones.
    static Payments GetCustomOffers(Payments& itemPacks, int lastPrice);

    // The steps from the standard to the extended view. The first gives the columns that are shown away for good.
    std::vector<Ref<Transform>> CacheOldCells(Transform& inContainer);
    void ChangeToExtendedView(Vector3 inSrcPos);
    void UnfoldExtendedView();

    void OnAdsFreeCashReceived(const std::string& inReward);
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

    float GetPositionX(int line, int place) const override;
    float GetPositionY(int, int) const override { return 0; }

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;
    float GetCellSizeAt(int line) const override { return _items[size_t(line)].Width(); }
    void UpdateCellStatus() override;
    void ResetContentSize() override;

private:
    using EPanelType = PopupCashShopV2::EPanelType;
    static constexpr double UNFOLD_SECONDS = 0.5;

    using Columns = std::vector<CashShopScrollViewCellData>;
    static Columns TargetedOffers();
    void AddCustomOffers(const Payments& packs, size_t most);
    void AddStandardCashPacks(const Payments& cashPacks);
    void PreferBetter(const Columns& otherOffers);
    void AddTwoRows(EPanelType type, const Payments& payments);
    void RenewTargetedOffers();
    float GetSpaceBetweenLines(int line) const;  // after this one
    float LengthBefore(int line) const;

    std::optional<CashShopFactory> _factory;
    Columns _items;
    bool _isExtended = false;
    Vector3 _unfoldsFrom;
};
