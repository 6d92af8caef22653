/*
 * Ties three reply keys about friends to their sets in the model, and lists the fields of each
 * record. The stages, star counts and scores are kept as text, so a reader has to turn them into
 * numbers first.
 */
#include "data/model/records/friends/FriendStage.h"

#include "data/model/ReplyKey.h"

static const ReplyKey FRIEND_STAGE_SET("friend_stage_set", &QorServerModel::friend_stage_set);
static const ReplyKey FRIEND_SCORE_SET_SET("friend_score_set_set", &QorServerModel::friend_score_set_set);
static const ReplyKey GAMEFRIEND_SET("gamefriend_set", &QorServerModel::gamefriend_set);

namespace ServerDatas {

void FriendStage::Describe(Fields& field) {
    FIELDS(field, user_id, current_stage, current_episode, star1_cnt, star2_cnt, star3_cnt, star4_cnt, star5_cnt);
}

void FriendScore::Describe(Fields& field) { FIELDS(field, user_id, score); }

void Gamefriend::Describe(Fields& field) { FIELDS(field, friend_id); }

}  // namespace ServerDatas
