#include "core/files/FileManager.h"

#include "Headless.h"
#include "engine/files/Files.h"

namespace {

class TextFiles : public Headless {};

TEST_F(TextFiles, OfOtherPrograms) {
    const std::string path = Files::SaveFolder() + "/notes/text";
    EXPECT_FALSE(FileManager::FileReadAllText(path));
    EXPECT_TRUE(FileManager::FileWriteAllText(path, "가\r\n\rb\n"));
    EXPECT_EQ(Files::Read(path), "\xEF\xBB\xBF가\r\n\rb\n");
    EXPECT_EQ(FileManager::FileReadAllText(path), "가\r\n\rb\n");
    EXPECT_EQ(FileManager::FileReadAllLine(path), (std::vector<std::string>{"가", "", "b"}));
    Files::Write(path, "plain");
    EXPECT_EQ(FileManager::FileReadAllText(path), "plain");
}

}  // namespace
