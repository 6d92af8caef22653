/*
 * Tests the text helpers: the lookup of a text by its key, the choice of the Korean particle after
 * a word, and the coding of names. The fixture fills the static s_locale from a JSON resource, and
 * the tests swap, edit or empty that table to see what the lookup makes of it. The table outlives
 * a single test, so the destructor empties it again.
 */
#include "locale/ProjectExtensions.h"
#include "Headless.h"
#include "data/statics/LocaleUrl.h"
#include "engine/files/Resources.h"

namespace {

class TextLookup : public Headless {
protected:
    TextLookup() { Use("ko"); }
    ~TextLookup() override { ServerStatics::LocaleUrl::s_locale = Json(); }
    static void Use(const std::string& language) {
        ServerStatics::LocaleUrl::s_locale = Json::Parse(Resources::Text("statics/" + language));
    }
};

TEST_F(TextLookup, ShowsTheKeyWhereThereIsNoText) {
    using namespace ProjectExtensions;
    EXPECT_EQ(Locale("BT_YES"), "예");
    EXPECT_EQ(Locale("BT_MAYBE"), "BT_MAYBE");
    EXPECT_FALSE(HasLocale("BT_MAYBE"));
    ExpectLog(ELog::WARNING, "no text \"BT_MAYBE\"");
    Use("en");
    EXPECT_EQ(Locale("BT_YES"), "Yes");
    ServerStatics::LocaleUrl::s_locale = Json();
    EXPECT_EQ(Locale("BT_YES"), "BT_YES");
    // A key without a text still serves as a format, even with an empty table: 3 goes into {0} and
    // "five" into {1}.
    EXPECT_EQ(Locale("{0} of {1}", 3, "five"), "3 of five");
}

TEST_F(TextLookup, SurvivesASlipInADownloadedText) {
    using namespace ProjectExtensions;
    ServerStatics::LocaleUrl::s_locale.Set("PRICE", "{0} for {1}");
    // The text needs two values and gets one. It comes back unformatted and the log names the key,
    // so a bad download costs a line of text and not the game.
    EXPECT_EQ(Locale("PRICE", 5), "{0} for {1}");
    ExpectLog(ELog::ERROR, "PRICE");
}

TEST_F(TextLookup, ParticlesFollowTheSoundBeforeThem) {
    using namespace ProjectExtensions;
    for (auto [text, converted] :
         {std::pair("사과[eul_reul]", "사과를"), std::pair("책[eul_reul]", "책을"),
          std::pair("서울[ro_euro]", "서울으로"), std::pair("2[i_ga]", "2가"), std::pair("3[i_ga]", "3이"),
          std::pair("Tom[wa_gwa]", "Tom과"), std::pair("<color=red>책</color>[eun_neun]", "<color=red>책</color>는"),
          std::pair("책[i_ga] 나무[i_ga]", "책가 나무가"),  // the last one decides
          std::pair("책[i_ga] 나무[eul_reul]", "책이 나무를"), std::pair("없음", "없음"), std::pair("NULL", "")})
        EXPECT_EQ(ConvertPost(text), converted);
    EXPECT_EQ(ConvertPostPosition("책[eul_reul] 나무[i_ga]"), "책[eul_reul] 나무가");  // one kind of mark only
    EXPECT_EQ(ConvertPostPosition("없음"), "없음");
}

TEST_F(TextLookup, NamesOfPlayersTravelEncrypted) {
    using namespace ProjectExtensions;
    const std::string sent = Encrypt(" 김철수 ~~~ ");
    EXPECT_NE(sent, "김철수 ~~~");
    EXPECT_EQ(Decrypt(sent), "김철수 ~~~");
    EXPECT_EQ(Encrypt("  "), "  ");
    EXPECT_EQ(EncryptSHA256(" abc "), "YmE3ODE2YmY4ZjAxY2ZlYTQxNDE0MGRlNWRhZTIyMjNiMDAzNjFhMzk2MTc3YTljYjQxMGZmNjFm"
                                      "MjAwMTVhZA==");
    EXPECT_EQ(EncryptSHA256("none"), "none");
    // Texts that were never encrypted come back unchanged, even "abcd", which by its length and
    // letters could pass for Base64.
    for (const char* plain : {"", "none", "http://a b", "My Name", "abcd"}) EXPECT_EQ(Decrypt(plain), plain);
}

}  // namespace
