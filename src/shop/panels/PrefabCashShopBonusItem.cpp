#include "shop/panels/PrefabCashShopBonusItem.h"

#include "data/ItemIdsData.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "locale/FontChanger.h"
#include "locale/ProjectExtensions.h"
#include "shop/RewardPlaces.h"

COMPONENT(PrefabCashShopBonusItem);

// For one to four items.
static constexpr RewardPlaces IN_LARGE_PANEL[RewardPlaces::MOST] = {
    {-60, 110, 40, 100, 40, {{10, 0}}},
    {-35, 70, 35, 65, 35, {{-60, 0}, {65, 0}}},
    {-35, 60, 35, 60, 30, {{0, 30}, {-55, -30}, {60, -30}}},
    {-35, 60, 35, 60, 30, {{-55, 30}, {60, 30}, {-55, -30}, {60, -30}}},
};
static constexpr RewardPlaces IN_SMALL_PANEL[RewardPlaces::MOST] = {
    {-50, 80, 40, 100, 38, {{0, 0}}},
    {-35, 70, 35, 65, 32, {{-60, 0}, {54, 0}}},
    {-35, 55, 35, 60, 25, {{0, 25}, {-55, -30}, {50, -30}}},
    {-35, 55, 35, 60, 22, {{-55, 33}, {50, 33}, {-55, -21}, {50, -21}}},
};

void PrefabCashShopBonusItem::Describe(Fields& field) { FIELDS(field, _itemImage, _txtCount); }

void PrefabCashShopBonusItem::SetData(const ItemIdsData& item, int index, int rewardsCount, bool isSmallPanel) {
    SetPosition(index, rewardsCount, isSmallPanel);
    _itemImage->sprite = item.GetSpriteImage(true);
    _itemImage->SetEnabled(bool(_itemImage->sprite));
    if (!item.IsItemHavingTimeLimit()) return _txtCount->SetText(Text::From(item.item_count));
    _txtCount->font = FontChanger::GetFont("Contents");
    _txtCount->fontSize = TIME_FONT_SIZE;
    _txtCount->SetText(GetItemHavingTimeLimitString(item.item_subId, item.item_count));
}

void PrefabCashShopBonusItem::SetData(RewardEventPoint points, int index, int rewardsCount, bool isSmallPanel) {
    SetPosition(index, rewardsCount, isSmallPanel);
    const auto* event = EventHelper::GetEventBaseByEventId(points.EventId);
    _itemImage->sprite = event ? event->GetRewardSprite() : nullptr;
    _itemImage->SetEnabled(bool(_itemImage->sprite));
    _txtCount->SetText(Text::From(points.Count));
}

std::string PrefabCashShopBonusItem::GetItemHavingTimeLimitString(int itemId, int count) {
    const auto item = Statics::Instance().item.Get(itemId);
    if (!item) return "";
    const int minutes = count * item->value;
    if (minutes < 60 || minutes % 60 != 0) return ProjectExtensions::Locale("TIME_MINUTES", minutes);
    return ProjectExtensions::Locale("TIME_HOURS", minutes / 60);
}

void PrefabCashShopBonusItem::SetPosition(int index, int rewardsCount, bool isSmallPanel) {
    if (index >= RewardPlaces::MOST) {
        Log::Warning(Text::Format("A product has {0} items, and the cash shop shows the first four", rewardsCount));
        return gameObject->SetActive(false);
    }
    const auto& places = isSmallPanel ? IN_SMALL_PANEL : IN_LARGE_PANEL;
    places[std::min(rewardsCount, RewardPlaces::MOST) - 1].Put(*this, *_itemImage, *_txtCount, index);
    _txtCount->font = FontChanger::GetFont("Title");
}
