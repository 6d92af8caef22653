// The hero race: whoever clears the most stages leads. The game works out how many are missing here, from the entry's
// "start_stage" and "clear_stage", so exactly what it sends is booked.

#include "localserver/Contest.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

const Contest HERO{.rounds = {21, "hero_reward_time"},
                   .entry = "hero_info",
                   .members = "group_hero_info_set",
                   .points = "clear_stage",
                   .worth = 1,
                   .prize = Contest::PrizesIn("hero_reward")};

const Settlement HERO_LETTER{HERO.rounds, "hero/reward", "POPUP_HERO_TITLE", HERO.PayByLetter()};

const Feature HERO_CALLS{{
    {"hero", HERO.Entry()},
    {"hero/group", HERO.Group()},
    {"hero/clearstage", HERO.Count("stage_count")},
    {"hero/reward", HERO.Reward()},
    {"hero/changenickname", Contest::ChangeNickname},
}};

}  // namespace

}  // namespace Local
