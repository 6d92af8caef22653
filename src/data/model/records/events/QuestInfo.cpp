/*
 * Ties the reply key quest_info to the player's quest and lists its fields.
 */
#include "data/model/records/events/QuestInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey QUEST_INFO("quest_info", &QorServerModel::quest_info);

void ServerDatas::QuestInfo::Describe(Fields& field) { FIELDS(field, id, goal, point, tier, reward, quest_reward); }

// Goes by the text of reward alone; the flag quest_reward plays no part.
bool ServerDatas::QuestInfo::HasBonusReward() const { return !ExtensionMethod::IsNullOrEmpty(reward); }
