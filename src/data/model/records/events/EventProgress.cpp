/*
 * Lists the fields of the player's progress in a campaign, and uses the campaign's name to find
 * both that record in the model and the event in the static data.
 */
#include "data/model/records/events/EventProgress.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/Events.h"

static const ReplyKey EVENT_PROGRESS("event_progress", &QorServerModel::event_progress);
static const ReplyKey EVENT_PROGRESS_SET("event_progress_set", &QorServerModel::event_progress_set);

namespace ServerDatas {

void EventProgress::Describe(Fields& field) { FIELDS(field, user_id, campaign, state, data, updated); }

// The set is looked up by the campaign's name, not by user_id.
std::shared_ptr<EventProgress> EventProgress::GetByCampaign(std::string_view name) {
    return ServerModel::Instance().event_progress_set.Get(name);
}

std::shared_ptr<ServerStatics::Events> EventProgress::targetEvent() const {
    return ServerStatics::Events::GetByCampaign(campaign);
}

// A result of 0 can mean the text "0" as well as a text that is no number.
int EventProgress::GetDataAsInt() const { return ExtensionMethod::IntValue(data); }

}  // namespace ServerDatas
