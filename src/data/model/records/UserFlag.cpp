/*
 * Ties the reply key user_flag_set to the player's flags and lists a flag's fields.
 */
#include "data/model/records/UserFlag.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_FLAG_SET("user_flag_set", &QorServerModel::user_flag_set);

void ServerDatas::UserFlag::Describe(Fields& field) { FIELDS(field, key, value, updated); }
