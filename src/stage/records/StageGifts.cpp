/*
 * Looks up a stage's row in stage_reward and parses its goods afresh for each question, summing
 * the coins or joining the boosters with commas. A stage without a row gives 0 coins and an empty
 * text.
 */
#include "stage/records/StageGifts.h"

#include "data/ItemIdsData.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/StageReward.h"
#include "engine/values/Text.h"

static std::vector<ItemIdsData> GoodsOf(int stage) {
    const auto row = Statics::Instance().stage_reward.Get(stage);
    return row ? ItemIdsData::ParseItemIDs(row->item_ids) : std::vector<ItemIdsData>();
}

int StageGifts::Coins(int stage) {
    int coins = 0;
    for (const ItemIdsData& item : GoodsOf(stage))
        if (item.item_type == ItemIdsData::CASH) coins += item.item_count;
    return coins;
}

std::string StageGifts::Boosters(int stage) {
    std::vector<std::string> boosters;
    for (const ItemIdsData& item : GoodsOf(stage))
        if (item.item_type == ItemIdsData::ITEM) boosters.push_back(item.ToString());
    return Text::Join(boosters, ",");
}
