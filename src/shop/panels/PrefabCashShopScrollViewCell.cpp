#include "shop/panels/PrefabCashShopScrollViewCell.h"

#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "shop/CashShopScrollViewCellData.h"
#include "shop/panels/CashShopFactory.h"
#include "shop/panels/PrefabCashShopLargePanel.h"
#include "shop/panels/PrefabCashShopSmallPanel.h"

COMPONENT(PrefabCashShopScrollViewCell);

void PrefabCashShopScrollViewCell::SetInfo(CashShopFactory& inFactory, const CashShopScrollViewCellData& inData) {
    _factory = &inFactory;
    rectTransfrom().SetSize({inData.Width(), CashShopScrollViewCellData::HEIGHT});
    if (inData.IsLarge()) {
        const auto panel = inFactory.GetLargePanel(*transform);
        _panels.push_back(panel);
        if (inData.UserTargetedOffer) return panel->SetTargetedOfferData(*inData.UserTargetedOffer, inFactory);
        return panel->SetCustomOfferData(inData.Payments[0], inData.Order, inFactory);
    }

    const auto addSmallPanel = [&](PopupCashShopV2::EPanelType type, const auto& payment, float y) {
        const auto panel = inFactory.GetSmallPanel(*transform);
        _panels.push_back(panel);
        panel->GetComponent<RectTransform>()->SetAnchoredPosition({0, y});
        panel->SetData(type, payment, inFactory);
    };
    if (inData.Payments[0]) addSmallPanel(inData.Type, inData.Payments[0], UPPER_PANEL_Y);
    if (inData.HasLowerPanel()) addSmallPanel(inData.SubType, inData.Payments[1], LOWER_PANEL_Y);
}

void PrefabCashShopScrollViewCell::OnRecycle() {
    Tween::Kill(*gameObject);  // it may still be unfolding
    for (const auto& panel : std::exchange(_panels, {})) {
        panel->Clear();
        _factory->PushPanel(*panel);
    }
}
