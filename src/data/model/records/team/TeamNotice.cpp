/*
 * Ties "team_notice" to the model and names its two flags, which are compared as text.
 */
#include "data/model/records/team/TeamNotice.h"

#include "data/model/ReplyKey.h"

static const ReplyKey TEAM_NOTICE("team_notice", &QorServerModel::team_notice);

namespace ServerDatas {

void TeamNotice::Describe(Fields& field) { FIELDS(field, team_notice_join, team_notice_heart); }

}  // namespace ServerDatas
