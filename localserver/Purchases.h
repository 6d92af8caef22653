#pragma once

#include <string>
#include <string_view>

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"

namespace Local {

class Call;

// What the rows of the table "payment" give, and when the caller has had them, for money or as a free offer.
namespace Purchases {

inline constexpr const char* COLLECTION = "payment_stats_total_set";

std::string GoodsOf(const Call& call, const Json& payment);  // its cash and its package, as a list for Grant

int CountSince(Call& call, std::string_view paymentId, DateTime since);
int CountTowardsLimit(Call& call, const Json& payment);  // those since its max_pay_count was last changed

void Note(Call& call, const std::string& paymentId);  // one more, now; the record goes into the reply

}  // namespace Purchases

}  // namespace Local
