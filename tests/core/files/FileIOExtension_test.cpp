#include <atomic>
#include <chrono>
#include <thread>

#include <future>

#include "Headless.h"
#include "core/files/FileIOExtension.h"
#include "engine/files/Files.h"

namespace {

using EReturn = FileIOExtension::EReturn;

class SavedValues : public Headless {
protected:
    static void WaitFor(const std::atomic<int>& saves, int count) {  // other threads have no part in the clock
        while (saves < count) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    const std::string path = Files::SaveFolder() + "/value";
};

TEST_F(SavedValues, ComeBackUnderTheirPassPhrase) {
    EXPECT_EQ(FileIOExtension::SaveAsFile(std::string("secret words"), path, "a"), EReturn::SUCCESS);
    EXPECT_EQ(FileIOExtension::LoadFromFile<std::string>(path, "a"), "secret words");
    EXPECT_FALSE(FileIOExtension::LoadFromFile<std::string>(path, "b"));
    EXPECT_FALSE(FileIOExtension::LoadFromFile<std::string>(path));
    EXPECT_FALSE(FileIOExtension::LoadFromFile<int>(path, "a"));
    EXPECT_FALSE(FileIOExtension::LoadFromFile<std::string>(path + "2"));
}

TEST_F(SavedValues, FailuresHaveTheirCodes) {
    EXPECT_EQ(FileIOExtension::SaveAsFile(std::shared_ptr<int>(), ""), EReturn::NO_OBJECT);
    EXPECT_EQ(FileIOExtension::SaveAsFile(1, ""), EReturn::FILE_PATH_ERROR);
    EXPECT_EQ(FileIOExtension::SaveAsFile(1, "x.dat"), EReturn::FOLDER_PATH_ERROR);
    EXPECT_EQ(FileIOExtension::SaveAsFile(1, "/x.dat"), EReturn::FOLDER_PATH_ERROR);
    EXPECT_EQ(FileIOExtension::SaveAsFile(1, path), EReturn::SUCCESS);
    EXPECT_EQ(FileIOExtension::SaveAsFile(1, path + "/below a file"), EReturn::WRITING_ERROR);
}

TEST_F(SavedValues, OnAnotherThreadOneAtATimeForEachPath) {
    std::atomic<int> saves = 0;
    FileIOExtension::AsyncSaveAsFile(std::string("first"), path, [&] {
        FileIOExtension::AsyncSaveAsFile(std::string("second"), path, [&] { ++saves; });  // the path is free again
        ++saves;
    });
    WaitFor(saves, 2);
    EXPECT_EQ(FileIOExtension::LoadFromFile<std::string>(path), "second");
    EXPECT_EQ(FileIOExtension::LastResult(path), EReturn::SUCCESS);

    FileIOExtension::AsyncSaveAsFile(1, path + "/below a file", [&] { ++saves; });
    WaitFor(saves, 3);
    EXPECT_EQ(FileIOExtension::LastResult(path + "/below a file"), EReturn::WRITING_ERROR);
    ExpectLog(ELog::ERROR, "below a file");
}

TEST_F(SavedValues, NothingNeverReplacesSomething) {
    const std::string path = Files::TemporaryFolder() + "/kept";
    ASSERT_TRUE(Files::Write(path, "good"));
    std::promise<void> saved;
    FileIOExtension::AsyncSaveAsFile(std::optional<std::string>(), path, [&] { saved.set_value(); });
    saved.get_future().wait();
    EXPECT_EQ(FileIOExtension::LastResult(path), FileIOExtension::EReturn::NO_OBJECT);
    EXPECT_EQ(Files::Read(path), "good");
    ExpectLog(ELog::ERROR, "Async save thread is done");
}

TEST_F(SavedValues, AreRemovedOnce) {
    FileIOExtension::SaveAsFile(1, path);
    EXPECT_TRUE(FileIOExtension::RemoveFile(path));
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_FALSE(FileIOExtension::RemoveFile(path));
}

}  // namespace
