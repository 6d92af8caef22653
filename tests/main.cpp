#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>

// Runs the tests of one folder, or all: those of puzzle/board are written in tests/puzzle/board/. Options of GoogleTest
// work too.
static std::string FilterForFolder(const std::string& folder) {
    std::string filter;
    const auto* all = testing::UnitTest::GetInstance();
    for (int s = 0; s < all->total_test_suite_count(); ++s) {
        const auto* suite = all->GetTestSuite(s);
        for (int t = 0; t < suite->total_test_count(); ++t) {
            const auto* test = suite->GetTestInfo(t);
            if (std::filesystem::path(test->file()).parent_path() == "tests/" + folder)
                filter += std::string(suite->name()) + "." + test->name() + ":";
        }
    }
    return filter;
}

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (argc > 1) {
        const std::string filter = FilterForFolder(argv[1]);
        if (filter.empty()) {
            std::cerr << "No tests for " << argv[1] << "\n";
            return 2;
        }
        GTEST_FLAG_SET(filter, filter);
    }

    // Of its own, so that several runs don't write into each other's files.
    const std::string temporary = std::filesystem::temp_directory_path() / ("tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(temporary);
    setenv("TEST_TMPDIR", temporary.c_str(), 1);

    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(temporary);
    return result;
}
