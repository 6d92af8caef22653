/*
 * Registers ingame_supporter and picks a row's help percentage by the number of colours.
 */
#include "data/statics/rewards/IngameSupporter.h"

#include "data/statics/TableReader.h"

static const bool readsIngameSupporter = TableReader::Add("ingame_supporter", &StaticTables::ingame_supporter);

namespace ServerStatics {

void IngameSupporter::Describe(Fields& field) {
    FIELDS(field, id, point, block_count_3, block_count_4, block_count_5, block_count_6, block_count_7);
}

int IngameSupporter::GetRatio(int blockCount) const {
    const int ratios[] = {block_count_3, block_count_4, block_count_5, block_count_6, block_count_7};
    // The list starts at 3 colours, so 5 gives ratios[2], which is block_count_5; the range test
    // comes first and keeps the index inside the list.
    return blockCount >= 3 && blockCount <= 7 ? ratios[blockCount - 3] : -1;
}

}  // namespace ServerStatics
