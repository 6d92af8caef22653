/*
 * Checks how rows of the download tables turn into addresses and whether a row is meant for this
 * client. Each test writes small tables as JSON, sets the global it depends on, such as the
 * content network's address, the language or the stage of deployment, and then reads the rows back
 * through statics. The rows work out their answers from those globals when asked, so the same row
 * can change its answer within a test.
 */
#include "account/QorVXP.h"
#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "data/Tables.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "data/statics/downloads/VideoUrl.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/texts/Loading.h"

namespace {

using DownloadTables = Tables;

TEST_F(DownloadTables, ABundleHasItsNewerVersionAndServesItsTextureSizes) {
    // The higher of the two versions goes into the name, 7 in both rows. A bundle counts as built
    // in where that is the shipped one: 7 over 5 in the first row, but not 5 under 7 in the
    // second.
    Table("assetbundle_url",
          R"([{"index": 1, "path": "pictures", "built_in_version": 7, "cdn_version": 5, "type": "hd"},
        {"index": 2, "path": "world", "built_in_version": 5, "cdn_version": 7, "type": "hd, sd"}])");
    const auto shipped = statics.assetbundle_url.Get(1), fetched = statics.assetbundle_url.Get(2);
    EXPECT_EQ(shipped->path(), "pictures.v7");
    EXPECT_EQ(fetched->path(), "world.v7");
    EXPECT_TRUE(shipped->CheckBuiltIn());
    EXPECT_FALSE(fetched->CheckBuiltIn());
    EXPECT_FALSE(shipped->CheckEnabled("sd"));
    // The list of types is split at its comma and the blank behind it is dropped, otherwise " sd"
    // would not match.
    EXPECT_TRUE(fetched->CheckEnabled("sd"));
}

TEST_F(DownloadTables, AddressesLieOnTheContentNetworkUnlessTheyAreWhole) {
    QorVXP::SetCDN_URL("https://cdn");
    const struct {
        std::string url, video, image;  // a picture's may hold a whole address behind other text
    } cases[] = {{"a/b", "https://cdn/a/b", "https://cdn/a/b"},
                 {"https://x/b", "https://x/b", "https://x/b"},
                 {"to?http://x", "https://cdn/to?http://x", "to?http://x"},
                 {"", "", ""}};
    for (const auto& [url, video, image] : cases) {
        // Both tables get the same row, so a difference in the results comes from the classes and
        // not from the data.
        for (const char* table : {"video_url", "web_image_url"}) Table(table, R"([{"id": 1, "url": ")" + url + "\"}]");
        EXPECT_EQ(statics.video_url.Get(1)->GetUrlPath(), video);
        EXPECT_EQ(statics.web_image_url.Get(1)->url(), image);
    }
}

TEST_F(DownloadTables, OnlyDevelopersFetchScriptsOverPlainHttp) {
    // The first row is meant for the developers' stage and drops out in service, even with its
    // scheme in capitals. The second names SERVICE and behaves the other way round.
    Table("data_url", R"([{"id": 1, "url": "HTTP://x/lua"}, {"id": 2, "url": "data/lua", "deploy": "SERVICE"}])");
    EXPECT_TRUE(statics.data_url.Get(1)->CheckEnabled());
    EXPECT_FALSE(statics.data_url.Get(2)->CheckEnabled());

    GameConfig::INGAME_TESTER = true;
    QorBuildSettings::SetDeployForInGameTester(QorBuildSettings::DEPLOY::SERVICE);
    EXPECT_FALSE(statics.data_url.Get(1)->CheckEnabled());
    EXPECT_TRUE(statics.data_url.Get(2)->CheckEnabled());
    // Both settings outlive the test, so they are put back for the tests that follow. A failed
    // EXPECT does not leave the test, so these lines are still reached.
    QorBuildSettings::SetDeployForInGameTester(QorBuildSettings::DEPLOY::DEV);
    GameConfig::INGAME_TESTER = false;
}

TEST_F(DownloadTables, PicturesAreForSomeLanguagesAndStages) {
    // The rows name languages by key while the player's language is set by name, so this table is
    // needed to get from Korean to ko.
    Table("language_v3", R"([{"index": 2, "country_name": "Korean", "country_key": "ko"}])");
    GameConfig::SetUserLanguage("Korean");
    // A list matches if one of its entries is the player's key, and ALL matches whatever the
    // language is.
    for (const auto& [languages, isMeant] : {std::pair("en, ko", true), {"ALL", true}, {"en", false}, {"", false}}) {
        for (const char* table : {"loading", "web_image_url"})
            Table(table, R"([{"id": 1, "level": "1-3, 7", "language": ")" + std::string(languages) + "\"}]");
        EXPECT_EQ(statics.loading.Get(1)->CheckEnabled(), isMeant) << languages;
        EXPECT_EQ(statics.web_image_url.Get(1)->CheckEnabled(), isMeant) << languages;
    }
    // Collects the stages that match: the range 1-3 includes both ends, and 7 stands alone behind
    // a blank.
    std::string stages;
    for (int stage = 0; stage < 10; ++stage)
        if (statics.loading.Get(1)->ContainsStage(stage)) stages += std::to_string(stage);
    EXPECT_EQ(stages, "1237");
}

}  // namespace
