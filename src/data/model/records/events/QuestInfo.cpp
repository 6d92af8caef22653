#include "data/model/records/events/QuestInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey QUEST_INFO("quest_info", &QorServerModel::quest_info);

void ServerDatas::QuestInfo::Describe(Fields& field) {
    field("id", id);
    field("goal", goal);
    field("point", point);
    field("tier", tier);
    field("reward", reward);
    field("quest_reward", quest_reward);
}

bool ServerDatas::QuestInfo::HasBonusReward() const { return !ExtensionMethod::IsNullOrEmpty(reward); }
