/*
 * Reads rewards written as "type:subId:count", with commas between several, and answers how to
 * name, count and draw them. CASH, COIN, HEART and STAR are mostly answered from the type and
 * count alone. For an ITEM the sub id leads to its row in the statics or, for timed items, to the
 * group that ItemExtension finds.
 */
#include "data/ItemIdsData.h"

#include "data/AskEvents.h"
#include "data/ItemExtension.h"
#include "data/PTEnums.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "engine/files/Resources.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "stage/InGame.h"

// Null for each type but ITEM, and callers also allow for an item without a row.
static std::shared_ptr<ServerStatics::Item> ItemRowOf(const ItemIdsData& reward) {
    return reward.item_type == ItemIdsData::ITEM ? Statics::Instance().item.Get(reward.item_subId) : nullptr;
}

ItemIdsData::ItemIdsData(std::string_view text) {
    const auto parts = Text::Split(text, ':');
    // With fewer than three parts the fields keep their defaults. A part that is no number becomes
    // 0, and parts after the third are ignored.
    if (parts.size() < 3) return;
    item_type = Text::ParseInt(parts[0]).value_or(0);
    item_subId = Text::ParseInt(parts[1]).value_or(0);
    item_count = Text::ParseInt(parts[2]).value_or(0);
}

std::vector<ItemIdsData> ItemIdsData::ParseItemIDs(std::string_view itemIds) {
    std::vector<ItemIdsData> items;
    // A malformed piece still gives an entry, so the result has as many entries as the text has
    // pieces.
    for (const auto& item : Text::Split(itemIds, ',')) items.emplace_back(item);
    return items;
}

// Writes the form that the constructor reads, so a reward survives being written and parsed again.
std::string ItemIdsData::GetItemIdsString() const {
    return Text::Format("{0}:{1}:{2}", item_type, item_subId, item_count);
}

// An item without a timed group has the key NONE, which is -1 and so fails the comparison.
bool ItemIdsData::IsItemHavingTimeLimit() const { return item_type == ITEM && GetGroupId(item_subId) > 0; }

bool ItemIdsData::HasHeartInfiniteItem() const {
    return item_type == ITEM && GetGroupId(item_subId) == ItemExtension::INFINITY_HEART;
}

bool ItemIdsData::IsInfinityInGameBlockItem() const {
    // Tests one span of ids with both ends included, without asking for the group.
    return item_type == ITEM && item_subId >= PTEnums::INGAME_INFINITY_TACO_START &&
           item_subId <= PTEnums::INGAME_INFINITY_BUTTERFLY_END;
}

bool ItemIdsData::IsInfinitySeasonalDecoItem() const {
    return item_type == ITEM && GetGroupId(item_subId) == ItemExtension::INFINITY_SEASONAL_DECO_ITEM;
}

int ItemIdsData::GetValue() const {
    // For these the count is the value. For an item it is the value in its row, for a single
    // piece: item_count is not multiplied in. A STAR has no row and gives 0.
    if (item_type == CASH || item_type == COIN || item_type == HEART) return item_count;
    const auto row = ItemRowOf(*this);
    return row ? row->value : 0;
}

int ItemIdsData::GetGroupId(int itemId) { return ItemExtension::GetTimedGroupKey(itemId); }

// Takes a bare id and cannot see the type, so it is meaningful only for the sub id of an ITEM.
float ItemIdsData::GetMultiplesValue(int itemId) {
    return GetGroupId(itemId) == ItemExtension::INFINITY_SEASONAL_DECO_ITEM ? 2 : 1;
}

std::string ItemIdsData::name() const {
    switch (item_type) {
        case CASH: return ProjectExtensions::Locale("CASH");
        case COIN: return ProjectExtensions::Locale("COIN");
        case HEART: return ProjectExtensions::Locale("HEART");
        case STAR: return ProjectExtensions::Locale("STAR");
    }
    // Other types have returned above; an item without a row gets an empty name.
    const auto row = ItemRowOf(*this);
    return row ? ProjectExtensions::Locale(row->name) : "";
}

std::string ItemIdsData::GetDescription() const {
    const auto row = ItemRowOf(*this);
    return row ? ProjectExtensions::Locale(row->desc) : "";
}

std::string ItemIdsData::GetCountName(std::string_view countKey, std::string_view timeKey) const {
    // A timed item shows its total time: a row value of 30 and a count of 2 put 60 into the text
    // of timeKey. A timed item without a row falls back to the text of countKey, like everything
    // that is counted.
    const auto row = IsItemHavingTimeLimit() ? ItemRowOf(*this) : nullptr;
    return row ? ProjectExtensions::Locale(timeKey, row->value * item_count)
               : ProjectExtensions::Locale(countKey, Text::Format("{0:N0}", item_count));
}

Ref<Sprite> ItemIdsData::GetSpriteImage(bool isDefaultIcon) const {
    static constexpr int HEAP_OF_COINS = 200;
    // Comes before the icons because this picture belongs to the running event and has no file
    // name of its own here.
    if (IsInfinitySeasonalDecoItem()) return GetEventWorldDecoImage();
    std::string icon;
    switch (item_type) {
        // From 200 on cash gets the second picture, but the default icon stays "cash_1" for each
        // amount.
        case CASH: icon = !isDefaultIcon && item_count >= HEAP_OF_COINS ? "cash_2" : "cash_1"; break;
        case HEART: icon = "heart"; break;
        case STAR: icon = "star"; break;
        // Timed items share the picture of their group: 30025 loads "ch_30021", or "reward_30021"
        // as the default icon. Counted items have one for each id.
        case ITEM: icon = std::to_string(IsItemHavingTimeLimit() ? GetGroupId(item_subId) : item_subId); break;
        // COIN has no case above and so ends here, without a picture.
        default: return nullptr;
    }
    return Resources::Load<Sprite>(
        Text::Format("Textures/CommonReward/{0}_{1}", isDefaultIcon ? "reward" : "ch", icon));
}

Ref<Sprite> ItemIdsData::GetSprite_SpecialReward(std::string_view imageId) {
    return Resources::Load<Sprite>(Text::Format("Textures/SpecialReward/{0}", imageId));
}

Ref<Sprite> ItemIdsData::GetEventWorldDecoImage() { return AskEvents::PictureOfFeast(); }

// Chooses the place on the canvas that belongs to a reward, with a separate set of keys while
// InGame is initialized. Timed hearts share the place of plain hearts; what is neither cash nor
// heart, coins and stars included, goes to the game start.
CanvasDepthChanger::E_CANVAS_ID ItemIdsData::GetRewardPositionKey() const {
    using enum CanvasDepthChanger::E_CANVAS_ID;
    if (item_type == CASH) return InGame::isInitialized ? IngameCash : Cash;
    if (item_type == HEART || HasHeartInfiniteItem()) return InGame::isInitialized ? IngameHeart : Heart;
    return InGame::isInitialized ? IngameGameStart : GameStart;
}
