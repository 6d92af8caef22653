#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

// Runs the tests of the folders named on the command line, or all. A test in tests/puzzle/board/ belongs to
// puzzle/board. Options of GoogleTest work too.
static std::string FilterForFolder(const std::string& folder) {
    std::string filter;
    const auto* all = testing::UnitTest::GetInstance();
    for (int s = 0; s < all->total_test_suite_count(); ++s) {
        const auto* suite = all->GetTestSuite(s);
        for (int t = 0; t < suite->total_test_count(); ++t) {
            const auto* test = suite->GetTestInfo(t);
            if (std::string(test->file()).starts_with("tests/" + folder + "/"))
                filter += std::string(suite->name()) + "." + test->name() + ":";
        }
    }
    return filter;
}

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);

    // Of its own, so that several runs don't write into each other's files.
    const std::string temporary = std::filesystem::temp_directory_path() / ("tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(temporary);
    setenv("TEST_TMPDIR", temporary.c_str(), 1);

    std::string filter;
    for (const std::string& folder : std::vector<std::string>(argv + 1, argv + argc)) {
        const std::string ofFolder = FilterForFolder(folder);
        if (ofFolder.empty()) {
            std::cerr << "No tests for " << folder << "\n";
            return 2;
        }
        filter += ofFolder;
    }
    if (!filter.empty()) GTEST_FLAG_SET(filter, filter);

    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(temporary);
    const auto* all = testing::UnitTest::GetInstance();
    std::cout << all->successful_test_count() << " passed, " << all->failed_test_count() << " failed" << std::endl;
    return result;
}
