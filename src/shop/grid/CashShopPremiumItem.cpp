#include "shop/grid/CashShopPremiumItem.h"

#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "shop/panels/PrefabCashShopBonusItem.h"

COMPONENT(CashShopPremiumItem);

namespace {

struct PremiumLayout {
    Vector2 places[4];
    float iconSize, countX, textSize;
};

// For one reward, for two, and so on.
constexpr PremiumLayout PREMIUM_LAYOUTS[] = {
    {{{0, -93}}, 90, 30, 100},
    {{{-45, -90}, {65, -90}}, 75, 30, 65},
    {{{7.5f, -68}, {-50, -115}, {65.5f, -115}}, 65, 30, 65},
    {{{-48, -70}, {62, -70}, {-48, -122}, {62, -122}}, 60, 25, 60},
};

}  // namespace

void CashShopPremiumItem::SetData(const ItemIdsData& inData, int inIndex, int inRewardsCount) {
    SetPosition(inIndex, inRewardsCount);
    _imgItem->sprite = inData.GetSpriteImage(true);
    _txtCount->SetText(inData.IsItemHavingTimeLimit()
                           ? PrefabCashShopBonusItem::GetItemHavingTimeLimitString(inData.item_subId, 1)
                           : Text::Format("X{0}", inData.item_count));
}

void CashShopPremiumItem::SetPosition(int inIndex, int inRewardsCount) {
    constexpr int ROOM = std::size(PREMIUM_LAYOUTS);
    constexpr float ICON_X = -30;
    if (inIndex >= ROOM) {
        Log::Warning("The premium pack has no room for a fifth item");
        return gameObject->SetActive(false);
    }
    const PremiumLayout& layout = PREMIUM_LAYOUTS[std::min(inRewardsCount, ROOM) - 1];
    GetComponent<RectTransform>()->SetAnchoredPosition(layout.places[inIndex]);
    _imgItem->GetRect().SetAnchoredPosition({ICON_X, 0});
    _imgItem->GetRect().SetSize({layout.iconSize, layout.iconSize});
    _txtCount->GetRect().SetAnchoredPosition({layout.countX, 0});
    _txtCount->GetRect().SetSize({layout.textSize, layout.textSize});
}

void CashShopPremiumItem::Describe(Fields& field) { FIELDS(field, _imgItem, _txtCount); }
