#include "data/model/records/friends/FriendStage.h"

#include "data/model/ReplyKey.h"

static const ReplyKey FRIEND_STAGE_SET("friend_stage_set", &QorServerModel::friend_stage_set);
static const ReplyKey FRIEND_SCORE_SET_SET("friend_score_set_set", &QorServerModel::friend_score_set_set);
static const ReplyKey GAMEFRIEND_SET("gamefriend_set", &QorServerModel::gamefriend_set);

namespace ServerDatas {

void FriendStage::Describe(Fields& field) {
    field("user_id", user_id);
    field("current_stage", current_stage);
    field("current_episode", current_episode);
    field("star1_cnt", star1_cnt);
    field("star2_cnt", star2_cnt);
    field("star3_cnt", star3_cnt);
    field("star4_cnt", star4_cnt);
    field("star5_cnt", star5_cnt);
}

void FriendScore::Describe(Fields& field) {
    field("user_id", user_id);
    field("score", score);
}

void Gamefriend::Describe(Fields& field) { field("friend_id", friend_id); }

}  // namespace ServerDatas
