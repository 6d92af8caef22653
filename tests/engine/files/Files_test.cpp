#include "engine/files/Files.h"

#include <unistd.h>

#include <cstdlib>
#include <set>
#include <thread>

#include "Headless.h"
#include "engine/files/JointPreferences.h"
#include "engine/files/Preferences.h"

class FilesTest : public Headless {
protected:
    const std::string folder = Files::SaveFolder();
};

class PreferencesTest : public FilesTest {
protected:
    // Reads the file again, as the next start of the game does.
    void Restart() {
        Files::UseSaveFolder(folder + "/other");
        Preferences::Has("");
        Files::UseSaveFolder(folder);
    }
};

TEST_F(FilesTest, WritesAndReads) {
    const std::string path = folder + "/new/folders/a.dat";
    const std::string bytes("a\0b\n", 4);
    EXPECT_EQ(Files::Read(path), std::nullopt);
    for (const auto how : {Files::EWrite::FAST, Files::EWrite::FOR_GOOD}) {
        ASSERT_TRUE(Files::Write(path, bytes, how));
        EXPECT_EQ(Files::Read(path), bytes);
    }
    ASSERT_TRUE(Files::Append(path, "more"));
    EXPECT_EQ(Files::Read(path), bytes + "more");
    EXPECT_EQ(Files::Size(path), 8u);
    EXPECT_EQ(Files::List(folder + "/new/folders"), std::vector<std::string>{"a.dat"});
    EXPECT_FALSE(Files::Exists(folder));
    EXPECT_EQ(Files::Read(folder), std::nullopt);

    ASSERT_TRUE(Files::Move(path, folder + "/aside/b.dat"));
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_TRUE(Files::Remove(folder + "/aside/b.dat"));
    EXPECT_TRUE(Files::Remove(folder + "/aside/b.dat"));
    EXPECT_FALSE(Files::Exists(folder + "/aside/b.dat"));
}

TEST_F(FilesTest, AFailedWriteKeepsTheOldFile) {
    const std::string path = folder + "/a.dat";
    ASSERT_TRUE(Files::Write(path, "old"));
    ASSERT_TRUE(Files::MakeFolder(path + ".new"));  // in the way of the temporary file
    EXPECT_FALSE(Files::Write(path, "new"));
    EXPECT_EQ(Files::Read(path), "old");
    EXPECT_FALSE(Files::Write(path + "/below/a/file", "new"));
    EXPECT_FALSE(Files::Write("", "new"));
}

TEST_F(FilesTest, ReadersNeverSeeHalfAFile) {
    const std::string path = folder + "/a.dat";
    const std::string texts[] = {std::string(1 << 20, 'a'), std::string(1 << 19, 'b')};
    ASSERT_TRUE(Files::Write(path, texts[0]));
    const auto write = [&](int which) {
        for (int i = 0; i < 50; ++i) Files::Write(path, texts[which]);
    };
    std::thread first(write, 0), second(write, 1);
    int torn = 0;
    for (int i = 0; i < 100; ++i)
        if (const auto read = Files::Read(path); read != texts[0] && read != texts[1]) ++torn;
    first.join();
    second.join();
    EXPECT_EQ(torn, 0);
}

namespace {

// Ends after all that was made since the start of the program, as the last save does whose thread is still at work.
struct VeryEnd {
    std::thread writer;
    std::string path;
    ~VeryEnd() {
        if (path.empty()) return;
        for (int i = 0; i < 100; ++i) Files::Write(path, "main", Files::EWrite::FAST);
        writer.join();
        if (Files::Read(path)) _exit(0);
    }
} veryEnd;

}  // namespace

TEST_F(FilesTest, AreWrittenToTheVeryEndOfTheProgram) {
    const auto end = [&] {
        veryEnd.path = folder + "/a.dat";
        veryEnd.writer = std::thread([] {
            for (int i = 0; i < 2000; ++i) Files::Write(veryEnd.path, "other", Files::EWrite::FAST);
        });
        while (!Files::Exists(veryEnd.path)) std::this_thread::yield();
        std::exit(1);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

TEST_F(FilesTest, SafeNamesStayInTheirFolder) {
    for (const char* plain : {"icon_2.png", "a", "A-b.c.d"}) EXPECT_EQ(Files::SafeName(plain), plain);
    const std::string odd[] = {"",
                               ".",
                               "..",
                               "../../etc/passwd",
                               "/a",
                               "a/b",
                               "a_b/",
                               "a\\b",
                               ".hidden",
                               "한글",
                               "a b",
                               "a\nb",
                               std::string("a\0b", 3),
                               std::string(5000, 'a'),
                               std::string(5001, 'a')};
    std::set<std::string> names;
    for (const std::string& text : odd) {
        const std::string name = Files::SafeName(text);
        EXPECT_TRUE(names.insert(name).second) << text;
        EXPECT_EQ(name, Files::SafeName(text));
        EXPECT_EQ(name.find_first_of("/\\."), std::string::npos) << name;
        EXPECT_LT(name.size(), 200u);
        EXPECT_NE(Files::SafeName(name), name);  // nobody can ask for another text's file
    }
}

TEST_F(FilesTest, FindsContentInAnyLetterCase) {
    Files::Write(folder + "/one/Prefabs/UI/Popup.json", "popup");
    Files::Write(folder + "/one/Image/a.jpg", "a");
    Files::Write(folder + "/one/Image/B.png", "b");
    Files::Write(folder + "/two/Image/b.png", "another b");
    Files::Write(folder + "/two/Image/deep/c.png", "c");
    Files::Write(folder + "/one/events/regatta/Image/boat.png", "boat");
    Files::Write(folder + "/outside.txt", "outside");
    Files::UseContentFolders({folder + "/one", folder + "/two", folder + "/missing"});

    EXPECT_EQ(Files::ReadContent("prefabs/ui/POPUP.json"), "popup");
    EXPECT_EQ(Files::FindContent("image/A", {".png", ".jpg"}), folder + "/one/Image/a.jpg");
    EXPECT_EQ(Files::ReadContent("image/b", {".png", ".jpg"}), "b");
    EXPECT_EQ(Files::ReadContent("image/boat", {".png"}), "boat");  // of an event
    EXPECT_EQ(Files::ReadContent("Image/b"), std::nullopt);
    EXPECT_EQ(Files::ReadContent("../outside.txt"), std::nullopt);
    EXPECT_EQ(Files::ListContent("image"), (std::vector<std::string>{"Image/B.png", "Image/a.jpg", "Image/boat.png"}));
    Files::UseContentFolders({});
}

TEST_F(PreferencesTest, KeepValuesOverARestart) {
    const std::string odd = "two words\\n\nand 한글";
    Preferences::SetInt("whole", -7);
    Preferences::SetText(odd, odd);
    Preferences::SetText("empty", "");
    Preferences::SetTogether({{"first", 8}, {odd + odd, odd}});
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Restart();
    EXPECT_EQ(Preferences::GetInt("whole"), -7);
    EXPECT_EQ(Preferences::GetText(odd), odd);
    EXPECT_EQ(Preferences::GetText("empty", "other"), "");
    EXPECT_EQ(Preferences::GetInt("first"), 8);
    EXPECT_EQ(Preferences::GetText(odd + odd), odd);
    EXPECT_EQ(Preferences::GetText("whole", "other"), "other");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("gone", 5), 5);

    Preferences::DeleteAll();
    Restart();
    EXPECT_FALSE(Preferences::Has("whole"));
}

TEST_F(PreferencesTest, SurviveAKillInTheMiddleOfAWrite) {
    Preferences::SetInt("a", 1);
    Preferences::SetTogether({{"b", 2}, {"with b", "text"}});
    const std::string path = folder + "/preferences";
    const std::string whole = *Files::Read(path);
    for (std::size_t cut = whole.find('\n') + 1; cut < whole.size(); ++cut) {
        Files::Write(path, whole.substr(0, cut));
        Restart();
        EXPECT_EQ(Preferences::GetInt("a"), 1);
        EXPECT_EQ(Preferences::GetInt("b"), 0);
        EXPECT_FALSE(Preferences::Has("with b"));
        Preferences::SetInt("c", 3);
        Restart();
        EXPECT_EQ(Preferences::GetInt("a"), 1);
        EXPECT_EQ(Preferences::GetInt("c"), 3);
    }
}

TEST_F(PreferencesTest, TheFileStaysSmall) {
    for (int i = 0; i < 5000; ++i) Preferences::SetInt("counter", i);
    EXPECT_LT(*Files::Size(folder + "/preferences"), 50'000u);
    EXPECT_EQ(Preferences::GetInt("counter"), 4999);
}
