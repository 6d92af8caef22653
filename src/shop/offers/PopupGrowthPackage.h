#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Sells the growth package, and pays out its rewards.
// Not built: the offers
class PopupGrowthPackage : public QorPopup {};

inline const bool isPopupGrowthPackageUnbuilt = UnbuiltPopup::Add(typeid(PopupGrowthPackage));
