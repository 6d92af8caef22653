/*
 * Draws one cell of the skin list and reports taps on it. Init sets the cell up from a skin, its
 * price and whether the player owns it. A tap goes to SelectItem of the parent, which refills the
 * list, and so the highlight comes back through Init.
 */
#include "world/skins/SkinSelectionItem.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/skins/SkinPrice.h"

COMPONENT(SkinSelectionItem);

void SkinSelectionItem::Badge::Describe(Fields& field) { FIELDS(field, eventType, spr_badge, spr_price); }

void SkinSelectionItem::Describe(Fields& field) {
    FIELDS(field, OBJ_priceInfo, IMG_base_normal, IMG_base_selected, IMG_skin, IMG_check, IMG_price_bg_normal,
           IMG_price_bg_selected, IMG_price_icon, IMG_badge_icon, BTN_select, TXT_price, m_badge);
}

void SkinSelectionItem::Init(int inIndex, const SkinSelection::Skin& inSkinData, bool isSelected,
                             std::string_view inGroupId, bool isMissionMode, Ref<SkinSelection> inParent) {
    _index = inIndex;
    _parent = inParent;
    ClickItem(isSelected);
    IMG_skin->sprite = WorldMapAssetBundleManager::GetObject<Sprite>(
        AssetbundleUrlExtension::GetPath(inSkinData.icon_assetbundle_id), inSkinData.icon);
    // Without a sprite the image is switched off, and the missing icon is logged.
    IMG_skin->SetEnabled(bool(IMG_skin->sprite));
    if (!IMG_skin->sprite) Log::Error("the skin " + inSkinData.id + " lacks its icon " + inSkinData.icon);

    const SkinPrice price(inSkinData);
    const auto owned = ServerModel::Instance().structure_skins_set.Get(inGroupId);
    // The price is hidden in a story, for a free skin and for one the player owns.
    const bool showsPrice = !isMissionMode && !price.isFree && !(owned && owned->HasSkin(inSkinData.id));
    OBJ_priceInfo->SetActive(showsPrice);
    // The icon sits at 0 when no price is shown and shifts by ROOM_FOR_PRICE when there is one.
    IMG_skin->GetComponent<RectTransform>()->SetAnchoredPosition({0, showsPrice ? ROOM_FOR_PRICE : 0});
    TXT_price->SetText(price.amountText);

    IMG_badge_icon->SetEnabled(price.event.has_value());
    for (const Badge& badge : m_badge) {
        // A skin for coins looks for the entry of type none, which supplies only the price icon,
        // since the badge icon is switched off for it.
        if (badge.eventType != int(price.event.value_or(EEventIds::ID::none))) continue;
        if (price.event) IMG_badge_icon->sprite = badge.spr_badge;
        IMG_price_icon->sprite = badge.spr_price;
    }
}

void SkinSelectionItem::ClickItem(bool isOn) {
    _isSelected = isOn;
    // Two sets of images take turns: the selected base, check and price background against the
    // normal ones.
    for (const Ref<Image>& part : {IMG_base_selected, IMG_check, IMG_price_bg_selected}) part->SetEnabled(isOn);
    for (const Ref<Image>& part : {IMG_base_normal, IMG_price_bg_normal}) part->SetEnabled(!isOn);
}

// The list fills all its cells anew when the choice changes, this one too.
void SkinSelectionItem::OnButtonEvent(Button& inButton) {
    QORVerticalTableViewCell::OnButtonEvent(inButton);
    // A tap on the highlighted cell does nothing. Passing false lets the panel refuse the tap
    // while it slides.
    if (!_isSelected && _parent) _parent->SelectItem(_index, false);
}
