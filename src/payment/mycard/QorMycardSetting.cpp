/*
 * Looks up the MyCard values of the game and the currency for a country. The service id comes from
 * a settings asset, the company key from the key settings, and the currencies from a setting that
 * holds JSON.
 */
#include "payment/mycard/QorMycardSetting.h"

#include "account/QorVXP.h"
#include "data/statics/Setting.h"
#include "engine/files/Resources.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "storage/KeySettings.h"

std::string QorMycardSetting::FacServiceId() {
    return Json::Parse(Resources::Text(std::string("settings/") + SettingsAssetName))["facServiceId"].AsText();
}

std::string QorMycardSetting::CompanyKey() { return KeySettings::Get("MYCARD_COMPANY"); }

static constexpr Setting MYCARD_CURRENCY{"mycard_currency", ""};  // the currency of each country with payment by card

std::string QorMycardSetting::Currency(std::string_view countryISO) {
    const Json byCountry = Json::Parse(MYCARD_CURRENCY());
    // The country is put in capitals to match the keys, so "hk" finds "HK". A country without an
    // entry gets TWD.
    const Json currency = byCountry[Text::ToUpper(countryISO)];
    return currency ? currency.AsText() : DEFAULT_CURRENCY;
}

std::string QorMycardSetting::CurrencyOfPlayer() { return Text::ToUpper(Currency(QorVXP::VX_COUNTRY_ISO())); }
