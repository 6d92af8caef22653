/*
 * Ties the agreements of the player and of the device to their reply keys, lists their fields and
 * tells whether the player has agreed.
 */
#include "data/model/records/account/AgreePerUser.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey AGREE_PER_USER("agree_per_user", &QorServerModel::agree_per_user);
static const ReplyKey AGREE_PER_DEVICE("agree_per_device", &QorServerModel::agree_per_device);

namespace ServerDatas {

void AgreePerUser::Describe(Fields& field) { FIELDS(field, id, personal_info_tm, terms_of_use_tm, updated); }

void AgreePerDevice::Describe(Fields& field) { FIELDS(field, device_id, access_right_tm, created); }

// Goes by updated alone; personal_info_tm and terms_of_use_tm aren't looked at.
bool AgreePerUser::IsAgreed() const { return !ExtensionMethod::IsNullOrEmpty(updated); }

}  // namespace ServerDatas
