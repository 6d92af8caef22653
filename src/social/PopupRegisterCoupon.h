#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Takes the code of a coupon.
// Not built: coupons
class PopupRegisterCoupon : public QorPopup {};

inline const bool isPopupRegisterCouponUnbuilt = UnbuiltPopup::Add(typeid(PopupRegisterCoupon));
