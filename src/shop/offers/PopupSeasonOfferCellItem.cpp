/*
 * Draws one reward of a step as a picture with a text, placed according to how many rewards share
 * the cell. PopupSeasonOfferCell::CreateItems calls one of the three setters on each new item and
 * gives all of them the same total. The SetData forms take a place in the row, and the multiplier
 * goes below it.
 */
#include "shop/offers/PopupSeasonOfferCellItem.h"

#include <algorithm>

#include "data/ItemIdsData.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "shop/RewardPlaces.h"
#include "shop/panels/PrefabCashShopBonusItem.h"

COMPONENT(PopupSeasonOfferCellItem);

void PopupSeasonOfferCellItem::Describe(Fields& field) { FIELDS(field, _itemImage, _txtCount); }

void PopupSeasonOfferCellItem::SetData(const ItemIdsData& item, int index, int rewardsCount) {
    constexpr float TIME_SIZE = 20;
    SetPosition(index, rewardsCount);
    SetPicture(item.GetSpriteImage(true));
    if (!item.IsItemHavingTimeLimit()) return _txtCount->SetText(Text::Format("{0:N0}", item.item_count));
    // Comes after SetPosition, whose layout brings its own font size; a duration is longer than a
    // number and needs a smaller one.
    _txtCount->fontSize = TIME_SIZE;
    _txtCount->SetText(PrefabCashShopBonusItem::GetItemHavingTimeLimitString(item.item_subId, item.item_count));
}

void PopupSeasonOfferCellItem::SetData(const SeasonalItemIdCnt& points, Ref<Sprite> picture, int index,
                                       int rewardsCount) {
    SetPosition(index, rewardsCount);
    SetPicture(picture);
    _txtCount->SetText(Text::From(points.cnt));
}

void PopupSeasonOfferCellItem::SetInfinitySeasonalItemData(const ItemIdsData& item, Ref<Sprite> picture,
                                                           int rewardsAbove) {
    constexpr float UNDER_ONE_ROW = -70, UNDER_TWO_ROWS = -95, FONT_SIZE = 23;
    // One or two rewards form a single row, three or four form two, so the multiplier moves from
    // -70 down to -95. With nothing above it, it stays at 0.
    const float height = rewardsAbove == 0 ? 0 : rewardsAbove < 3 ? UNDER_ONE_ROW : UNDER_TWO_ROWS;
    RewardPlaces{-45, 60, 40, 100, FONT_SIZE, {{0, height}}}.Put(*this, *_itemImage, *_txtCount, 0);
    SetPicture(picture);
    const std::string times = Text::Replace(ProjectExtensions::Locale("REWARD_N_TIMES"), "[n]",
                                            Text::From(ItemIdsData::GetMultiplesValue(item.item_subId)));
    const std::string time = PrefabCashShopBonusItem::GetItemHavingTimeLimitString(item.item_subId, item.item_count);
    _txtCount->SetText(times + " " + time);
}

void PopupSeasonOfferCellItem::SetPicture(Ref<Sprite> picture) {
    _itemImage->sprite = picture;
    // Without a picture the image is switched off, and the text still shows.
    _itemImage->SetEnabled(bool(picture));
}

void PopupSeasonOfferCellItem::SetPosition(int index, int rewardsCount) {
    static constexpr RewardPlaces PLACES[RewardPlaces::MOST] = {
        {-45, 60, 45, 100, 28, {{10, 0}}},
        {-35, 60, 35, 65, 32, {{-60, 10}, {54, 10}}},
        {-35, 55, 35, 60, 25, {{0, 35}, {-55, -25}, {50, -25}}},
        {-35, 55, 35, 60, 22, {{-55, 42}, {50, 42}, {-55, -27}, {50, -27}}},
    };
    // The table is ordered by count: the second of three rewards has index 1 and gets {-55, -25}
    // from the third entry. A count outside the table leaves the item where it is, and the minimum
    // keeps the index within the entry.
    if (rewardsCount >= 1 && rewardsCount <= RewardPlaces::MOST)
        PLACES[rewardsCount - 1].Put(*this, *_itemImage, *_txtCount, std::min(index, rewardsCount - 1));
}
