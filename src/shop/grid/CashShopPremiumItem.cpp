#include "shop/grid/CashShopPremiumItem.h"

#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "shop/RewardPlaces.h"
#include "shop/panels/PrefabCashShopBonusItem.h"

COMPONENT(CashShopPremiumItem);

// For one reward, for two, and so on.
static constexpr RewardPlaces IN_PREMIUM_PACK[RewardPlaces::MOST] = {
    {-30, 90, 30, 100, 24, {{0, -93}}},
    {-30, 75, 30, 65, 24, {{-45, -90}, {65, -90}}},
    {-30, 65, 30, 65, 24, {{7.5f, -68}, {-50, -115}, {65.5f, -115}}},
    {-30, 60, 25, 60, 24, {{-48, -70}, {62, -70}, {-48, -122}, {62, -122}}},
};

void CashShopPremiumItem::SetData(const ItemIdsData& inData, int inIndex, int inRewardsCount) {
    SetPosition(inIndex, inRewardsCount);
    _imgItem->sprite = inData.GetSpriteImage(true);
    _txtCount->SetText(inData.IsItemHavingTimeLimit()
                           ? PrefabCashShopBonusItem::GetItemHavingTimeLimitString(inData.item_subId, inData.item_count)
                           : Text::Format("x{0}", inData.item_count));
}

void CashShopPremiumItem::SetPosition(int inIndex, int inRewardsCount) {
    if (inIndex >= RewardPlaces::MOST) {
        Log::Warning("The premium pack has no room for a fifth item");
        return gameObject->SetActive(false);
    }
    IN_PREMIUM_PACK[std::min(inRewardsCount, RewardPlaces::MOST) - 1].Put(*this, *_imgItem, *_txtCount, inIndex);
}

void CashShopPremiumItem::Describe(Fields& field) { FIELDS(field, _imgItem, _txtCount); }
