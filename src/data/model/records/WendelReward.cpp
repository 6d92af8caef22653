/*
 * Lists the fields of a hidden reward and splits its item_ids into type, item and count.
 */
#include "data/model/records/WendelReward.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "engine/values/Text.h"

static const ReplyKey WENDEL_REWARD_LIST("wendel_reward_list", &QorServerModel::wendel_reward_list);

void ServerDatas::WendelReward::Describe(Fields& field) {
    FIELDS(field, id, item_ids);
    field("rewardType", rewardType, Fields::ONLY_CACHED);
    field("itemId", itemId, Fields::ONLY_CACHED);
    field("rewardCount", rewardCount, Fields::ONLY_CACHED);
}

// Needs item_ids to be filled already; the JSON itself isn't used. "3:12:2" becomes Type::Item,
// item "12" and count 2.
void ServerDatas::WendelReward::DecodeFromCustomData(const Json&) {
    std::vector<std::string> parts = Text::Split(item_ids, ':');
    // Missing parts become empty texts, so that all three can be read below.
    parts.resize(3);
    rewardType = Type(ExtensionMethod::IntValue(parts[0]));
    itemId = parts[1];
    rewardCount = ExtensionMethod::IntValue(parts[2]);
}
