#include "payment/mycard/QorMycardSetting.h"

#include "account/QorVXP.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/files/Resources.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "storage/KeySettings.h"

std::string QorMycardSetting::FacServiceId() {
    return Json::Parse(Resources::Text(std::string("settings/") + SettingsAssetName))["facServiceId"].AsText();
}

std::string QorMycardSetting::CompanyKey() { return KeySettings::Get("MYCARD_COMPANY"); }

std::string QorMycardSetting::Currency(std::string_view countryISO) {
    const Json byCountry = Json::Parse(ExtensionMethod::Get(Statics::Instance().systems, "mycard_currency", ""));
    const Json currency = byCountry[Text::ToUpper(countryISO)];
    return currency ? currency.AsText() : DEFAULT_CURRENCY;
}

std::string QorMycardSetting::CurrencyOfPlayer() { return Text::ToUpper(Currency(QorVXP::VX_COUNTRY_ISO())); }
