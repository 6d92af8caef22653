#pragma once

class Fields;

namespace ServerStatics {

// How much the board secretly helps a player who keeps failing.
struct IngameSupporter {
    int id = 0;
    int point = 0;  // from so many points of help
    int block_count_3 = 0, block_count_4 = 0, block_count_5 = 0, block_count_6 = 0,
        block_count_7 = 0;  // percent, by the colours of the stage

    int GetRatio(int blockCount) const;  // -1 for fewer than 3 colours or more than 7

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
