#include "data/model/records/Episode.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EPISODE_SET("episode_set", &QorServerModel::episode_set);
static const ReplyKey EPISODE_HVN_SET("episode_hvn_set", &QorServerModel::episode_hvn_set);

void ServerDatas::Episode::Describe(Fields& field) {
    field("friends", friends);
    field("invite_count", invite_count);
    field("modified", modified);
    field("complete", complete);
    field("unlock_start_tm", unlock_start_tm);
    field("unlock_method", unlock_method);
    field("complete_tm", complete_tm);
}

void ServerDatas::EpisodeHvn::Describe(Fields& field) {
    field("id", id);
    field("area", area);
}
