#include "Headless.h"
#include "core/AutoGarbageCollector.h"
#include "core/ExtensionMethod.h"
#include "core/QORCommon.h"
#include "data/statics/Statics.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/Text.h"

namespace {

class CommonServices : public Headless {
protected:
    CommonServices() { Statics::Instance().systems.Clear(); }
    ~CommonServices() override { Statics::Instance().systems.Clear(); }

    static void Set(const std::string& key, const std::string& value) {
        auto row = std::make_shared<ServerStatics::Systems>();
        row->key = key;
        row->value = value;
        Statics::Instance().systems.Set(key, row);
    }
};

TEST_F(CommonServices, ASettingThatIsThereCountsEvenWhenItIsEmpty) {
    const auto& systems = Statics::Instance().systems;
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", 60), 60);
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", "fast"), "fast");
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", true), true);
    Set("speed", "");
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", 60), 0);
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", "fast"), "");
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", true), false);
    Set("speed", "0.5");
    EXPECT_EQ(ExtensionMethod::Get(systems, "speed", 60.0f), 0.5f);
}

TEST_F(CommonServices, VersionsAreComparedAsNumbers) {
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("1.23.4"), 1023004);
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("2"), 2000000);
    EXPECT_EQ(QORCommon::ChangeVersionToFloat("1.x.5.7"), 1000005);
    EXPECT_EQ(QORCommon::ChangeVersionToFloat(""), 0);
    EXPECT_EQ(QORCommon::CheckVersion("1.10.0", "1.9.9"), 1);
    EXPECT_EQ(QORCommon::CheckVersion("1.9.9", "1.10.0"), -1);

    // This client is 1.0.0.
    EXPECT_EQ(QORCommon::CompareVersion("1.0.0"), 0);
    EXPECT_EQ(QORCommon::CompareVersion("1.0.10"), -1);
    EXPECT_EQ(QORCommon::CompareVersion("0.99.10"), 1);
    EXPECT_EQ(QORCommon::CompareVersion(""), 1);
}

TEST_F(CommonServices, DevicesHaveTheirSettings) {
    EXPECT_EQ(QORCommon::fps(), 60);
    Set("device_models_for_fps", "empty");
    EXPECT_EQ(QORCommon::fps(), 60);
    Set("device_models_for_fps", "other=30|broken|" + Device::Model() + "=45");
    EXPECT_EQ(QORCommon::fps(), 45);

    Set("notch_screen_devices", "other|" + Text::ToUpper(Device::Model()));
    EXPECT_TRUE(QORCommon::IsNotchScreen());

    QORCommon::ResetSDModeChecker();
    EXPECT_FALSE(QORCommon::IsSDMode());
    Set("device_models_for_sd_texture", Device::Model());
    EXPECT_FALSE(QORCommon::IsSDMode());                 // not in the middle of a game
    QORCommon::ResetSDModeChecker();
    EXPECT_TRUE(QORCommon::IsSDMode());
    QORCommon::ResetSDModeChecker();

    Set("device_models_for_gc_limit", Device::Model() + "=1");
    EXPECT_EQ(QORCommon::GcLimit(), 1048576);
    GameObject::Create("collector")->AddComponent<AutoGarbageCollector>();
    Log::Recorder log;
    Frames(90);
    EXPECT_EQ(log.Count(ELog::WARNING), 1) << log.Text();
}

TEST_F(CommonServices, SharingCountsInSomeCountries) {
    Set("daily_sns_sharing_count_google", "3");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 3);
    Set("sns_inc_country", "KR, JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 0);
    Preferences::SetText("VX_COUNTRY_ISO", "JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 3);
    Set("sns_dec_country", "JP");
    EXPECT_EQ(QORCommon::dailySNSSharingCount(), 0);
}

TEST_F(CommonServices, PricesOfStores) {
    for (auto [price, symbol, number, inFront] : {std::tuple("$1,234.50", "$", "1,234.50", true),
                                                  std::tuple("12,99 €", "€", "12,99", false),
                                                  std::tuple("", "", "", true)}) {
        const auto parts = QORCommon::SeperatePriceString(price);
        EXPECT_EQ(parts.symbol, symbol);
        EXPECT_EQ(parts.number, number);
        EXPECT_EQ(parts.symbolInFront, inFront);
    }
    EXPECT_TRUE(QORCommon::CheckCurrentPriceCodeEanbled("KRW,USD", "usd"));
    EXPECT_FALSE(QORCommon::CheckCurrentPriceCodeEanbled("KRW, USD", "USD"));
    EXPECT_FALSE(QORCommon::CheckCurrentPriceCodeEanbled("", ""));
}

TEST_F(CommonServices, PeriodsAndColours) {
    EXPECT_EQ(QORCommon::ToShortPeriodString({2019, 12, 20}, {2020, 1, 5}), "2019.12.20 ~ 2020.1.5");
    EXPECT_EQ(QORCommon::ToShortPeriodString({2019, 5, 1}, {2019, 5, 14}, '-'), "2019.5.1 - 5.14");
    EXPECT_EQ(QORCommon::ParseHtmlColor("#ff000000"), (Color{1, 0, 0, 0}));
    EXPECT_EQ(QORCommon::ParseHtmlColor("red", "#0000ff"), (Color{0, 0, 1, 1}));
    EXPECT_EQ(QORCommon::ParseHtmlColor(""), Color{});
}

}
