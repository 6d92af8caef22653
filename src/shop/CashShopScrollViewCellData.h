#pragma once

#include <array>
#include <memory>

#include "shop/PopupCashShopV2.h"

namespace ServerDatas {
struct CashshopTargetedOffer;
}
namespace ServerStatics {
struct Payment;
}

// What one column of the cash shop shows: one large panel, or two small ones above each other.
struct CashShopScrollViewCellData {
    using EPanelType = PopupCashShopV2::EPanelType;
    static constexpr float LARGE_PANEL_WIDTH = 274, SMALL_PANEL_WIDTH = 251, HEIGHT = 538;

    EPanelType Type;
    EPanelType SubType = Type;                                             // of the lower panel
    int Order = 0;                                                         // among the columns of its kind
    std::array<std::shared_ptr<ServerStatics::Payment>, 2> Payments = {};  // from above; null where there is none
    std::shared_ptr<ServerDatas::CashshopTargetedOffer> UserTargetedOffer = {};

    bool IsLarge() const { return Type == EPanelType::TARGETED || Type == EPanelType::CUSTOM; }
    float Width() const { return IsLarge() ? LARGE_PANEL_WIDTH : SMALL_PANEL_WIDTH; }
    // Free coins and "More" need no product.
    bool HasLowerPanel() const { return !IsLarge() && (Payments[1] || SubType != Type); }
};
