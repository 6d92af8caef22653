/*
 * Compares a text with the file that keeps it, and rewrites that file only on request.
 */
#include "WrittenDown.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/Files.h"
#include "engine/values/Text.h"

void ExpectWrittenDown(const std::string& path, const std::string& text, const std::string& command) {
    const std::string written = Files::Read(path).value_or("");
    if (written == text) return;
    // The command names its own variable: "RULES=keep ./test puzzle/blocks" is cut at the first =
    // and leaves RULES.
    const char* wish = std::getenv(command.substr(0, command.find('=')).c_str());
    if (wish && std::string_view(wish) == "keep") {
        EXPECT_TRUE(Files::Write(path, text)) << path;
        return;
    }
    ADD_FAILURE() << path << " differs from what holds now (+). `" << command << "` writes it anew:\n"
                  << testing::internal::edit_distance::CreateUnifiedDiff(Text::Split(written, '\n'),
                                                                         Text::Split(text, '\n'));
}
