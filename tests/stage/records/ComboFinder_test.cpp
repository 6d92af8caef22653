/*
 * Checks how a finder matches combos, each a map from block type to count, against the types it
 * was told to look for. One test runs a table of single searches under different switches, the
 * other searches a list of combos.
 */
#include <gtest/gtest.h>

#include "Headless.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/records/InGameComboFinderData.h"

namespace {

using namespace EBlockType;
using Combo = InGameComboFinderData::Combo;

class ComboFinder : public Headless {};

struct Search {
    std::vector<int> wanted;
    bool isStrict, isDivided, hasTacos;
    Combo combo;
    bool isFound;
};

}  // namespace

TEST_F(ComboFinder, KnowsWhatCountsAsWhat) {
    const int V = SPECIAL_MATCH_4_V, H = SPECIAL_MATCH_4_H, TACO_V = SPECIAL_TACO_V, TACO_H = SPECIAL_TACO_H;
    // Undivided, vertical and horizontal pieces stand for each other. A taco stands for a plain
    // piece while tacos are included, but plain ones don't make a wanted taco. A type listed twice
    // needs a count of two, and strict refuses a surplus, so one wanted V fails on {V, 2}.
    const Search cases[] = {
        {{}, false, false, true, {{V, 1}}, false},
        {{V}, false, false, true, {{TACO_H, 1}}, true},
        {{V}, false, false, false, {{TACO_H, 1}}, false},
        {{V}, false, false, false, {{H, 1}}, true},
        {{V}, false, true, true, {{TACO_V, 1}}, true},
        {{V}, false, true, true, {{TACO_H, 1}}, false},
        {{V}, false, true, true, {{H, 1}}, false},
        {{TACO_V}, false, false, true, {{TACO_H, 1}}, true},
        {{TACO_V}, false, false, true, {{V, 3}}, false},
        {{V}, true, false, true, {{V, 2}}, false},
        {{V}, false, false, true, {{V, 2}}, true},
        {{SPECIAL_CROSS, SPECIAL_CROSS}, false, false, true, {{SPECIAL_CROSS, 1}}, false},
        {{V, SPECIAL_MATCH_LT}, false, true, false, {{V, 1}, {SPECIAL_MATCH_LT, 1}, {H, 4}}, true},
        {{V, SPECIAL_MATCH_LT}, false, true, false, {{V, 2}}, false},
    };
    for (const Search& row : cases) {
        InGameComboFinderData finder;
        finder.Add(row.wanted);
        finder.SetFindStrict = row.isStrict;
        finder.SetDivideTacoVerticalHorizontal = row.isDivided;
        finder.SetIncludingSpecialTaco = row.hasTacos;
        // The distance from the start of the table is the row's index, which needs the loop to
        // take rows by reference.
        EXPECT_EQ(finder.Has(row.combo), row.isFound) << &row - cases;
    }
}

TEST_F(ComboFinder, LooksThroughAWholeStage) {
    const std::vector<Combo> combos{{{SPECIAL_MATCH_4_H, 1}}, {{SPECIAL_MATCH_4_V, 1}}, {{SPECIAL_MATCH_4_V, 2}}};
    InGameComboFinderData finder;
    EXPECT_EQ(finder.IndexOf(combos), -1);
    finder.Add({SPECIAL_MATCH_4_V, 1, SPECIAL_MATCH_4_H});
    ExpectLog(ELog::ERROR, "파라미터는");
    EXPECT_EQ(finder.GetComboCount(combos), 0) << "half a pair adds nothing";

    finder.SetDivideTacoVerticalHorizontal = true;
    finder.Add({SPECIAL_MATCH_4_V, 1});
    // Divided, the vertical combos alone match, hence index 1 and two hits; undivided, the
    // horizontal one would match too and give 0 and 3.
    EXPECT_EQ(finder.IndexOf(combos), 1);
    EXPECT_EQ(finder.GetComboCount(combos), 2);
    EXPECT_EQ(InGameComboFinderData::GetTotalCount({{1, 2}, {3, 4}}), 6);
}
