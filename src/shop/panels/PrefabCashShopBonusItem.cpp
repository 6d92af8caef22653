#include "shop/panels/PrefabCashShopBonusItem.h"

#include "data/ItemIdsData.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "locale/FontChanger.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PrefabCashShopBonusItem);

namespace {

constexpr int MOST_BONUS_ITEMS = 4;

struct BonusArrangement {
    float iconX, iconSize, countX, countSize, fontSize;
    Vector2 places[MOST_BONUS_ITEMS];
};

// For one to four items.
constexpr BonusArrangement IN_LARGE_PANEL[MOST_BONUS_ITEMS] = {
    {-60, 110, 40, 100, 40, {{10, 0}}},
    {-35, 70, 35, 65, 35, {{-60, 0}, {65, 0}}},
    {-35, 60, 35, 60, 30, {{0, 30}, {-55, -30}, {60, -30}}},
    {-35, 60, 35, 60, 30, {{-55, 30}, {60, 30}, {-55, -30}, {60, -30}}},
};
constexpr BonusArrangement IN_SMALL_PANEL[MOST_BONUS_ITEMS] = {
    {-50, 80, 40, 100, 38, {{0, 0}}},
    {-35, 70, 35, 65, 32, {{-60, 0}, {54, 0}}},
    {-35, 55, 35, 60, 25, {{0, 25}, {-55, -30}, {50, -30}}},
    {-35, 55, 35, 60, 22, {{-55, 33}, {50, 33}, {-55, -21}, {50, -21}}},
};

}  // namespace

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
    if (index >= MOST_BONUS_ITEMS) {
        Log::Warning(Text::Format("A product has {0} items, and the cash shop shows the first four", rewardsCount));
        return gameObject->SetActive(false);
    }
    const auto& arrangement =
        (isSmallPanel ? IN_SMALL_PANEL : IN_LARGE_PANEL)[std::min(rewardsCount, MOST_BONUS_ITEMS) - 1];
    const auto place = [](RectTransform& rect, float x, float size) {
        rect.SetAnchoredPosition({x, 0});
        rect.SetSize({size, size});
    };
    GetComponent<RectTransform>()->SetAnchoredPosition(arrangement.places[index]);
    place(_itemImage->GetRect(), arrangement.iconX, arrangement.iconSize);
    place(_txtCount->GetRect(), arrangement.countX, arrangement.countSize);
    _txtCount->font = FontChanger::GetFont("Title");
    _txtCount->fontSize = arrangement.fontSize;
}
