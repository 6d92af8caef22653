/*
 * Ties the reply key player_remove_resp to the answer to a player's removal; both its fields are
 * texts.
 */
#include "data/model/records/account/PlayerRemoveResp.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PLAYER_REMOVE_RESP("player_remove_resp", &QorServerModel::player_remove_resp);

namespace ServerDatas {

void PlayerRemoveResp::Describe(Fields& field) { FIELDS(field, success, http_code); }

}  // namespace ServerDatas
