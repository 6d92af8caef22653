#include "shop/PopupCashShopV2.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupCashShopV2Known = ComponentClasses::Add<PopupCashShopV2>("PopupCashShopV2");
