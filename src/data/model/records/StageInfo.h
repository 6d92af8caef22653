#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How far the player has come on the road of stages.
struct StageInfo {
    int current_stage = 0;  // the next one to be cleared
    int current_episode = 0;
    std::string star1_cnt, star2_cnt, star3_cnt, star4_cnt, star5_cnt;

    void Describe(Fields& field);

    int GetCurrentStage() const { return current_stage; }
    int GetTotalStage() const { return current_stage; }
};

}  // namespace ServerDatas
