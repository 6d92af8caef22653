#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A stage that the player has cleared, by its number.
struct Stage {
    std::string score, play_time, star_cnt;
    std::string cl_rwd_normal;  // when its reward was taken, ms since 1970
    std::string cl_rwd_hard, cl_rwd_very_hard, bonus_stage_reward_level, stage_num;

    void Describe(Fields& field);
};

struct StageClearAllReward {
    std::string stage_id;

    void Describe(Fields& field);
};

struct SlotInfo {
    std::string status, slot_num, animal_friends_id, tm, mktm;

    void Describe(Fields& field);
};

struct TutorialRewardStatus {
    std::string id, tm;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
