/*
 * Ties user_profile and user_profile_set to the profiles in the model and lists a profile's
 * fields, all of them texts.
 */
#include "data/model/records/UserProfile.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_PROFILE("user_profile", &QorServerModel::user_profile);
static const ReplyKey USER_PROFILE_SET("user_profile_set", &QorServerModel::user_profile_set);

void ServerDatas::UserProfile::Describe(Fields& field) {
    FIELDS(field, name, img_url, img_url_ex, img_visible, changed_cnt, gender, etc, flag, age, birthday, age_updated);
}
