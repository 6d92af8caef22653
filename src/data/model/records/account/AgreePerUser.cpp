#include "data/model/records/account/AgreePerUser.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey AGREE_PER_USER("agree_per_user", &QorServerModel::agree_per_user);
static const ReplyKey AGREE_PER_DEVICE("agree_per_device", &QorServerModel::agree_per_device);

namespace ServerDatas {

void AgreePerUser::Describe(Fields& field) {
    field("id", id);
    field("personal_info_tm", personal_info_tm);
    field("terms_of_use_tm", terms_of_use_tm);
    field("updated", updated);
}

void AgreePerDevice::Describe(Fields& field) {
    field("device_id", device_id);
    field("access_right_tm", access_right_tm);
    field("created", created);
}

bool AgreePerUser::IsAgreed() const { return !ExtensionMethod::IsNullOrEmpty(updated); }

}  // namespace ServerDatas
