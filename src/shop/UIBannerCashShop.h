#pragma once

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "shop/PopupCashShopV2.h"
#include "world/hud/banners/UIBannerBase.h"

// Leads from the world map to the cash shop.
// Not built: its offers and their times
class UIBannerCashShop : public UIBannerBase {
public:
    bool newSignDisplaying = false;

    void DisplayContents() { _newSign->SetActive(newSignDisplaying); }
    void OnClickButton() override { PopupCashShopV2::OpenPopup(true, {}, {}, nullptr); }

    void Describe(Fields& field) override {
        UIBannerBase::Describe(field);
        field("newSign", _newSign);
    }

private:
    Ref<GameObject> _newSign;
};

inline const bool knowsUIBannerCashShop = ComponentClasses::Add<UIBannerCashShop>("UIBannerCashShop");
