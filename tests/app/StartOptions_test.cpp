/*
 * Checks how the command line is read into options: what is accepted, what is refused with a
 * message, and which combinations count as throwaway. Read gives an empty result on failure and
 * puts the reason in error. The flag isForPlayers is shared by the whole program and narrows what
 * Read accepts and Help lists.
 */
#include "app/StartOptions.h"

#include <gtest/gtest.h>

TEST(StartOptions, ReadsWhatIsGiven) {
    std::string error;
    const auto options = StartOptions::Read(
        {"--date", "2027-01-17", "--headless", "--size", "800x600", "--seed", "7", "--shot", "a.png"}, error);
    ASSERT_TRUE(options) << error;
    EXPECT_TRUE(options->headless);
    EXPECT_EQ(options->width, 800);
    EXPECT_EQ(options->height, 600);
    EXPECT_EQ(options->seed, 7u);
    EXPECT_EQ(options->shot, "a.png");
    // A date without a time means noon.
    EXPECT_EQ(options->date, DateTime(2027, 1, 17, 12));
    EXPECT_EQ(StartOptions::Read({"--fast", "--date", "2027-01-17 19:30"}, error)->date, DateTime(2027, 1, 17, 19, 30));
}

TEST(StartOptions, RefusesWhatItCannotUnderstand) {
    // The option at fault comes first in each case, since the message must name it. The date
    // 2027-01-17 is well formed and is accepted above beside --headless; alone it is refused.
    const std::vector<std::string> cases[] = {
        {"--fullscreen"},  {"--frames"},        {"--frames", "ten"},     {"--frames", "-1"},
        {"--size", "800"}, {"--size", "0x600"}, {"--size", "800x600px"}, {"--date", "2027-01-17"},
        {"--date", "17"}};
    for (const auto& arguments : cases) {
        std::string error;
        EXPECT_FALSE(StartOptions::Read(arguments, error)) << arguments.back();
        EXPECT_NE(error.find(arguments.front()), std::string::npos) << error;
    }
}

TEST(StartOptions, AStageAndAGameThatPlaysItselfLeaveThePlayersProgressAlone) {
    // Naming saves makes --auto and --headless keep their progress, but --stage and --way stay
    // throwaway even then.
    const std::pair<std::vector<std::string>, bool> cases[] = {
        {{}, false},
        {{"--developer", "--player", "anna"}, false},
        {{"--saves", "a"}, false},
        {{"--stage", "STAGE_7"}, true},
        {{"--stage", "STAGE_7", "--player", "anna", "--saves", "a"}, true},
        {{"--auto"}, true},
        {{"--auto", "--server", "http://a/"}, true},
        {{"--auto", "--saves", "a"}, false},
        {{"--headless"}, true},
        {{"--headless", "--auto", "--saves", "a"}, false},
        {{"--way", "A > B", "--saves", "a"}, true}};
    for (const auto& [arguments, isThrowaway] : cases) {
        std::string error;
        EXPECT_EQ(StartOptions::Read(arguments, error)->IsThrowaway(), isThrowaway)
            << testing::PrintToString(arguments);
    }
}

TEST(StartOptions, HelpKeepsEachOptionApartFromWhatItDoes) {
    EXPECT_NE(StartOptions::Help().find("--errands POPUP=BUTTONS;...  with --days: press"), std::string::npos);
    EXPECT_NE(StartOptions::Help().find("  --help  "), std::string::npos);
}

TEST(StartOptions, BuildsForPlayersLackTheDevelopersOptions) {
    std::string error;
    StartOptions::isForPlayers = true;
    EXPECT_TRUE(StartOptions::Read({"--size", "800x600"}, error));
    for (const char* option : {"--headless", "--auto"}) EXPECT_FALSE(StartOptions::Read({option}, error)) << option;
    EXPECT_FALSE(StartOptions::Read({"--stage", "STAGE_7"}, error));
    EXPECT_EQ(StartOptions::Help().find("--stage"), std::string::npos);
    // Put back, because the flag is static and would otherwise take the developers' options from
    // tests that run later in the same program.
    StartOptions::isForPlayers = false;
    EXPECT_TRUE(StartOptions::Read({"--stage", "STAGE_7", "--auto"}, error));
}
