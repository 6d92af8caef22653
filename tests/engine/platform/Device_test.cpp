#include "engine/platform/Device.h"

#include <sys/stat.h>

#include <fstream>

#include "Headless.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

using DeviceTest = Headless;

TEST_F(DeviceTest, AnswersEveryQuestion) {
    EXPECT_GT(Device::DotsPerInch(), 0);
    EXPECT_GT(Device::MemoryMegabytes(), 0);
    EXPECT_GT(Device::UsedMemory(), 1'000'000);
    EXPECT_NE(Device::Model(), "");
    EXPECT_NE(Device::OperatingSystem(), "");
    EXPECT_EQ(Device::Language().size(), 2u);
    EXPECT_EQ(Device::Country().size(), 2u);

    const std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 32u);
    Preferences::DeleteAll();
    EXPECT_EQ(Device::UniqueId(), id);
    const std::string folder = Files::SaveFolder();
    Files::UseSaveFolder(folder + "/other");
    EXPECT_NE(Device::UniqueId(), id);
    Files::UseSaveFolder(folder);
    EXPECT_EQ(Device::UniqueId(), id);

    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_EQ(Device::NetworkStatus(), "NOT_CONNECTED");
    Device::SetNetworkStatus(std::nullopt);

    Device::SetClipboard("한글");
    EXPECT_EQ(Device::Clipboard(), "한글");
}

TEST_F(DeviceTest, SpeaksTheLanguageOfTheSystem) {
    const char* before = std::getenv("LC_ALL");
    const std::string kept = before ? before : "";
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"ko_KR.UTF-8", "ko", "KR"}, {"C", "en", "US"}, {"C.UTF-8", "en", "US"}, {"x", "en", "US"}};
    for (const auto& [locale, language, country] : cases) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(Device::Language(), language) << locale;
        EXPECT_EQ(Device::Country(), country) << locale;
    }
    before ? setenv("LC_ALL", kept.c_str(), 1) : unsetenv("LC_ALL");
}

// A browser that writes down what it is asked to open.
TEST_F(DeviceTest, OpensPagesWithoutAShell) {
    const std::string folder = Files::SaveFolder(), asked = folder + "/asked";
    ASSERT_EQ(mkfifo(asked.c_str(), 0600), 0);
    Files::Write(folder + "/xdg-open", "#!/bin/sh\nprintf '%s\\n' \"$#\" \"$@\" > '" + asked + "'\n");
    chmod((folder + "/xdg-open").c_str(), 0700);
    const std::string path = std::getenv("PATH");
    setenv("PATH", (folder + ":" + path).c_str(), 1);

    const std::string address = "https://example.com/?a=1&b=$(touch%20x);'\"*";
    ASSERT_TRUE(Device::OpenAddress(address));
    std::ifstream answer(asked);
    std::string count, argument;
    std::getline(answer, count);
    std::getline(answer, argument);
    EXPECT_EQ(count, "1");
    EXPECT_EQ(argument, address);

    setenv("PATH", path.c_str(), 1);
    for (const char* other :
         {"", "file:///etc/passwd", "javascript:http://", "--help", "https://a b", "https://a\nb", " https://a"})
        EXPECT_FALSE(Device::OpenAddress(other)) << other;
}
