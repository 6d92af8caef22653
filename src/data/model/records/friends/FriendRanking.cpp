#include "data/model/records/friends/FriendRanking.h"

#include "data/model/ReplyKey.h"

static const ReplyKey FRIEND_RANKING_LIST("friend_ranking_list", &QorServerModel::friend_ranking_list);
static const ReplyKey ROYALE_FRIEND_RANKING_LIST("royale_friend_ranking_list",
                                                 &QorServerModel::royale_friend_ranking_list);

namespace ServerDatas {

void FriendRanking::Describe(Fields& field) {
    field("user_id", user_id);
    field("rank", rank);
}

void RoyaleFriendRanking::Describe(Fields& field) {
    field("user_id", user_id);
    field("rank", rank);
}

}  // namespace ServerDatas
