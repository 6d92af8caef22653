#include "data/model/records/Friend.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/records/UserData.h"

static const ReplyKey FRIEND_SET("friend_set", &QorServerModel::friend_set);

void ServerDatas::Friend::Describe(Fields& field) {
    field("user_id", user_id);
    field("inv_cv", inv_cv);
    field("invite_cnt", invite_cnt);
    field("user_data", user_data);
    field("player_id", player_id);
    field("platform_id", platform_id, Fields::ONLY_CACHED);
    field("invite_snd_tm", invite_snd_tm, Fields::ONLY_CACHED);
    field("heart_snd_tm", heart_snd_tm, Fields::ONLY_CACHED);
    field("heart_rqt_tm", heart_rqt_tm, Fields::ONLY_CACHED);
    field("closeness_pt", closeness_pt);
    field("facebook_id", facebook_id);
}

void ServerDatas::Friend::DecodeFromCustomData(const Json& json) {
    if (json.Has("platform_id")) platform_id = json["platform_id"].AsText();
    if (json.Has("invite_snd_tm")) invite_snd_tm = json["invite_snd_tm"].AsText();
    if (json.Has("heart_snd_tm")) heart_snd_tm = json["heart_snd_tm"].AsText();
    if (json.Has("heart_rqt_tm")) heart_rqt_tm = json["heart_rqt_tm"].AsText();
}

// The server wants a time even for what has never happened.
void ServerDatas::Friend::EncodeToCustomData(Json& json) const {
    const auto orNever = [](const std::string& time) { return ExtensionMethod::IsNullOrEmpty(time) ? "0" : time; };
    json.Set("invite_snd_tm", orNever(invite_snd_tm));
    json.Set("heart_snd_tm", orNever(heart_snd_tm));
    json.Set("heart_rqt_tm", orNever(heart_rqt_tm));
}
