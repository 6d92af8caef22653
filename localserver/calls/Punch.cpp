// The Punch race: a stage brings 10 to 100 points, more after a winning streak.

#include "localserver/Contest.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

const Contest PUNCH{.rounds = {18, "punch_reward_time"},
                    .entry = "punch_info",
                    .members = "group_punch_info_set",
                    .points = "score",
                    .worth = 75,
                    .prize = Contest::PrizesIn("punch_reward")};

const Settlement PUNCH_LETTER{PUNCH.rounds, "punch/reward", "POPUP_PUNCH_TITLE", PUNCH.PayByLetter()};

const Feature PUNCH_CALLS{{
    {"punch", PUNCH.Entry()},
    {"punch/group", PUNCH.Group()},
    {"punch/addscore", PUNCH.Count("score")},
    {"punch/reward", PUNCH.Reward()},
    {"punch/changenickname", Contest::ChangeNickname},
}};

}  // namespace

}  // namespace Local
