/*
 * Checks how indented text becomes a tree of lines, each with its words and the lines below it.
 */
#include "engine/values/Outline.h"

#include <gtest/gtest.h>

namespace {

TEST(Outline, ReadsWordsAndWhatBelongsToThem) {
    // A # inside a word starts no comment. The line indented by four spaces stands beside the
    // tabbed one, not below it.
    auto file = Outline::Read("# a file\r\n"
                              "state idle   # rests\r\n"
                              "\tcolor 0:#ff8000\n"
                              "\n"
                              "      at 1 Say \"two words \\\"#1\\\"\" \"\"\n"
                              "    deeper\n"
                              "state last \"open");
    ASSERT_EQ(file.below.size(), 2u);
    auto& idle = file.below[0];
    EXPECT_EQ(idle.words, (std::vector<std::string>{"state", "idle"}));
    ASSERT_EQ(idle.below.size(), 2u);
    EXPECT_EQ(idle.below[0].Word(1), "0:#ff8000");
    ASSERT_EQ(idle.below[0].below.size(), 1u);
    EXPECT_EQ(idle.below[0].below[0].words, (std::vector<std::string>{"at", "1", "Say", "two words \"#1\"", ""}));
    // Line numbers start at 1 and count comments and empty lines.
    EXPECT_EQ(idle.below[1].number, 6);
    EXPECT_EQ(file.below[1].Word(2), "open");
    EXPECT_EQ(file.below[1].Word(3), "");
}

}  // namespace
