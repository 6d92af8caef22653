/*
 * Ties "offer_reward_set" to the model and names the two text fields of a reward.
 */
#include "data/model/records/shop/OfferReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey OFFER_REWARD_SET("offer_reward_set", &QorServerModel::offer_reward_set);

namespace ServerDatas {

void OfferReward::Describe(Fields& field) { FIELDS(field, id, purchased); }

}  // namespace ServerDatas
