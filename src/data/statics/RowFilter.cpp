/*
 * Decides whether a table row is meant for this client, by matching its lists and limits against
 * the build, the player's country, the language and the server's clock. The list tests all come
 * down to Holds, which takes whole names only.
 */
#include "data/statics/RowFilter.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

bool RowFilter::Holds(std::string_view list, std::string_view name) {
    if (ExtensionMethod::IsNullOrEmpty(list)) return false;
    // Commas around both sides keep a name from matching part of another: ",US," is in ",KR,US,"
    // but not in ",AUS,". Only the list loses its spaces, so a name must come without them.
    const std::string names = "," + Text::Replace(list, " ", "") + ",";
    return names.find("," + std::string(name) + ",") != names.npos;
}

bool RowFilter::HoldsOrAll(std::string_view list, std::string_view name) {
    return Holds(list, "all") || Holds(list, "ALL") || Holds(list, name);
}

bool RowFilter::IsForVersion(std::string_view lowest, std::string_view highest) {
    const auto number = [](std::string_view version) {
        // An empty version counts as 0, which sets no lower limit for a lowest version but shuts
        // out every client above 0 as a highest one.
        return ExtensionMethod::IsNullOrEmpty(version) ? 0 : QORCommon::ChangeVersionToFloat(version);
    };
    const float own = number(QorBuildSettings::CLIENT_VERSION());
    return own >= number(lowest) && own <= number(highest);
}

bool RowFilter::IsForMarket(std::string_view markets) { return HoldsOrAll(markets, QORCommon::currentMarketId()); }

bool RowFilter::IsForCountry(std::string_view included, std::string_view excluded) {
    const std::string country = QorVXP::VX_COUNTRY_ISO();
    // Exclusion wins: a country in both lists is refused, and "all" in the second refuses
    // everyone.
    return HoldsOrAll(included, country) && !HoldsOrAll(excluded, country);
}

bool RowFilter::IsForDeploy(std::string_view deploys) {
    return Holds(deploys, QorBuildSettings::REFINED_DEPLOY_LEVEL());
}

bool RowFilter::IsForLanguage(std::string_view languages) {
    return HoldsOrAll(languages, GameConfig::GetLanguageCountryKey());
}

bool RowFilter::HasBegun(std::string_view startDate) {
    if (ExtensionMethod::IsNullOrEmpty(startDate)) return true;
    // A date that is given but can't be parsed counts as not begun, unlike an empty one.
    const auto start = DateTime::Parse(startDate);
    return start && *start <= ServerModel::Instance().serverTime();
}
