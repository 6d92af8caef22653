#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Sells the special offer whose row is the parameter "specialOfferData".
// Not built: the offers
class PopupSpecialOffer : public QorPopup {};

inline const bool isPopupSpecialOfferUnbuilt = UnbuiltPopup::Add(typeid(PopupSpecialOffer));
