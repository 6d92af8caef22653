/*
 * Follows the game's texts from the address of a language's file through download, saving and
 * loading to the lookup of a single text. The texts in use lie in the static s_locale, which
 * SetLocale and LoadFromLocal fill and GetText reads, while SaveToLocal only writes the file.
 * Texts that come with the game stand behind it and answer for keys that the file lacks. As this
 * state is static, the fixture empties it before and after each test.
 */
#include "data/statics/LocaleUrl.h"

#include "Headless.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"

namespace {

class GameTexts : public Headless {
protected:
    // The tables are loaded first, so that the languages are known when one of them is chosen.
    GameTexts() {
        Statics::Instance().GetLocalSavedVersions();  // the languages
        LocaleUrl::s_locale = Json();
        GameConfig::SetUserLanguage("Korean");
    }
    // The tables belong to a singleton that outlives the test, so those named here are emptied for
    // the tests that follow.
    ~GameTexts() override {
        LocaleUrl::s_locale = Json();
        Statics::Instance().stage.Clear();
        Statics::Instance().systems.Clear();
        Statics::Instance().language_v3.Clear();
    }

    using LocaleUrl = ServerStatics::LocaleUrl;
    static constexpr const char *KOREAN = "https://cdn/locale/ko_v3.json", *ENGLISH = "https://cdn/locale/en_v7.json";

    // Builds a file that is large enough to be accepted, as one with a single text is refused. Two
    // rows stand in front as traps: one without a key has to be skipped, and the first FIRST has
    // to be overwritten by the later one.
    static std::string TwelveTexts(const std::string& text) {
        std::string file = R"([{"key": "FIRST", "data": "never seen"}, {"data": "without a key"})";
        for (const char* key : {"FIRST", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K", "L"})
            file += std::string(R"(, {"key": ")") + key + R"(", "data": ")" + text + "\"}";
        return file + "]";
    }
};

TEST_F(GameTexts, EachLanguageHasItsAddress) {
    LocaleUrl addresses;
    EXPECT_EQ(addresses.GetUrl(), "");
    // The key is written KO here and still found for Korean, so letter case does not matter.
    addresses.DecodeFromJson(Json::Object().Set("KO", KOREAN).Set("en", ENGLISH));
    EXPECT_EQ(addresses.GetUrl(), KOREAN);
    EXPECT_EQ(addresses.GetUrl("English"), ENGLISH);
    // A language that nobody knows gets the English address, and so does Korean once its own is
    // gone.
    EXPECT_EQ(addresses.GetUrl("Klingon"), ENGLISH);
    addresses.DecodeFromJson(Json::Object().Set("en", ENGLISH));
    EXPECT_EQ(addresses.GetUrl(), ENGLISH);
}

TEST_F(GameTexts, ADownloadedFileIsThereAtTheNextStart) {
    // UNKNOWN is looked up on purpose below, and without this the missing text would count against
    // the test.
    AllowMissing("UNKNOWN");
    LocaleUrl addresses;
    addresses.DecodeFromJson(Json::Object().Set("ko", KOREAN).Set("en", ENGLISH));
    EXPECT_FALSE(addresses.IsLatestVersion());
    EXPECT_TRUE(LocaleUrl::SetLocale(KOREAN, TwelveTexts("new")));
    EXPECT_EQ(LocaleUrl::GetText("FIRST"), "new");
    EXPECT_TRUE(addresses.IsLatestVersion());

    EXPECT_FALSE(addresses.HasInLocal("English"));
    EXPECT_TRUE(LocaleUrl::SaveToLocal(ENGLISH, TwelveTexts("english")));
    EXPECT_TRUE(addresses.HasInLocal("English"));
    // Saving the English file leaves the texts in use as they were.
    EXPECT_EQ(LocaleUrl::GetText("FIRST"), "new");

    // Emptied as at a new start, so that the text can only come from the saved file.
    LocaleUrl::s_locale = Json();
    EXPECT_TRUE(LocaleUrl::LoadFromLocal(KOREAN));
    EXPECT_EQ(LocaleUrl::GetText("FIRST"), "new");
    EXPECT_EQ(LocaleUrl::GetText("UNKNOWN"), "UNKNOWN");
}

TEST_F(GameTexts, OnAFullDiskTheNewTextsAreReadAllTheSame) {
    LocaleUrl addresses;
    addresses.DecodeFromJson(Json::Object().Set("ko", KOREAN));
    Files::MakeFolder(Files::SaveFolder() + "/" + Crypto::Md5Hex("ko_v3_json") + ".new");  // where it would be written
    // A folder has taken the place of the file, so nothing can be saved. The texts are still used
    // for this run, but the version does not count as present. SaveToLocal has nothing else to
    // offer and reports the failure.
    EXPECT_TRUE(LocaleUrl::SetLocale(KOREAN, TwelveTexts("new")));
    EXPECT_EQ(LocaleUrl::GetText("FIRST"), "new");
    EXPECT_FALSE(addresses.IsLatestVersion());
    EXPECT_FALSE(LocaleUrl::SaveToLocal(KOREAN, TwelveTexts("new")));
}

// Until its file is there, the player reads what the game came with.
TEST_F(GameTexts, TheGameComesWithTexts) {
    EXPECT_FALSE(LocaleUrl::LoadFromLocal(KOREAN));
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "예");
    // A file with a single text is refused when it is loaded, even though its JSON is sound, and
    // the game's own texts stay.
    LocaleUrl::SaveToLocal(KOREAN, R"({"BT_YES": "too few texts"})");
    EXPECT_FALSE(LocaleUrl::LoadFromLocal(KOREAN));
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "예");
    EXPECT_TRUE(LocaleUrl::LoadFromLocal(""));
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "예");
}

// The file of the version before is used until the login is over.
TEST_F(GameTexts, ATextThatTheFileDoesntHaveYetComesWithTheGame) {
    LocaleUrl::SetLocale(KOREAN, TwelveTexts("old"));
    EXPECT_EQ(LocaleUrl::GetText("FIRST"), "old");
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "예");
    EXPECT_TRUE(LocaleUrl::HasKey("BT_YES"));
    // The built-in texts follow the language at once, although the texts of the Korean file are
    // still loaded.
    GameConfig::SetUserLanguage("English");
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "Yes");
    EXPECT_FALSE(LocaleUrl::HasKey("MAYBE"));
}

TEST_F(GameTexts, WhatIsNoFileOfTextsChangesNothing) {
    // Begins with working texts, so that there is something a bad file could spoil.
    LocaleUrl::LoadFromLocal("");
    // Among them are a web page, JSON that is no list of texts, and a list that breaks off. The
    // last one names BT_YES, so a reader that kept what it had got so far would be noticed.
    for (const char* file : {"<html>Not found</html>", "\"text\"", "", "[{\"key\": \"BT_YES\""}) {
        EXPECT_FALSE(LocaleUrl::SetLocale(KOREAN, file)) << file;
        EXPECT_FALSE(LocaleUrl::SaveToLocal(KOREAN, file)) << file;
        EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "예") << file;
        // Nothing of the refused file may be left on disk for the next start.
        EXPECT_FALSE(LocaleUrl::LoadFromLocal(KOREAN)) << file;
    }
}

}  // namespace
