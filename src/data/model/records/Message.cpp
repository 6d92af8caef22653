#include "data/model/records/Message.h"

#include "data/model/ReplyKey.h"

static const ReplyKey MESSAGE("message", &QorServerModel::message);
static const ReplyKey MESSAGE_SET("message_set", &QorServerModel::message_set);

void ServerDatas::Message::Describe(Fields& field) {
    field("id", id);
    field("sender", sender);
    field("tm", tm);
    field("m_type", m_type);
    field("campaign", campaign, Fields::ONLY_CACHED);
}

void ServerDatas::Message::DecodeFromCustomData(const Json& json) {
    if (json.Has("campaign")) campaign = json["campaign"].AsText();
}
