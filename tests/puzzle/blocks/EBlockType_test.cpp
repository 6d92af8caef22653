#include <gtest/gtest.h>

#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"

namespace {

using namespace EBlockTypeUtil;

struct Named {
    const char* name;
    const BlockRule& rule;
};

// The types for which a rule holds, of those that tests ask for.
std::string HoldingFor(int type, std::initializer_list<Named> rules) {
    std::string names;
    for (const Named& named : rules)
        if (named.rule(type)) names += std::string(names.empty() ? "" : " ") + named.name;
    return names;
}

TEST(EBlockType, EachTypeKeepsToItsRules) {
    struct Case {
        int type;
        const char* moves;
        const char* hitBy;
        const char* looks;
    };
    for (auto [type, moves, hitBy, looks] : std::vector<Case>{
             {-1, "slides swaps", "blast axe cross bee tram", ""},
             {0, "slides swaps shuffles", "blast axe cross bee tram", ""},
             {3, "slides swaps matches shuffles", "blast axe cross bee tram floor", "tension bounce slice"},
             {101, "slides swaps", "blast axe cross bee tram floor", "tension bounce"},
             {106, "slides swaps", "blast axe cross bee tram", ""},
             {108, "slides swaps", "tram floor", "tension bounce"},
             {112, "slides swaps", "axe cross bee tram floor", ""},
             {116, "slides", "blast axe cross bee tram floor", ""},
             {117, "slides swaps", "blast axe cross bee tram floor", ""},
             {123, "slides swaps", "blast axe floor", "tension"},
             {203, "", "match blast axe cross bee", ""},
             {204, "", "match blast axe cross bee tram", ""},
             {256, "slides swaps", "match blast axe cross bee tram", ""},
             {302, "slides swaps", "", "bounce"},
             {501, "", "match blast axe cross bee", ""},
             {502, "", "blast axe cross bee", ""},
             {506, "", "", ""},
             {535, "", "cross tram", ""},
             {561, "", "match blast axe cross bee floor", ""},
             {566, "", "", ""},
             {571, "slides swaps", "match blast axe cross bee", ""},
             {583, "slides swaps", "match blast axe cross bee", ""},
             {999, "", "blast axe cross bee", ""},
             {9999, "slides swaps", "blast axe cross bee tram", ""},
             {1 << 30, "slides swaps", "blast axe cross bee tram", ""}}) {
        EXPECT_EQ(HoldingFor(type, {{"slides", IsSlidableBlock},
                                    {"swaps", IsSwappableType},
                                    {"matches", IsMatchableType},
                                    {"shuffles", IsShufflableType}}),
                  moves)
            << type;
        EXPECT_EQ(HoldingFor(type, {{"match", IsRemovableByAroundMatch},
                                    {"blast", IsRemovableBySpecialBlock},
                                    {"axe", IsRemovableByAxItem},
                                    {"cross", IsAttackableByCrossBlock},
                                    {"bee", IsAttackableByHoneyBeeBlock},
                                    {"tram", IsTramRemovableBlockType},
                                    {"floor", IsAttackableBoardTile}}),
                  hitBy)
            << type;
        EXPECT_EQ(
            HoldingFor(type,
                       {{"tension", IsTensionable}, {"bounce", HasCutionAnimation}, {"slice", HasSliceBlockImage}}),
            looks)
            << type;
    }
}

TEST(EBlockType, LevelsBelongToTheirFamily) {
    struct Case {
        int type, pool, first, layers, goal;
        std::vector<int> levels;
    };
    for (const auto& [type, pool, first, layers, goal, levels] :
         std::vector<Case>{{-1, -1, -1, 1, -1, {}},
                           {5, 0, 5, 1, 5, {}},
                           {203, 201, 201, 3, 201, {201, 202, 203, 204, 205}},
                           {204, 201, 204, 4, 204, {201, 202, 203, 204, 205}},
                           {212, 211, 211, 2, 312, {211, 212, 213}},
                           {214, 214, 214, 4, 214, {}},
                           {241, 241, 241, 1, 10101, {}},
                           {252, 251, 251, 2, 256, {}},
                           {302, 301, 302, 1, 301, {}},
                           {326, 326, 326, 1, 321, {}},
                           {332, 331, 331, 2, 332, {}},
                           {502, 501, 501, 1, 501, {501, 502}},
                           {508, 506, 506, 2, 508, {}},
                           {516, 516, 516, 1, 511, {}},
                           {523, 521, 521, 1, 523, {}},
                           {536, 531, 536, 1, 536, {}},
                           {553, 551, 551, 3, 551, {551, 552, 553}},
                           {562, 561, 561, 2, 562, {561, 562}},
                           {567, 566, 566, 2, 566, {566, 567}}}) {
        EXPECT_EQ(GetPrimaryTypeId(type), pool) << type;
        EXPECT_EQ(GetTypeBaseId(type), first) << type;
        EXPECT_EQ(GetLayerCount(type), layers) << type;
        EXPECT_EQ(ConvertMissionId(type), goal) << type;
        EXPECT_EQ(GetBlockGroupIds(type), levels) << type;
    }
    EXPECT_EQ(GetRelatedMissionId(562), 10061);
    EXPECT_EQ(GetRelatedMissionId(571), 566);
    EXPECT_EQ(GetRelatedMissionId(1), -1);
}

TEST(EBlockType, GoalsCountWhenTheirBlockArrives) {
    BoardSize::Set(9, 11);
    for (auto [type, cell, seconds] : std::vector<std::tuple<int, int, float>>{
             {1, 13, 0.84f}, {262, 13, 0.34f}, {201, 13, 0.44f}, {566, 13, 1.44f}, {313, 13, 1.5f}, {511, 13, 1.8f}})
        EXPECT_FLOAT_EQ(GetDelayMissionUpdateTime(type, cell), seconds) << type;
}

}  // namespace
