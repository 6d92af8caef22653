#pragma once

#include <string_view>
#include <vector>

#include "ui/QORVerticalTableViewCell.h"
#include "world/skins/SkinSelection.h"

class Image;
class Label;
class Sprite;

// One skin in the list of SkinSelection: its icon, and its price until the player owns it.
class SkinSelectionItem : public QORVerticalTableViewCell {
public:
    void Init(int inIndex, const SkinSelection::Skin& inSkinData, bool isSelected, std::string_view inGroupId,
              bool isMissionMode, Ref<SkinSelection> inParent);
    void ClickItem(bool isOn);  // the highlight

    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    static constexpr float ROOM_FOR_PRICE = 5;  // by which the icon moves up

    // The pictures of a currency.
    struct Badge {
        int eventType = 0;  // an EEventIds::ID; 0 is coins
        Ref<Sprite> spr_badge, spr_price;
        void Describe(Fields& field);
    };

    Ref<GameObject> OBJ_priceInfo;
    Ref<Image> IMG_base_normal, IMG_base_selected, IMG_skin, IMG_check;
    Ref<Image> IMG_price_bg_normal, IMG_price_bg_selected, IMG_price_icon, IMG_badge_icon;
    Ref<Button> BTN_select;
    Ref<Label> TXT_price;
    std::vector<Badge> m_badge;

    Ref<SkinSelection> _parent;
    int _index = 0;
    bool _isSelected = false;
};
