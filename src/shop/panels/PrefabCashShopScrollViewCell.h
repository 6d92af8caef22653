#pragma once

#include <vector>

#include "ui/QORHorizontalTableViewCell.h"

class CashShopFactory;
class CashShopPanelBase;
struct CashShopScrollViewCellData;

// A column of the cash shop. It borrows its panels from the factory while it is in view.
class PrefabCashShopScrollViewCell : public QORHorizontalTableViewCell {
public:
    void SetInfo(CashShopFactory& inFactory, const CashShopScrollViewCellData& inData);
    void OnRecycle() override;
    const std::vector<Ref<CashShopPanelBase>>& Panels() const { return _panels; }  // from above

private:
    static constexpr float UPPER_PANEL_Y = 134, LOWER_PANEL_Y = -136;

    CashShopFactory* _factory = nullptr;
    std::vector<Ref<CashShopPanelBase>> _panels;
};
