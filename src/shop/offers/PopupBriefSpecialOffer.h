#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Sells the brief offer whose row is the parameter "offerData".
// Not built: the offers
class PopupBriefSpecialOffer : public QorPopup {};

inline const bool isPopupBriefSpecialOfferUnbuilt = UnbuiltPopup::Add(typeid(PopupBriefSpecialOffer));
