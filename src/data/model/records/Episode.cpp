/*
 * Ties the replies' episode members to the model and lists the fields by which both records are
 * read and stored.
 */
#include "data/model/records/Episode.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EPISODE_SET("episode_set", &QorServerModel::episode_set);
static const ReplyKey EPISODE_HVN_SET("episode_hvn_set", &QorServerModel::episode_hvn_set);

void ServerDatas::Episode::Describe(Fields& field) {
    FIELDS(field, friends, invite_count, modified, complete, unlock_start_tm, unlock_method, complete_tm);
}

void ServerDatas::EpisodeHvn::Describe(Fields& field) {
    FIELDS(field, id, area);
    // The device's own mark, so it is kept in the cache alone.
    field("isUnreported", isUnreported, Fields::ONLY_CACHED);
}
