#pragma once

// The first number of a reward in a campaign or a message. It is kept as it came, also when it is none of these.
enum class ERewardType : int { UNKNOWN = -1, COIN, HEART, BURRITO, GIFT_BOX_01, GIFT_BOX_02, GIFT_BOX_03 };
