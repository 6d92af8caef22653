#include "data/model/records/campaigns/EventCampaign.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_CAMPAIGN("event_campaign", &QorServerModel::event_campaign);
static const ReplyKey EVENT_CAMPAIGN_LIST("event_campaign_list", &QorServerModel::event_campaign_list);
static const ReplyKey USER_EVENT("user_event", &QorServerModel::user_event);
static const ReplyKey USER_EVENT_SET("user_event_set", &QorServerModel::user_event_set);
static const ReplyKey EVENT_CAMPAIGN_STAT("event_campaign_stat", &QorServerModel::event_campaign_stat);
static const ReplyKey EVENT_CAMPAIGN_STAT_SET("event_campaign_stat_set", &QorServerModel::event_campaign_stat_set);

namespace ServerDatas {

void EventCampaign::Describe(Fields& field) { field("campaign", campaign); }

void UserEvent::Describe(Fields& field) {
    field("user_id", user_id);
    field("campaign", campaign);
    field("created", created);
}

void EventCampaignStat::Describe(Fields& field) {
    field("id", id);
    field("campaign", campaign);
    field("amount", amount);
    field("user_cnt", user_cnt);
}

}  // namespace ServerDatas
