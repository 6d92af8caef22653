#include "shop/offers/PopupBriefSpecialOffer.h"

#include "account/QorVXP.h"
#include "assets/loaders/BundleAsset.h"
#include "data/ItemIdsData.h"
#include "data/statics/offers/BriefSpecialOffer.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/FieldsText.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "shop/offers/BriefOfferLook.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/panels/CashShopPanelBase.h"

COMPONENT(PopupBriefSpecialOffer);

using ProjectExtensions::Locale;

void PopupBriefSpecialOffer::Describe(Fields& field) {
    OfferPopup::Describe(field);
    FIELDS(field, TXT_SalePercent, TXT_CashCount, IMG_title, IMG_ExtraImageLeftTop, IMG_ExtraImageRightTop,
           IMG_ExtraImageLeftBottom, OBJ_Items, IMG_Items, TXT_ItemCounts);
}

ScheduledOffer& PopupBriefSpecialOffer::Schedule() const { return BriefOfferManager::it(); }

void PopupBriefSpecialOffer::PrevOpen() {
    OfferPopup::PrevOpen();
    _offerData = GetParam<std::shared_ptr<ServerStatics::BriefSpecialOffer>>(OFFER);
    if (!SetProduct(_offerData ? _offerData->payment_id_aos : 0)) return;
    SetTitleText();
    SetSaleText();
    SetContentsImages();
    SetExtraImage(*IMG_ExtraImageLeftTop, _offerData->extra_images_1);
    SetExtraImage(*IMG_ExtraImageRightTop, _offerData->extra_images_2);
    SetExtraImage(*IMG_ExtraImageLeftBottom, _offerData->extra_images_3);
    SetItems();
    TXT_CashCount->SetText(Text::Format("{0:N0}", _payment->count + _payment->count_bonus));
    ShowPrice();
}

static void ShiftBy(Component& thing, Vector2 shift) {
    const auto place = thing.GetComponent<RectTransform>();
    place->SetAnchoredPosition(place->AnchoredPosition() + shift);
}

// "pos:10:-20" and "color:#ffffff:#6d4320", the second colour for the outline.
static void ApplyLook(Label& label, const BriefOfferLook::Entry& entry) {
    if (entry.key == "pos") ShiftBy(label, entry.Shift(0));
    if (entry.key != "color") return;
    FieldsText::ReadFloats(entry.Word(0), &label.color.r, 4);
    FieldsText::ReadFloats(entry.Word(1), &label.outline.r, 4);
}

void PopupBriefSpecialOffer::SetTitleText() {
    const auto entries = BriefOfferLook::Read(_offerData->title_info);
    std::string textKey;
    for (const auto& entry : entries) {
        if (entry.key == "text") textKey = entry.Word(0);
        else if (entries.size() == 1 && entry.values.empty()) textKey = entry.key;
        ApplyLook(*TXT_title, entry);
    }
    TXT_title->SetText(Locale(textKey.empty() ? "POPUP_BRIEF_SPECIAL_OFFER_TITLE_DEFAULT" : textKey));
}

void PopupBriefSpecialOffer::SetSaleText() {
    constexpr int NUMBER_SIZE = 40, WORD_SIZE = 30;
    const int bonus = _payment->bonus_percent;
    TXT_SalePercent->SetText(Text::Format(Locale("BRIEF_OFFER_POPUP_SALE_TEXT"), bonus));
    for (const auto& entry : BriefOfferLook::Read(_offerData->sale_info)) {
        ApplyLook(*TXT_SalePercent, entry);
        if (entry.key == "size")
            TXT_SalePercent->SetText(Text::Format(Locale("BRIEF_OFFER_POPUP_SALE_TEXT_WITH_SIZE"),
                                                  entry.Number(0, NUMBER_SIZE), bonus, entry.Number(1, WORD_SIZE)));
    }
}

static bool SetSpriteFromAssetBundle(Image& image, const std::string& name, Vector2 shift) {
    const auto picture = name.empty() ? nullptr : BundleAsset<Sprite>(BriefOfferLook::BUNDLE, name);
    image.gameObject->SetActive(bool(picture));
    if (!picture) return false;
    image.sprite = picture;
    image.SetNativeSize();
    ShiftBy(image, shift);
    return true;
}

void PopupBriefSpecialOffer::SetContentsImages() {
    IMG_title->gameObject->SetActive(false);
    for (const auto& entry : BriefOfferLook::Read(_offerData->contents_images)) {
        const std::string name = entry.Word(0);
        if (entry.key == "title" && !SetSpriteFromAssetBundle(*IMG_title, name, entry.Shift(1)))
            Log::Error("The bundle of the brief offer has no picture " + name);
        if (entry.key == "character") SetSpineCharacter(name, entry.Shift(1));
    }
}

void PopupBriefSpecialOffer::SetSpineCharacter(const std::string& name, Vector2 shift) {
    if (const auto figure = BundleAsset<SkeletonData>(BriefOfferLook::BUNDLE, name + "_SkeletonData")) {
        ShiftBy(*_spineCharacter, shift);
        _spineCharacter->SetData(figure);
        _spineCharacter->Reinitialize();
    }
    if (!_spineCharacter->HasAnimation("idle1")) return;
    const char* special = _spineCharacter->HasAnimation("idle2") ? "idle2" : "idle1";
    CashShopPanelBase::Alternate(*_spineCharacter, {"idle1", 3}, {special, 1});
}

void PopupBriefSpecialOffer::SetExtraImage(Image& image, std::string_view pictures) {
    const auto chosen = BriefOfferLook::GetExtraImageName(pictures, QorVXP::VX_COUNTRY_ISO());
    SetSpriteFromAssetBundle(image, chosen.fileName, chosen.posDelta);
}

// Two items stand on either side of the middle, and a single one takes it.
void PopupBriefSpecialOffer::SetItems() {
    static constexpr Vector2 OF_TWO[] = {{-50, 0}, {53, 0}};
    static constexpr int FIRST_SLOT[] = {0, 1, 0, 0}, STEP[] = {1, 1, 2, 1};
    for (const auto& slot : OBJ_Items) slot->SetActive(false);
    const auto package = ServerStatics::ItemPackage::GetItemPackageById(_payment->item_package_id);
    if (!package) return Log::Error("item package is NULL");
    const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
    if (items.empty() || items.front().IsNull()) return Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    if (items.size() > OBJ_Items.size()) return;
    for (size_t index = 0; index < items.size(); ++index) {
        const size_t slot = size_t(FIRST_SLOT[items.size()]) + index * size_t(STEP[items.size()]);
        OBJ_Items[slot]->SetActive(true);
        if (items.size() == 2) OBJ_Items[slot]->GetComponent<RectTransform>()->SetAnchoredPosition(OF_TWO[index]);
        IMG_Items[slot]->sprite = items[index].GetSpriteImage(true);
        TXT_ItemCounts[slot]->SetText(items[index].GetCountName());
    }
}
