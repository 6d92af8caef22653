/*
 * Ties six reply keys to the campaigns open to the player, the player's entries and the campaigns'
 * totals, and lists the fields of the three record types. Each type has two keys, one for a single
 * record and one for a list or set.
 */
#include "data/model/records/campaigns/EventCampaign.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_CAMPAIGN("event_campaign", &QorServerModel::event_campaign);
static const ReplyKey EVENT_CAMPAIGN_LIST("event_campaign_list", &QorServerModel::event_campaign_list);
static const ReplyKey USER_EVENT("user_event", &QorServerModel::user_event);
static const ReplyKey USER_EVENT_SET("user_event_set", &QorServerModel::user_event_set);
static const ReplyKey EVENT_CAMPAIGN_STAT("event_campaign_stat", &QorServerModel::event_campaign_stat);
static const ReplyKey EVENT_CAMPAIGN_STAT_SET("event_campaign_stat_set", &QorServerModel::event_campaign_stat_set);

namespace ServerDatas {

// The name is the sole field; ServerStatics::Events::GetByCampaign finds a campaign by such a
// name.
void EventCampaign::Describe(Fields& field) { FIELDS(field, campaign); }

void UserEvent::Describe(Fields& field) { FIELDS(field, user_id, campaign, created); }

void EventCampaignStat::Describe(Fields& field) { FIELDS(field, id, campaign, amount, user_cnt); }

}  // namespace ServerDatas
