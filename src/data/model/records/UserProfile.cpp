#include "data/model/records/UserProfile.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_PROFILE("user_profile", &QorServerModel::user_profile);
static const ReplyKey USER_PROFILE_SET("user_profile_set", &QorServerModel::user_profile_set);

void ServerDatas::UserProfile::Describe(Fields& field) {
    field("name", name);
    field("img_url", img_url);
    field("img_url_ex", img_url_ex);
    field("img_visible", img_visible);
    field("changed_cnt", changed_cnt);
    field("gender", gender);
    field("etc", etc);
    field("flag", flag);
    field("age", age);
    field("birthday", birthday);
    field("age_updated", age_updated);
}
