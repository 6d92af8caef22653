/*
 * Picks the server for downloads and turns file names into addresses. Choose goes from the
 * player's country to its cdn_id, and from there to the domain for this deploy level, which
 * AddressOf then puts before each bare name.
 */
#include "assets/download/ContentNetwork.h"

#include "account/QorVXP.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/RowFilter.h"
#include "data/statics/ServerUrl.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/CountryCode.h"

// Whose content network serves a country without a row
static constexpr Setting DEFAULT_COUNTRY_CODE{"default_country_code", "US"};

void ContentNetwork::Choose() {
    const Statics& statics = Statics::Instance();
    auto country = statics.country_code.Get(QorVXP::VX_COUNTRY_ISO());
    // The default stands in only for a country without a row. One whose network has no row for
    // this deploy level changes nothing.
    if (!country) country = statics.country_code.Get(DEFAULT_COUNTRY_CODE());
    if (!country) return;
    const auto network = RowFilter::First(statics.server_url, [&](const ServerStatics::ServerUrl& row) {
        return row.code == country->cdn_id && row.deploy == QorBuildSettings::REFINED_DEPLOY_LEVEL();
    });
    if (network) QorVXP::SetCDN_URL(network->domain);
}

std::string ContentNetwork::AddressOf(const std::string& file) {
    const bool isWhole = file.empty() || file.starts_with("http://") || file.starts_with("https://");
    return isWhole ? file : QorVXP::CDN_URL() + "/" + file;
}
