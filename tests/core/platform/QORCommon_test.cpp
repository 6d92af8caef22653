/*
 * Covers the common helpers for settings, versions, download addresses, saved models, cameras,
 * device lists, prices, dates and names. Many of them read shared state: the settings in Statics,
 * the texts in Preferences or the current user in ServerModel. A test sets that state first and
 * then calls the helper, often several times with one thing changed in between. The order of the
 * steps therefore matters in most of the longer tests.
 */
#include "core/platform/QORCommon.h"
#include "Headless.h"
#include "Setting.h"
#include "core/ExtensionMethod.h"
#include "core/platform/AutoGarbageCollector.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

namespace {

class CommonServices : public Headless {
protected:
    // Statics is one instance for all tests, so the table is emptied before and after each; a
    // setting left behind would change the results of others.
    CommonServices() { Statics::Instance().systems.Clear(); }
    ~CommonServices() override { Statics::Instance().systems.Clear(); }
};

TEST_F(CommonServices, ASettingThatIsThereCountsEvenWhenItIsEmpty) {
    constexpr Setting<int> NUMBER{"speed", 60};
    constexpr Setting<const char*> TEXT{"speed", "fast"};
    constexpr Setting<bool> SWITCH{"speed", true};
    EXPECT_EQ(NUMBER(), 60);
    EXPECT_EQ(TEXT(), "fast");
    EXPECT_EQ(SWITCH(), true);
    // The default is for an absent key only. An empty value counts as given and reads as 0, as an
    // empty text or as false.
    UseSetting("speed", "");
    EXPECT_EQ(NUMBER(), 0);
    EXPECT_EQ(TEXT(), "");
    EXPECT_EQ(SWITCH(), false);
    UseSetting("speed", "0.5");
    EXPECT_EQ((Setting<float>{"speed", 60}()), 0.5f);
}

TEST_F(CommonServices, VersionsAreComparedAsNumbers) {
    // Each part has three digits of room: 1 * 1000000 + 23 * 1000 + 4.
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("1.23.4"), 1023004);
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("2"), 2000000);
    // A part that is no number counts as 0, and a fourth part is ignored.
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("1.x.5.7"), 1000005);
    EXPECT_EQ(QORCommon::ChangeVersionToFloat(""), 0);
    // As texts "1.10.0" would come before "1.9.9"; as numbers 1010000 is more than 1009009.
    EXPECT_EQ(QORCommon::CheckVersion("1.10.0", "1.9.9"), 1);
    EXPECT_EQ(QORCommon::CheckVersion("1.9.9", "1.10.0"), -1);

    // This client is 1.0.0.
    EXPECT_EQ(QORCommon::CompareVersion("1.0.0"), 0);
    // The result is seen from the client: -1 means that it is older than the version asked about.
    EXPECT_EQ(QORCommon::CompareVersion("1.0.10"), -1);
    EXPECT_EQ(QORCommon::CompareVersion("0.99.10"), 1);
    // An empty version counts as 0, so the client is newer.
    EXPECT_EQ(QORCommon::CompareVersion(""), 1);
}

TEST_F(CommonServices, TablesAskForVersions) {
    using namespace QORCommon;
    // Both ends of the range are included.
    EXPECT_TRUE(CheckEnableVersion("1.2.0", "1.2.0", "1.3.0"));
    EXPECT_TRUE(CheckEnableVersion("1.3.0", "1.2.0", "1.3.0"));
    EXPECT_FALSE(CheckEnableVersion("1.3.1", "1.2.0", "1.3.0"));

    struct Case {
        const char* sign;
        bool older, equal, newer;
    };
    // The sign tells how the first version must stand to the second. Doubled signs exclude
    // equality and single ones include it. The star accepts all, while an empty sign accepts none.
    for (const Case& c : {Case{"*", true, true, true}, Case{">>", false, false, true}, Case{">", false, true, true},
                          Case{"=", false, true, false}, Case{"<", true, true, false}, Case{"<<", true, false, false},
                          Case{"", false, false, false}}) {
        EXPECT_EQ(CheckEnableVersionWithCheckSign("1.1.9", "1.2.0", c.sign), c.older) << c.sign;
        EXPECT_EQ(CheckEnableVersionWithCheckSign("1.2.0", "1.2.0", c.sign), c.equal) << c.sign;
        EXPECT_EQ(CheckEnableVersionWithCheckSign("1.10.0", "1.2.0", c.sign), c.newer) << c.sign;
    }
}

TEST_F(CommonServices, DownloadsAndRecordsHaveTheirPlaces) {
    Preferences::SetText("CDN_URL", "https://cdn");
    // Relative paths go below /resource with or without a leading slash. A full address and an
    // empty path are returned unchanged, so no address is made up for a missing picture.
    for (auto [path, address] :
         {std::pair("/a.png", "https://cdn/resource/a.png"), std::pair("a.png", "https://cdn/resource/a.png"),
          std::pair("https://other/a.png", "https://other/a.png"), std::pair("", "")})
        EXPECT_EQ(QORCommon::AppendCDNUrl(path), address);

    auto& user = ServerModel::Instance().user_info;
    user = std::make_shared<ServerDatas::UserInfo>();
    user->id = "123";
    // The path depends on the id of the current user. The file saved for 123 is not found for 456,
    // nor when there is no user at all.
    Files::Write(QORCommon::GetModelPath("friends"), "saved");
    EXPECT_TRUE(QORCommon::HasSavedModel("friends"));
    user->id = "456";
    EXPECT_FALSE(QORCommon::HasSavedModel("friends"));
    user.reset();
    EXPECT_FALSE(QORCommon::HasSavedModel("friends"));
}

TEST_F(CommonServices, ANarrowWindowShowsTheWholeWidth) {
    auto camera = GameObject::Create("camera")->AddComponent<Camera>();
    OpenWindow(1136, 640);
    QORCommon::SetResolution(*camera);
    // Half of the height of 640.
    EXPECT_EQ(camera->size, 320);
    OpenWindow(800, 600);
    QORCommon::SetResolution(*camera);
    // The window is narrower than 1136:640, so the size follows from the width: half of 1136 is
    // 568, and 568 * 600 / 800 is 426.
    EXPECT_EQ(camera->size, 426);
}

TEST_F(CommonServices, DevicesHaveTheirSettings) {
    EXPECT_EQ(QORCommon::fps(), 60);
    UseSetting("device_models_for_fps", "empty");
    EXPECT_EQ(QORCommon::fps(), 60);
    // Entries are separated by bars and read as model=value. The broken one is skipped and does
    // not spoil those after it.
    UseSetting("device_models_for_fps", "other=30|broken|" + Device::Model() + "=45");
    EXPECT_EQ(QORCommon::fps(), 45);

    // The model is found in spite of its capitals.
    UseSetting("notch_screen_devices", "other|" + Text::ToUpper(Device::Model()));
    EXPECT_TRUE(QORCommon::IsNotchScreen());

    // The answer of IsSDMode is remembered once it was asked, so it has to be forgotten before a
    // new setting can count.
    QORCommon::ResetSDModeChecker();
    EXPECT_FALSE(QORCommon::IsSDMode());
    UseSetting("device_models_for_sd_texture", Device::Model());
    EXPECT_FALSE(QORCommon::IsSDMode());  // not in the middle of a game
    QORCommon::ResetSDModeChecker();
    EXPECT_TRUE(QORCommon::IsSDMode());
    // The remembered answer would otherwise reach later tests.
    QORCommon::ResetSDModeChecker();

    UseSetting("device_models_for_gc_limit", Device::Model() + "=1");
    // The setting is in megabytes and the limit in bytes: 1 * 1024 * 1024.
    EXPECT_EQ(QORCommon::GcLimit(), 1048576);
    GameObject::Create("collector")->AddComponent<AutoGarbageCollector>();
    Log::Recorder log;
    // The limit is still exceeded or not in many of these frames, but the warning must come once.
    Frames(90);
    EXPECT_EQ(log.Count(ELog::WARNING), 1) << log.Text();
}

TEST_F(CommonServices, SharingCountsInSomeCountries) {
    UseSetting("daily_sns_sharing_count_google", "3");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 3);
    // With a list of countries set, sharing counts only there. No country is known yet, so the
    // result is 0 until JP is stored. The space before JP in the list does no harm.
    UseSetting("sns_inc_country", "KR, JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 0);
    Preferences::SetText("VX_COUNTRY_ISO", "JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 3);
    // JP is now in both lists, and the excluding one wins.
    UseSetting("sns_dec_country", "JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 0);
}

TEST_F(CommonServices, PricesOfStores) {
    // The number stays a text with its own separators and digits, so nothing is converted or
    // rounded. Spaces between the parts are dropped, and an empty price says that the symbol is in
    // front.
    for (auto [price, symbol, number, inFront] :
         {std::tuple("$1,234.50", "$", "1,234.50", true), std::tuple("12,99 €", "€", "12,99", false),
          std::tuple("١٢٠ SAR", "SAR", "١٢٠", false), std::tuple("", "", "", true)}) {
        const auto parts = QORCommon::SeperatePriceString(price);
        EXPECT_EQ(parts.symbol, symbol);
        EXPECT_EQ(parts.number, number);
        EXPECT_EQ(parts.symbolInFront, inFront);
    }
    EXPECT_TRUE(QORCommon::CheckCurrentPriceCodeEanbled("KRW,USD", "usd"));
    // Case is ignored but spaces are not: the second entry here is " USD", which does not match.
    EXPECT_FALSE(QORCommon::CheckCurrentPriceCodeEanbled("KRW, USD", "USD"));
    EXPECT_FALSE(QORCommon::CheckCurrentPriceCodeEanbled("", ""));
}

TEST_F(CommonServices, PeriodsAndColours) {
    EXPECT_EQ(QORCommon::ToShortPeriodString({2019, 12, 20}, {2020, 1, 5}), "2019.12.20 ~ 2020.1.5");
    // The second year is left out when it equals the first.
    EXPECT_EQ(QORCommon::ToShortPeriodString({2019, 5, 1}, {2019, 5, 14}, '-'), "2019.5.1 - 5.14");
    EXPECT_EQ(QORCommon::ParseHtmlColor("#ff000000"), (Color{1, 0, 0, 0}));
    // The second colour is used when the first cannot be read; without one the result is Color{}.
    EXPECT_EQ(QORCommon::ParseHtmlColor("red", "#0000ff"), (Color{0, 0, 1, 1}));
    EXPECT_EQ(QORCommon::ParseHtmlColor(""), Color{});
}

TEST_F(CommonServices, EventsBeginEndAndStartAnew) {
    using namespace QORCommon;
    const DateTime start = GetParseDate("2019-05-01 04:00:00"), end = GetParseDate("2019-05-02");
    EXPECT_EQ(start, DateTime(2019, 5, 1, 4));
    EXPECT_EQ(GetParseDate("2019-05-01 04:00:00"), start);
    EXPECT_THROW(GetParseDate("soon"), std::runtime_error);

    EXPECT_TRUE(IsVaildTime(start, start, end));
    // IsVaildTime excludes the end, while CheckEnableDate below still accepts that very second.
    EXPECT_FALSE(IsVaildTime(end, start, end));
    EXPECT_TRUE(CheckEnableDate(end, start, end));
    EXPECT_FALSE(CheckEnableDate(end.AddSeconds(1), start, end));

    // The arguments are the present, the last time and the hour of the reset. From 04:00 the next
    // reset is at 05:00 the same day, so 04:59 is too early and 05:00 is enough.
    EXPECT_FALSE(PassedResetTime({2019, 5, 1, 4, 59}, start, "05:00"));
    EXPECT_TRUE(PassedResetTime({2019, 5, 1, 5}, start, "05:00"));
    EXPECT_FALSE(PassedResetTime({2019, 5, 2, 4, 59}, {2019, 5, 1, 5}, "05:00"));  // that reset is over
    // The last time was after the reset of that day, so the one on the next day counts.
    EXPECT_TRUE(PassedResetTime({2019, 5, 2, 5}, {2019, 5, 1, 6}, "05:00"));
}

TEST_F(CommonServices, ItemsInTexts) {
    // 1:2 has too few parts, so the first complete triple is taken. Its count does not fit into 32
    // bits.
    const auto item = QORCommon::ExtractItemID("1:2 and 3:105:20000000000 and 4:5:6");
    ASSERT_TRUE(item);
    EXPECT_EQ(item->type, 3);
    EXPECT_EQ(item->item, 105);
    EXPECT_EQ(item->count, 20000000000);
    EXPECT_FALSE(QORCommon::ExtractItemID("3:105"));
}

TEST_F(CommonServices, NamesOfPlayers) {
    using namespace QORCommon;
    EXPECT_EQ(Truncate("ABCDEFGH"), "ABCDEFGH");
    // Nine syllables are cut to seven and two dots. The cut has to fall between characters, as
    // each of these takes three bytes in UTF-8.
    EXPECT_EQ(Truncate("가나다라마바사아자"), "가나다라마바사..");
    EXPECT_EQ(Truncate("ABCDEFGHIJ", 2), "ABCDEFGHIJ");

    // The loop also visits the zero that ends the literal, so that has to be accepted too. The two
    // last letters look alike but are different code points.
    for (char32_t character : U"aZ~가ㄱᄀ") EXPECT_TRUE(IsValidCharacter(character)) << int(character);
    for (char32_t character : {U'é', U'あ', U'😀'}) EXPECT_FALSE(IsValidCharacter(character)) << int(character);

    struct Case {
        const char *word, *particle, *fitting;
    };
    // The particle depends on whether the last syllable ends in a consonant: 책 does and takes 을,
    // 사과 does not and takes 를. Either form may be passed in. Particles without a pair and words in
    // Latin letters keep what was given, and an empty word gives an empty text.
    for (const Case& c : {Case{"사과", "을", "를"}, Case{"책", "를", "을"}, Case{"책", "가", "이"},
                          Case{"나무", "은", "는"}, Case{"책", "와", "과"}, Case{"나무", "과", "와"},
                          Case{"책", "의", "의"}, Case{"Tom", "을", "을"}, Case{"", "을", ""}})
        EXPECT_EQ(Josa(c.word, c.particle), c.fitting) << c.word;
}

}  // namespace
