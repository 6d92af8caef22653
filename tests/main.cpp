#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>
#include <string_view>
#include <vector>

//   tests [FOLDER]    runs the tests of one folder, or all: those of puzzle/board are written in tests/puzzle/board/.
//                     Options of GoogleTest work too.
//   tests --list      prints the folder and the name of each test
//   tests --serve     runs the tests whose names it reads, one in a line; tools/run_tests hands them out

struct WrittenTest {
    std::string folder, name;
};

static std::vector<WrittenTest> AllTests() {
    constexpr size_t BEGINNING = std::string_view("tests/").size();
    std::vector<WrittenTest> tests;
    const auto* all = testing::UnitTest::GetInstance();
    for (int s = 0; s < all->total_test_suite_count(); ++s) {
        const auto* suite = all->GetTestSuite(s);
        for (int t = 0; t < suite->total_test_count(); ++t) {
            const auto* test = suite->GetTestInfo(t);
            const std::string file = test->file();
            tests.push_back(
                {file.substr(BEGINNING, file.rfind('/') - BEGINNING), std::string(suite->name()) + "." + test->name()});
        }
    }
    return tests;
}

static int List() {
    for (const auto& [folder, name] : AllTests()) std::cout << folder << " " << name << "\n";
    return 0;
}

static int Serve() {
    const auto* run = testing::UnitTest::GetInstance();
    for (std::string name; std::getline(std::cin, name);) {
        GTEST_FLAG_SET(filter, name);
        const bool hasFailed = RUN_ALL_TESTS() != 0 || run->test_to_run_count() != 1;
        const char* outcome = hasFailed ? "failed" : run->skipped_test_count() > 0 ? "skipped" : "passed";
        std::cout << "\nOutcome of " << name << ": " << outcome << std::endl;
    }
    return 0;
}

static int RunFolder(const std::string& wanted) {
    std::string filter;
    for (const auto& [folder, name] : AllTests())
        if (folder == wanted) filter += name + ":";
    if (filter.empty()) {
        std::cerr << "No tests for " << wanted << "\n";
        return 2;
    }
    GTEST_FLAG_SET(filter, filter);
    return RUN_ALL_TESTS();
}

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const std::string argument = argc > 1 ? argv[1] : "";
    if (argument == "--list") return List();

    setenv("TZ", "UTC", 0);                    // the hours of the tests are its hours
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);  // whoever stops them ends the run, and not the game in it

    // Of its own, so that several runs don't write into each other's files.
    const std::string temporary = std::filesystem::temp_directory_path() / ("tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(temporary);
    setenv("TEST_TMPDIR", temporary.c_str(), 1);

    const int result = argument.empty() ? RUN_ALL_TESTS() : argument == "--serve" ? Serve() : RunFolder(argument);
    std::filesystem::remove_all(temporary);
    return result;
}
