#pragma once

#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The shop for coins.
// Not built: the shop
class PopupCashShopV2 : public QorPopup {
public:
    static void OpenPopup(bool /*inCheckUserOffer*/, PopupManager::CreationCallback inCreationCallback,
                          ClosedCallback inClosedCallback, Parameters inParam) {
        PopupManager::Instance().Show<PopupCashShopV2>(inParam, inClosedCallback, inCreationCallback);
    }
    static void ReservePopup(bool /*inCheckUserOffer*/, PopupManager::CreationCallback inCreationCallback,
                             ClosedCallback inClosedCallback, Parameters inParam) {
        PopupManager::Instance().Reserve<PopupCashShopV2>(inParam, inClosedCallback, inCreationCallback);
    }
};

inline const bool isPopupCashShopV2Unbuilt = UnbuiltPopup::Add(typeid(PopupCashShopV2));
