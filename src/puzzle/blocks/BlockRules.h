#pragma once

#include <initializer_list>

#include "puzzle/blocks/EBlockType.h"

// What the game does with blocks of one kind. A folder that has blocks of its own lists all rules that hold for them in
// its BlockRules.cpp; EBlockType.h says what each rule means. Later rows add to the earlier ones:
//
//   namespace EBlockTypeUtil {
//
//   static const BlockRules rules{
//       {{PLUM_LV_1, PLUM_LV_2}, {IsSlidableBlock, IsRemovableByAroundMatch, GetTargetPriority.Is(25)}},
//       {PLUM_LV_1, {IsRemovalbleByOneShot}},
//   };
//
//   }  // namespace EBlockTypeUtil
//
// `RULES=keep ./test puzzle/blocks` shows what has come of it, beside all others.
class BlockRules {
public:
    struct Types {  // one type, or those from the first to the last
        int first, last;
        Types(int type) : first(type), last(type) {}
        Types(int first, int last) : first(first), last(last) {}
    };
    struct Fact {
        BlockRule* rule = nullptr;  // holds
        BlockNumber* number = nullptr;
        int value = 0;
        Fact(BlockRule& rule) : rule(&rule) {}
        Fact(BlockNumber::Given given) : number(&given.number), value(given.value) {}
    };
    struct Row {
        Types types;
        std::initializer_list<Fact> facts;
    };
    BlockRules(std::initializer_list<Row> rows);

    static bool Has(int type);  // whether a list names it
};

namespace EBlockTypeUtil {
using namespace EBlockType;
}
