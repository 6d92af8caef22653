// The taco race. A cleared stage brings as many tacos as were made in it; on the wire they are waffles.

#include "localserver/Contest.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

const Contest TACO{.rounds = {19, "taco_racing_reward_time"},
                   .entry = "user_race_info",
                   .members = "group_race_info_set",
                   .points = "waffle_cnt",
                   .worth = 14,
                   .prize = Contest::PrizesIn("waffle_racing_reward")};

const Settlement TACO_LETTER{TACO.rounds, "taco/reward", "POPUP_TACO_RACE_TITLE", TACO.PayByLetter()};

const Feature TACO_CALLS{{
    {"taco", TACO.Entry()},
    {"taco/group", TACO.Group()},
    {"taco/addwafflecnt", TACO.Count("waffle_cnt")},
    {"taco/reward", TACO.Reward()},
    {"taco/changenickname", Contest::ChangeNickname},
}};

}  // namespace

}  // namespace Local
