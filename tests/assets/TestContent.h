/*
 * Makes the tests' own bundles and data files with the build's tools, then reads the one that is
 * asked for.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "engine/files/Files.h"

// What the build's tools make of tests/assets/content: "bundles/bakery.bundle", "data/lua.txt".
inline std::string TestContent(const std::string& path) {
    // Being static, the folder is made on the first call in a process. The second tool runs only
    // if the first succeeds.
    static const std::string folder = [] {
        const std::string made = testing::TempDir() + "test_content";
        const std::string command = "tools/bundles '" + made + "' tests/assets/content/bundles > /dev/null && " +
                                    "tools/data_files '" + made + "' tests/assets/content/scripts";
        EXPECT_EQ(std::system(command.c_str()), 0);
        return made;
    }();
    return Files::Read(folder + "/cdn/" + path).value();
}
