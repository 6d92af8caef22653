#pragma once

#include "world/hud/banners/UIBannerBase.h"

class Image;
class Label;

// Leads from the world map to the cash shop. Its shopkeeper waves while the shop has something new.
class UIBannerCashShop : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateNewSign(bool inNewSignRequired);
    void OnClickButton() override;
    static bool HasCashEvent();  // coins are sold with a bonus

    void Describe(Fields& field) override;

private:
    void DisplayContents();
    void DisplayBubbleText();
    void Beckon(const char* animation);

    Ref<Skeleton> spine;
    Ref<GameObject> OBJ_balloon;
    Ref<Label> TXT_balloon;
    Ref<Image> IMG_newIcon;
    bool _newSignDisplaying = false;
};
