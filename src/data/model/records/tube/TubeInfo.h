#pragma once

#include <string>

#include "data/model/records/races/GroupMember.h"

class Fields;
class Json;

namespace ServerDatas {

// A player's entry in a race of the tube mode.
struct TubeInfo : GroupMember {
    int rank = 0;     // 0 until the server has settled it at the end
    std::string cnt;  // likes
    std::string tier;

    int Points() const override;

    // The entry of the run that is under way, in the ranking beside the board. No reply brings one.
    bool IsMyCurrentRecord = false;
    void SetMyCurrentRecord(const TubeInfo* inOriginal);  // with the picture of the player's earlier entry, if any
    void UpdateMyCount(int inCount);

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json&) { IsMyCurrentRecord = false; }
};

// The player's tier while they have no entry.
struct TubeTierInfo {
    std::string user_id, tier;

    void Describe(Fields& field);
};

// The server knows these two forms, but no reply carries them.
struct TubeRaceInfo {
    std::string race_id, group_id, user_id, nickname, tier, cnt, created, updated;

    void Describe(Fields& field);
};

struct TubeRewardInfo {
    std::string reset_today, rewards, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
