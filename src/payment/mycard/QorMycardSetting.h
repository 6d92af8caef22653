#pragma once

#include <string>
#include <string_view>

// What MyCard has given this game, from content/settings/MyCardSetting.json and the key settings. Both are empty
// until a deployment fills them in.
class QorMycardSetting {
public:
    static constexpr const char* SettingsAssetName = "MyCardSetting";

    static std::string FacServiceId();
    static std::string CompanyKey();  // a secret: never log it

    static std::string Currency(std::string_view countryISO);  // "HKD" for "hk"
    static std::string CurrencyOfPlayer();

private:
    static constexpr const char* DEFAULT_CURRENCY = "TWD";
};
