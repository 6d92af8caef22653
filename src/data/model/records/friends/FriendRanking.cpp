/*
 * Ties two reply keys to their lists in the model, one for each ranking of friends, and lists the
 * fields of their entries. Both kinds of entry have the same two fields, but stay separate types.
 */
#include "data/model/records/friends/FriendRanking.h"

#include "data/model/ReplyKey.h"

static const ReplyKey FRIEND_RANKING_LIST("friend_ranking_list", &QorServerModel::friend_ranking_list);
static const ReplyKey ROYALE_FRIEND_RANKING_LIST("royale_friend_ranking_list",
                                                 &QorServerModel::royale_friend_ranking_list);

namespace ServerDatas {

void FriendRanking::Describe(Fields& field) { FIELDS(field, user_id, rank); }

void RoyaleFriendRanking::Describe(Fields& field) { FIELDS(field, user_id, rank); }

}  // namespace ServerDatas
